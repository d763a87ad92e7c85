using Engine.Physics;

namespace Veyra.World.Vehicles;

/// How a two-wheeler rides. Set on its template. Speeds are metres a second, angles degrees, accelerations metres a second squared.
public class MotorcycleConfigHolder : Component
{
    /// The pivots of its attitude, each below the one before: along the ground, about the rear wheel, and to the side.
    public Transform? Rotator, WheelieTransform, LeanTransform;

    /// What turns with the handlebar.
    public Transform? BikeSteering;

    /// Where the rays begin that feel the ground, and the models of the wheels.
    public Transform? FrontWheelParent, RearWheelParent, FrontWheel, RearWheel;

    /// Carry it while it is parked.
    public Collider? frontWheelSupport, rearWheelSupport;

    public float FrontWheelRadius = 0.5f, RearWheelRadius = 0.5f;

    /// For a wheel that is pressed in wholly, and for each metre a second that it is pressed in.
    public float SpringForce = 100, DamperForce = 10;

    /// Share of the spring's force that is missing, so that it hugs the ground.
    public float groundStickFactor = 0.2f;

    /// How far both wheels may be pressed in before it is lifted at once.
    public float MaxCompression = 0.5f;

    public float maxSpeed = 80, reverseMaxSpeed = 3;
    public float acceleration = 10, reverseAcceleration = 5, deceleration = 40, handBrakeDeceleration = 10, rollingResistance = 1;
    public float gravity = 9.81f;

    public float maxTurnAngle = 20, turnLerpSpeed = 5, steeringAnimationSpeed = 5;

    /// Of sideways speed, the share that the tyres take in a twenty-fifth of a second; how much less they do with the handbrake, and how
    /// much more it turns then.
    public float frictionCoefficient = 0.5f, driftFrictionFactor = 0.5f, driftTurnFactor = 2;

    public float maxLeanAngle = 40, leaningAnimationSpeed = 5, leanSelfCenterAnimationSpeed = 2;

    /// Degrees a second in which it spins round its front wheel, with gas and brake, and the seconds until it does so.
    public float burnoutRotationSpeed = 150, burnoutSmoothness = 1;

    public float maxWheelieAngle = 30, wheelieAnimationSpeed = 3;

    /// Kilometres an hour from which the front wheel comes up.
    public float BicycleWheeliethreshold = 5;

    public float alignRotatorSpeed_Ground = 10, alignRotatorSpeed_Air = 5;

    /// Degrees a second that it tips back in the air.
    public float initInAirRotationSpeed = 30, maxInAirRotationSpeed = 180, inAirRotationAcceleration = 2;

    /// Over the share of the highest speed: how much is left of acceleration, lock and grip, and how far it leans.
    public Curve AccelerationCurve = new([new(0, 1), new(0.5f, 0.8f), new(1, 0.5f)]);
    public Curve SteeringCurve = new([new(0, 1), new(1, 0.3f)]);
    public Curve FrictionCurve = new([new(0, 1), new(0.1f, 0.5f), new(1, 0.1f)]);
    public Curve LeanCurve = new([new(0, 0.2f), new(1, 1)]);

    /// Kilometres an hour at which each gear ends.
    public int[] gearSpeeds = [40, 80, 120, 160, 220];
}
