namespace Veyra.World.Vehicles;

/// How a helicopter flies. Set on its template. Metres a second and degrees.
public sealed class HelicopterConfigHolder : Component
{
    /// How far the stick tilts it, and how fast: shares of the way in a second.
    public float maxTilt = 20, tiltSpeed = 2.2f;

    /// Degrees a second about its mast.
    public float turnSpeed = 70;

    /// Climb at full collective, and how fast it can be at all.
    public float climbSpeed = 9, maxSpeed = 45;

    /// <summary>Metres a second of an impact that makes it explode.</summary>
    public float explodeVel = 120 / 3.6f;

    /// Seconds until the rotor turns fast enough.
    public float startTime = 2.5f;

    public Transform? MainRotor, TailRotor;
}
