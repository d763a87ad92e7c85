using CitySim.Traffic;
using Engine.Physics;

namespace CitySim.Police;

/// <summary>
/// A car with a simplified physical model: a body on four springs that follows its front wheels and holds the road better than any real
/// car.
/// </summary>
public sealed class ArcadeVehicleController : Component, ICollisionReceiver
{
    /// <summary>Acceleration in m/s².</summary>
    const float AcceleratePower = 8;

    /// <summary>Deceleration in m/s².</summary>
    const float BrakesPower = 12;

    /// <summary>Acceleration in reverse, in m/s².</summary>
    const float ReversePower = 4;

    /// <summary>Greatest sideways acceleration in m/s².</summary>
    const float MostSideways = 11;

    const float SpringTravel = 0.2f, Mass = 1450;

    /// <summary>Height in metres of the collider above the road, so that the car can drive over kerbs.</summary>
    const float Clearance = 0.28f;

    static readonly FrictionCurve none = new(1, 0, 2, 0);

    Wheel[] wheels = [];
    readonly List<Contact> contacts = [];
    float wheelbase, radius;

    /// <summary>Pedal position from -1 to 1; negative values brake and then reverse.</summary>
    public float Throttle { get; set; }

    /// <summary>Steering angle of the front wheels in radians; positive to the right.</summary>
    public float Steering { get; set; }

    public bool Handbrake { get; set; }

    /// <summary>Whether the blue and red beacons on the roof flash.</summary>
    public bool HasBeacon { get; set; }

    /// <summary>Whether the driver's window is open.</summary>
    internal bool IsWindowOpen { get; set; }

    /// <summary>Factor for acceleration, braking and grip.</summary>
    public float Power { get; set; } = 1;

    public RigidBody Body { get; private set; } = null!;

    /// <summary>Speed in metres per second along the car's nose; negative in reverse.</summary>
    public float Speed => Vector3.Dot(Body.Velocity, Body.Forward);

    /// <summary>Rotation of the wheels in radians.</summary>
    public float Rolled { get; private set; }

    public bool IsGrounded => Array.Exists(wheels, static wheel => wheel.IsGrounded);

    internal static ArcadeVehicleController Make(CarKind kind, Vector3 position, Quaternion rotation)
    {
        var car = new SceneObject(kind.Name, active: false) { Layer = Math.Max(Layers.Find("NpcCar"), 0) };
        car.Transform.SetPose(position, rotation);
        var made = car.Add<ArcadeVehicleController>();
        made.wheelbase = kind.Axles[0] - kind.Axles[^1];
        made.radius = kind.WheelRadius;
        made.Body = car.Add<RigidBody>();
        made.Body.Mass = Mass;
        made.Body.CenterOfMass = new Vector3(0, 0.45f, 0);
        made.Body.IsContinuous = true;
        made.Body.AngularDrag = 0.8f;
        var box = car.Add<BoxCollider>();
        box.Center = kind.Center + new Vector3(0, Clearance / 2, 0);
        box.Size = kind.Size - new Vector3(0, Clearance, 0);
        made.wheels = kind.HangWheels(car.Transform, SpringTravel, SpringTravel / 2);
        foreach (var wheel in made.wheels)
            wheel.ForwardFriction = wheel.SidewaysFriction = none;
        car.IsActive = true;
        return made;
    }

    void ICollisionReceiver.OnCollisionEnter(in Contact contact) => contacts.Add(contact);

    /// <summary>Moves all collisions since the last call into the list.</summary>
    internal void TakeContacts(List<Contact> taken)
    {
        taken.AddRange(contacts);
        contacts.Clear();
    }

    /// <summary>Applies the controls to the body. Called before each physics step.</summary>
    internal void TickFixed(float seconds)
    {
        if (!IsGrounded || Body.Up.Y < 0.4f)
            return;
        var (forward, up) = (Body.Forward, Body.Up);
        var right = Vector3.Cross(up, forward);
        var velocity = Body.Velocity;
        var along = Vector3.Dot(velocity, forward);
        var aside = Vector3.Dot(velocity, right);
        var push = Power * Throttle * (Throttle > 0 ? along < 0 ? BrakesPower : AcceleratePower : along > 0 ? BrakesPower : ReversePower);
        if (Handbrake)
            push = -MathF.Sign(along) * MathF.Min(BrakesPower, MathF.Abs(along) / seconds);
        var grip = MostSideways * Power;
        var hold = Math.Clamp(aside / seconds, -grip, grip) * seconds;
        Body.Velocity = velocity + forward * (push * seconds) - right * hold;
        var turn = along * MathF.Tan(Steering) / wheelbase;
        var most = grip / MathF.Max(MathF.Abs(along), 1);
        var turning = Vector3.Dot(Body.AngularVelocity, up);
        Body.AngularVelocity += up * ((Math.Clamp(turn, -most, most) - turning) * MathF.Min(10 * seconds, 1));
        Rolled = (Rolled + along * seconds / radius) % MathF.Tau;
    }
}
