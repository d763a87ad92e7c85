using CitySim.Core;
using Engine.Physics;

namespace CitySim.Traffic.Wheels;

/// The wheels below the body of a car. While it rolls on them, its engine, its brakes and the road move it; else the simulation does.
sealed class CarChassis : Component
{
    /// Metres that a spring gives way, and how far it is out while the car stands.
    const float Travel = 0.3f, Rest = 0.1f;

    /// Kilograms of a cubic metre of car, and where its mass lies above the road.
    const float Density = 117, MassHeight = 0.5f;

    /// Of what would let it come to rest without swinging.
    const float Damping = 0.45f;

    /// Metres below a wheel within which there must be a road.
    const float Reach = 0.3f;

    /// Newton metres that keep it upright, for each kilogram: for each metre by which its two sides differ, and each radian a second.
    const float RollBar = 15, RollDamping = 2.5f;

    /// No tyre holds so well, but nobody likes to be pushed out of a bend by the traffic.
    static readonly FrictionCurve tyre = new(0.2f, 1, 0.5f, 0.75f, stiffness: 1.7f);

    Wheel[] wheels = [];
    float radius;

    internal RigidBody Body { get; private set; } = null!;

    /// Metres a second along its nose.
    internal float Speed => Vector3.Dot(Body.Velocity, Body.Forward);

    /// Upright on the road, as the simulation sees it.
    internal LocalTransform Place
    {
        get
        {
            var extension = 0f;
            foreach (var wheel in wheels)
                extension += wheel.Extension / 4;
            var right = Vector3.Transform(Vector3.UnitX, Body.Rotation);
            return new LocalTransform(Body.Position - Body.Up * (extension * Travel - Rest),
                Quaternion.CreateFromAxisAngle(Vector3.UnitY, MathF.Atan2(-right.Z, right.X)));
        }
    }

    /// Metres by which each wheel is now seen farther up in the body than on a car that glides: front left, front right, rear left,
    /// rear right.
    internal Vector4 Lifts
    {
        get
        {
            var lifts = default(Vector4);
            for (var i = 0; i < wheels.Length; i++)
                lifts[i] = Transform.ToLocal(wheels[i].Pose.Position).Y - radius;
            return lifts;
        }
    }

    /// Kilograms of a car of that size.
    internal static float MassOf(Vector3 size) => size.X * size.Y * size.Z * Density;

    internal static void Add(CityBody car, CarKind kind)
    {
        var made = car.Object.Add<CarChassis>();
        made.radius = kind.WheelRadius;
        made.Body = car.Body;
        made.Body.Mass = MassOf(kind.Size);
        made.Body.CenterOfMass = new Vector3(0, MassHeight, (kind.Axles[0] + kind.Axles[^1]) / 2);
        made.Body.AngularDrag = 0.3f;
        var (load, stiffness) = (made.Body.Mass / 4, made.Body.Mass / 4 * -PhysicsWorld.Gravity.Y / (Travel - Rest));
        made.wheels = kind.HangWheels(car.Transform, Travel, Rest);
        foreach (var wheel in made.wheels)
        {
            (wheel.SpringStiffness, wheel.SpringDamper) = (stiffness, 2 * Damping * MathF.Sqrt(stiffness * load));
            wheel.SidewaysFriction = tyre;
            wheel.IsEnabled = false;
        }
    }

    /// It has come to where its car is, and all wheels have a road below them.
    internal bool IsReadyAt(Vector3 place)
    {
        if (Vector3.DistanceSquared(Body.Position, place) > 0.01f)
            return false;
        foreach (var wheel in wheels)
            if (!PhysicsWorld.Ray(place + Vector3.Transform(wheel.Transform.LocalPosition, Body.Rotation), -Vector3.UnitY, out _,
                radius + Rest + Reach, Layers.CollidingWith(Object.Layer), TriggerRule.Ignore, Body))
                return false;
        return true;
    }

    /// From now on it moves by its own force.
    internal void Release(Vector3 velocity, float turning)
    {
        Body.IsKinematic = false;
        (Body.Velocity, Body.AngularVelocity) = (velocity, new Vector3(0, turning, 0));
        foreach (var wheel in wheels)
            wheel.IsEnabled = true;
    }

    /// From now on it goes where it is told to.
    internal void Hold()
    {
        Body.IsKinematic = true;
        foreach (var wheel in wheels)
            wheel.IsEnabled = false;
    }

    /// Newtons of engine and brakes, and radians of the front wheels to the right.
    internal void Drive(float push, float brake, float steering)
    {
        for (var i = 0; i < wheels.Length; i++)
        {
            wheels[i].MotorTorque = push * radius / 4;
            wheels[i].BrakeTorque = brake * radius / 4;
            wheels[i].SteerAngle = i < 2 ? float.RadiansToDegrees(steering) : 0;
        }
        if (!Body.IsAsleep)
        {
            var lean = (wheels[0].Extension + wheels[2].Extension - wheels[1].Extension - wheels[3].Extension) * Travel;
            Body.AddTorque(Body.Forward * ((lean * RollBar - Vector3.Dot(Body.AngularVelocity, Body.Forward) * RollDamping) * Body.Mass));
        }
    }

    /// Somebody leads it by the hand, a little aside.
    internal void Shift(Vector3 way, Quaternion turn) => Transform.SetPose(Body.Position + way, turn * Body.Rotation);
}
