using Engine.Physics;
using Veyra.Config;
using Quaternion = System.Numerics.Quaternion;

namespace Veyra.World.Vehicles;

/// <summary>
/// A bonnet, boot lid or bumper that can be dented, hang loose and fall off. A loose part swings on its hinge as the vehicle moves.
/// </summary>
public sealed class VehicleDetachablePart : BaseBreakableVehiclePart
{
    /// <summary>Strength with which a loose part returns to its resting angle.</summary>
    const float Spring = 25;

    /// <summary>Damping of a loose part's movement.</summary>
    const float Damper = 2;

    /// <summary>Strength of the airflow's pull.</summary>
    const float Wind = 2.4f;

    /// <summary>Share of the airflow that reaches a part that is almost shut.</summary>
    const float Draught = 0.05f;

    /// <summary>Distance in metres from the hinge at which a push acts.</summary>
    const float Lever = 0.5f;

    /// <summary>Strength at or below which the part hangs loose.</summary>
    public int loosePoint = 35;

    /// <summary>Strength at or below which the part falls off.</summary>
    public int detachPoint;

    /// <summary>Axis of the hinge in local space.</summary>
    public Vector3 hinge = Vector3.UnitX;

    /// <summary>Lowest angle in degrees to which a loose part swings.</summary>
    public float lowest;

    /// <summary>Highest angle in degrees to which a loose part swings.</summary>
    public float highest;

    /// <summary>Angle in degrees at which a loose part rests.</summary>
    public float rest;

    /// <summary>Direction in which the airflow turns the part, 1 or -1; 0 if the airflow doesn't reach it.</summary>
    public float sail;

    Collider? solid;
    Quaternion shut;
    Swing swing;
    float shownAngle;

    public bool broken => HasFallen;

    /// <summary>Angle in degrees when fully opened by hand.</summary>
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

    /// <summary>Opens an intact part by hand, to this angle in degrees.</summary>
    public void Open(float angle) => Transform.LocalRotation = shut * Angles.ToRotation(hinge * angle);

    /// <summary>Reduces the part's strength after a hit on the vehicle, and reports it to the server.</summary>
    public void OnCollision(float impulse)
    {
        if (!Weaken(impulse))
            return;
        CheckJoint(deactivateImmediately: false);
        Report();
    }

    /// <summary>Lets the part hang loose or fall off if its strength is low enough.</summary>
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
