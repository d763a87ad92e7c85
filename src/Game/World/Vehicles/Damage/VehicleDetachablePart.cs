using Engine.Physics;
using Veyra.Config;
using Quaternion = System.Numerics.Quaternion;

namespace Veyra.World.Vehicles;

/// A bonnet, boot or bumper: whole, dented, loose, and gone in the end. What hangs loose swings about its hinge as the vehicle
/// shakes it, without a body of its own.
public sealed class VehicleDetachablePart : BaseBreakableVehiclePart
{
    const float Spring = 25, Damper = 2;

    /// How hard the wind pulls at it, and how much of it already gets below what is all but shut.
    const float Wind = 2.4f, Draught = 0.05f;

    /// Metres from the hinge to where a push bites.
    const float Lever = 0.5f;

    /// At or below these it hangs loose, and comes off.
    public int loosePoint = 35, detachPoint;

    /// The axis on which it hangs, how far it swings, and how it hangs at rest. Degrees.
    public Vector3 hinge = Vector3.UnitX;
    public float lowest, highest, rest;

    /// To which side the wind of a drive turns it; 0 for what has its back to it.
    public float sail;

    Collider? solid;
    Quaternion shut;
    Swing swing;
    float shownAngle;

    public bool broken => HasFallen;

    /// Degrees to which it is opened by hand.
    public float WideOpen => highest > 0 ? highest : lowest;

    bool IsLoose => !HasFallen && strength <= loosePoint;

    protected override void Awake()
    {
        solid = Get<Collider>();
        if (solid != null)
            solid.IsEnabled = false;
        shut = Transform.LocalRotation;
        IsEnabled = false;
    }

    /// By hand, while it is whole.
    public void Open(float angle) => Transform.LocalRotation = shut * Angles.ToRotation(hinge * angle);

    /// A crash hits it.
    public void OnCollision(float impulse)
    {
        if (!Weaken(impulse))
            return;
        CheckJoint(deactivateImmediately: false);
        Report();
    }

    /// Shows it as strong as it is.
    public void CheckJoint(bool deactivateImmediately)
    {
        if (HasFallen)
            return;
        ShowWear();
        if (isBreakable && strength <= detachPoint)
            Fall(solid, deactivateImmediately);
        else
            IsEnabled = IsLoose;
    }

    public override void OnRepair()
    {
        PutBack();
        if (solid != null)
            solid.IsEnabled = false;
        swing = default;
        Transform.LocalRotation = shut;
        ShowWear();
        IsEnabled = false;
    }

    protected override void Update()
    {
        if (LieAbout() || OwnerVehicle.Alive() is not { } vehicle)
            return;
        var push = Push(vehicle, Time.Delta);
        var speed = Math.Max(vehicle.Transform.DirectionToLocal(vehicle.rb.Velocity).Z, 0);
        var wind = sail * Wind * speed * speed * (Draught + MathF.Abs(swing.Angle) / 60);
        var shake = (push.Y + push.Z * 0.3f) / Lever * Angles.ToDegrees / 2;
        swing.Step(Time.Delta, shake + wind, Spring, rest, Damper, lowest, highest);
        if (swing.Angle == shownAngle)
            return;
        shownAngle = swing.Angle;
        Transform.LocalRotation = shut * Angles.ToRotation(hinge * swing.Angle);
    }
}
