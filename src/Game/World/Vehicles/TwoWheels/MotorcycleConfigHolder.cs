using Engine.Physics;

namespace Veyra.World.Vehicles;

/// <summary>
/// Settings of a two-wheeler, set in its template. Speeds are in metres per second, angles in degrees, and accelerations in metres per
/// second squared.
/// </summary>
public class MotorcycleConfigHolder : Component
{
    /// <summary>Pivot that follows the slope of the ground.</summary>
    public Transform? Rotator;

    /// <summary>Pivot for wheelies. It is a child of <see cref="Rotator"/>.</summary>
    public Transform? WheelieTransform;

    /// <summary>Pivot for leaning sideways. It is a child of <see cref="WheelieTransform"/>.</summary>
    public Transform? LeanTransform;

    /// <summary>The part that turns with the handlebar.</summary>
    public Transform? BikeSteering;

    /// <summary>Start of the ray that finds the ground below the front wheel.</summary>
    public Transform? FrontWheelParent;

    /// <summary>Start of the ray that finds the ground below the rear wheel.</summary>
    public Transform? RearWheelParent;

    /// <summary>Model of the front wheel.</summary>
    public Transform? FrontWheel;

    /// <summary>Model of the rear wheel.</summary>
    public Transform? RearWheel;

    /// <summary>Colliders that carry the parked vehicle.</summary>
    public Collider? frontWheelSupport, rearWheelSupport;

    public float FrontWheelRadius = 0.5f, RearWheelRadius = 0.5f;

    /// <summary>Acceleration by the spring when a wheel is fully compressed.</summary>
    public float SpringForce = 100;

    /// <summary>Damping per metre per second of compression.</summary>
    public float DamperForce = 10;

    /// <summary>Share by which the spring's force is reduced, so that the vehicle stays close to the ground.</summary>
    public float groundStickFactor = 0.2f;

    /// <summary>Compression of both wheels above which a fall is stopped at once.</summary>
    public float MaxCompression = 0.5f;

    public float maxSpeed = 80, reverseMaxSpeed = 3;
    public float acceleration = 10, reverseAcceleration = 5, deceleration = 40, handBrakeDeceleration = 10, rollingResistance = 1;
    public float gravity = 9.81f;

    public float maxTurnAngle = 20, turnLerpSpeed = 5, steeringAnimationSpeed = 5;

    /// <summary>Share of the sideways speed that the tyres absorb in 0.04 seconds.</summary>
    public float frictionCoefficient = 0.5f;

    /// <summary>Factor for the tyres' sideways friction with the handbrake on.</summary>
    public float driftFrictionFactor = 0.5f;

    /// <summary>Factor for the turning speed with the handbrake on.</summary>
    public float driftTurnFactor = 2;

    public float maxLeanAngle = 40, leaningAnimationSpeed = 5, leanSelfCenterAnimationSpeed = 2;

    /// <summary>Turning speed in degrees per second on the spot, with throttle and brake.</summary>
    public float burnoutRotationSpeed = 150;

    /// <summary>Rate at which a burnout reaches its full turning speed, per second.</summary>
    public float burnoutSmoothness = 1;

    public float maxWheelieAngle = 30, wheelieAnimationSpeed = 3;

    /// <summary>Speed in kilometres per hour from which wheelies are possible.</summary>
    public float BicycleWheeliethreshold = 5;

    public float alignRotatorSpeed_Ground = 10, alignRotatorSpeed_Air = 5;

    /// <summary>Speed at which the vehicle starts to tip backwards in the air, in degrees per second.</summary>
    public float initInAirRotationSpeed = 30;

    /// <summary>Maximum speed at which the vehicle tips backwards in the air, in degrees per second.</summary>
    public float maxInAirRotationSpeed = 180;

    /// <summary>Rate at which the vehicle reaches its maximum tipping speed in the air, per second.</summary>
    public float inAirRotationAcceleration = 2;

    /// <summary>Factor for the acceleration, by the share of the top speed.</summary>
    public Curve AccelerationCurve = new([new(0, 1), new(0.5f, 0.8f), new(1, 0.5f)]);

    /// <summary>Factor for the steering angle, by the share of the top speed.</summary>
    public Curve SteeringCurve = new([new(0, 1), new(1, 0.3f)]);

    /// <summary>Factor for the grip, by the sideways speed as a share of the top speed.</summary>
    public Curve FrictionCurve = new([new(0, 1), new(0.1f, 0.5f), new(1, 0.1f)]);

    /// <summary>Factor for the leaning angle, by the share of the top speed.</summary>
    public Curve LeanCurve = new([new(0, 0.2f), new(1, 1)]);

    /// <summary>Highest speed of each gear in kilometres per hour.</summary>
    public int[] gearSpeeds = [40, 80, 120, 160, 220];
}
