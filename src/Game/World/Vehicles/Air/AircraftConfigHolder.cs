namespace Veyra.World.Vehicles;

/// How an aeroplane flies. Set on its template. Metres a second and degrees; forces are shares of its weight, and torques radians a
/// second squared, whatever it weighs.
public sealed class AircraftConfigHolder : Component
{
    public float pitchFactor = 1, rollFactor = 1, yawFactor = 1, thrustFactor = 1;

    /// While it brakes on the ground it goes backwards, and below 30 km/h its nose is held down.
    public float reversingThrustFactor = 0.5f, reversingTurningFactor = 1, reversingDownTorqueFactor = -1;

    /// Share of the way to the throttle's place in a twenty-fifth of a second, and how little gas it gets in the air.
    public float throttleResponseFactor = 0.1f, inAirMinThrottle = 0.5f;

    /// Per cent of its weight for each square metre a second.
    public float wingLiftFactor = 0.125f;

    public float maxG = 4, minG = -2;
    public float maxSpeed = 50, stallSpeed = 10;

    /// Metres: nobody gets higher, and from where the ground counts as below its wheels.
    public float maxAltitude = 2000, groundHeight = 0.3f;

    /// Angle of attack: where lift is greatest, what the wing has by itself, and how the nose follows.
    public float maxAOA = 15, wingAlpha = 5, pitchAOAFactor = 0.025f;

    public float maxAOAStall = 15, stallFactor = 0.01f, stallLiftFactor = 0.5f, stallDamp = 0.01f, stallAlert = 5;
    public float finFactor = 0.1f, finDamp = 0.1f, finMinVel = 1;
    public float dragFactorAOA = 0.1f, altitudeDragFactor = 0.25f, damageDrag = 0.25f, minDrag = 0.05f, maxDrag = 1, brakeDrag = 1;
    public float gearTorque = 1, gearFriction = 0.05f, gearBrakeFriction = 0.25f, gearSideFriction = 2;

    /// Minutes for a tank.
    public float fuelIddleTime = 30, fuelMaxPowerTime = 15;

    /// <summary>Impacts in metres a second: what breaks the propeller, and what makes it explode.</summary>
    public float damageVel = 20, explodeVel = 120 / 3.6f;

    /// Share of its turning that the air takes in a second.
    public float angularDrag = 1;

    public float turbIntensity = 5, turbVelFactor = 0.1f;

    /// Degrees by which its nose stands up on its wheels.
    public float restAngle;

    /// <summary>
    /// Positions of the flaps, first the one in which they are up: added lift, added drag, the highest speed for it, and degrees. The
    /// slowest position that the speed allows is taken. Empty for a wing without flaps.
    /// </summary>
    public Vector4[] flaps = [];

    /// <summary>Wheels that fold away in fast flight, and the drag of those that are out. Empty for fixed wheels.</summary>
    public Transform[] gears = [];

    public float gearDrag;

    /// <summary>The wind in the air, as a direction of the world and a share of gravity. Zero for still air.</summary>
    public Vector3 windDir;

    public float windVel;

    /// <summary>Turned down with the flaps.</summary>
    public Transform? LeftFlap, RightFlap;

    /// What moves with the stick, and turns.
    public Transform? Propeller, Rudder, Elevator, LeftAileron, RightAileron;
}
