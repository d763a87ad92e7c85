using CitySim.Core;
using Engine.Physics;

namespace CitySim.Traffic.Wheels;

/// <summary>
/// The physical wheels of a car near the player. While the car is released, its engine, brakes and the road move it; otherwise the
/// simulation does.
/// </summary>
sealed class CarChassis : Component
{
    /// <summary>Length of the suspension in metres.</summary>
    const float Travel = 0.3f;

    /// <summary>Extension of the suspension in metres while the car stands.</summary>
    const float Rest = 0.1f;

    /// <summary>Mass of a car in kilograms per cubic metre.</summary>
    const float Density = 117;

    /// <summary>Height of the centre of mass above the road in metres.</summary>
    const float MassHeight = 0.5f;

    /// <summary>Damping as a share of critical damping, at which the car wouldn't swing at all.</summary>
    const float Damping = 0.45f;

    /// <summary>Greatest distance in metres from a wheel down to the road.</summary>
    const float Reach = 0.3f;

    /// <summary>Torque against leaning, in newton metres per kilogram of mass and metre of difference between the two sides.</summary>
    const float RollBar = 15;

    /// <summary>Torque against rolling, in newton metres per kilogram of mass and radian per second.</summary>
    const float RollDamping = 2.5f;

    /// <summary>Friction of the tyres. It is unrealistically high, so that the traffic isn't pushed out of bends.</summary>
    static readonly FrictionCurve tyre = new(0.2f, 1, 0.5f, 0.75f, stiffness: 1.7f);

    Wheel[] wheels = [];
    float radius;

    internal RigidBody Body { get; private set; } = null!;

    /// <summary>Speed in metres per second along the car's nose; negative in reverse.</summary>
    internal float Speed => Vector3.Dot(Body.Velocity, Body.Forward);

    /// <summary>Pose of the car for the simulation: upright and on the road.</summary>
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

    /// <summary>
    /// Distance in metres by which each wheel appears higher in the body than at rest: front left, front right, rear left, rear right.
    /// </summary>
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

    /// <summary>Returns the mass in kilograms of a car of this size in metres.</summary>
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

    /// <summary>Returns whether the body has arrived at its car and all wheels have a road below them.</summary>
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

    /// <summary>Lets the physics move the body from now on.</summary>
    internal void Release(Vector3 velocity, float turning)
    {
        Body.IsKinematic = false;
        (Body.Velocity, Body.AngularVelocity) = (velocity, new Vector3(0, turning, 0));
        foreach (var wheel in wheels)
            wheel.IsEnabled = true;
    }

    /// <summary>Lets the simulation move the body from now on.</summary>
    internal void Hold()
    {
        Body.IsKinematic = true;
        foreach (var wheel in wheels)
            wheel.IsEnabled = false;
    }

    /// <summary>Applies the forces of engine and brakes in newtons, and the steering angle in radians; positive is to the right.</summary>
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

    /// <summary>Moves the body without changing its velocity.</summary>
    internal void Shift(Vector3 way, Quaternion turn) => Transform.SetPose(Body.Position + way, turn * Body.Rotation);
}
