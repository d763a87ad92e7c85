namespace Veyra.World.Vehicles;

/// <summary>
/// Settings for the flight of an aeroplane, set in its template. Speeds are in metres per second and angles in degrees. Forces are shares
/// of the weight, and torques are in radians per second squared.
/// </summary>
public sealed class AircraftConfigHolder : Component
{
    public float pitchFactor = 1, rollFactor = 1, yawFactor = 1, thrustFactor = 1;

    /// <summary>
    /// Factors for braking on the ground: force backwards, turning, and the torque that keeps the nose down below 30 km/h.
    /// </summary>
    public float reversingThrustFactor = 0.5f, reversingTurningFactor = 1, reversingDownTorqueFactor = -1;

    /// <summary>Share by which the throttle approaches its input in 0.04 seconds.</summary>
    public float throttleResponseFactor = 0.1f;

    /// <summary>Minimum throttle in the air, from 0 to 1.</summary>
    public float inAirMinThrottle = 0.5f;

    /// <summary>Lift in per cent of the weight at an airspeed of 1 m/s. It grows with the square of the airspeed.</summary>
    public float wingLiftFactor = 0.125f;

    public float maxG = 4, minG = -2;
    public float maxSpeed = 50, stallSpeed = 10;

    /// <summary>Height in metres that the aircraft can't exceed.</summary>
    public float maxAltitude = 2000;

    /// <summary>Height in metres above the wheels within which the ground counts as touched.</summary>
    public float groundHeight = 0.3f;

    /// <summary>Angle of attack with the greatest lift, in degrees.</summary>
    public float maxAOA = 15;

    /// <summary>Angle in degrees at which the wing is mounted.</summary>
    public float wingAlpha = 5;

    /// <summary>Strength with which the nose follows the airflow.</summary>
    public float pitchAOAFactor = 0.025f;

    public float maxAOAStall = 15, stallFactor = 0.01f, stallLiftFactor = 0.5f, stallDamp = 0.01f, stallAlert = 5;
    public float finFactor = 0.1f, finDamp = 0.1f, finMinVel = 1;
    public float dragFactorAOA = 0.1f, altitudeDragFactor = 0.25f, damageDrag = 0.25f, minDrag = 0.05f, maxDrag = 1, brakeDrag = 1;
    public float gearTorque = 1, gearFriction = 0.05f, gearBrakeFriction = 0.25f, gearSideFriction = 2;

    /// <summary>Minutes that a full tank lasts at idle.</summary>
    public float fuelIddleTime = 30;

    /// <summary>Minutes that a full tank lasts at full power.</summary>
    public float fuelMaxPowerTime = 15;

    /// <summary>Speed of an impact in metres per second that breaks the propeller.</summary>
    public float damageVel = 20;

    /// <summary>Speed of an impact in metres per second that makes the aircraft explode.</summary>
    public float explodeVel = 120 / 3.6f;

    /// <summary>Share of the rotation that the air stops per second.</summary>
    public float angularDrag = 1;

    public float turbIntensity = 5, turbVelFactor = 0.1f;

    /// <summary>Angle in degrees by which the nose points up on the ground.</summary>
    public float restAngle;

    /// <summary>
    /// Flap positions, starting with the retracted one. Each has the added lift, the added drag, the highest speed for it, and its angle in
    /// degrees. The last position that the speed allows is used. Empty for a wing without flaps.
    /// </summary>
    public Vector4[] flaps = [];

    /// <summary>Wheels that fold away at high speed. Empty for fixed wheels.</summary>
    public Transform[] gears = [];

    public float gearDrag;

    /// <summary>Direction of the wind in world space. Zero for no wind.</summary>
    public Vector3 windDir;

    public float windVel;

    /// <summary>Flaps at the rear edge of the wing, which turn down for more lift.</summary>
    public Transform? LeftFlap, RightFlap;

    public Transform? Propeller, Rudder, Elevator, LeftAileron, RightAileron;
}
