using CitySim.Traffic;
using Engine.Physics;

namespace CitySim.Police;

/// A car of flesh and blood for whoever has to keep up with the player: a body on four springs that follows its front wheels, holds
/// the road better than any tyre would, and pushes what it hits.
public sealed class ArcadeVehicleController : Component, ICollisionReceiver
{
    /// Metres a second, for each second.
    const float AcceleratePower = 8, BrakesPower = 12, ReversePower = 4, MostSideways = 11;

    const float SpringTravel = 0.2f, Mass = 1450;

    /// Kerbs are lower than this, so the body drives over them.
    const float Clearance = 0.28f;

    static readonly FrictionCurve none = new(1, 0, 2, 0);

    Wheel[] wheels = [];
    readonly List<Contact> contacts = [];
    float wheelbase, radius;

    /// From -1 to 1: backwards and the brake below 0.
    public float Throttle { get; set; }

    /// Of the front wheels, in radians to the right.
    public float Steering { get; set; }

    public bool Handbrake { get; set; }

    /// Blue and red on its roof.
    public bool HasBeacon { get; set; }

    /// Better than 1, it speeds up, brakes and holds the road as no car could.
    public float Power { get; set; } = 1;

    public RigidBody Body { get; private set; } = null!;

    /// Metres a second along its nose.
    public float Speed => Vector3.Dot(Body.Velocity, Body.Forward);

    /// How far the wheels have turned, in radians.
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

    /// Those since it was asked last.
    internal void TakeContacts(List<Contact> taken)
    {
        taken.AddRange(contacts);
        contacts.Clear();
    }

    /// Before each physics step.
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
