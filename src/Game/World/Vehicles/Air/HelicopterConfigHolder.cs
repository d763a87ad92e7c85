namespace Veyra.World.Vehicles;

/// <summary>Settings for the flight of a helicopter, set in its template. Speeds are in metres per second and angles in degrees.</summary>
public sealed class HelicopterConfigHolder : Component
{
    /// <summary>Maximum tilt in degrees.</summary>
    public float maxTilt = 20;

    /// <summary>Rate at which the tilt approaches its target, per second.</summary>
    public float tiltSpeed = 2.2f;

    /// <summary>Turning speed in degrees per second.</summary>
    public float turnSpeed = 70;

    /// <summary>Climbing speed at full input.</summary>
    public float climbSpeed = 9;

    /// <summary>Maximum speed in any direction.</summary>
    public float maxSpeed = 45;

    /// <summary>Speed of an impact in metres per second that makes the helicopter explode.</summary>
    public float explodeVel = 120 / 3.6f;

    /// <summary>Seconds until the rotor reaches full speed.</summary>
    public float startTime = 2.5f;

    public Transform? MainRotor, TailRotor;
}
