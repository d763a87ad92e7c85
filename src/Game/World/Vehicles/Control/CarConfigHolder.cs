namespace Veyra.World.Vehicles;

/// <summary>
/// Settings for driving a car, set in its template. Speeds are in kilometres per hour, angles in degrees and torques in newton metres.
/// </summary>
public sealed class CarConfigHolder : Component
{
    public Transform? FrontLeftWheelTransform, FrontRightWheelTransform, RearLeftWheelTransform, RearRightWheelTransform;
    public CarWheelController? frontLeftWheelController, frontRightWheelController, rearLeftWheelController, rearRightWheelController;

    /// <summary>True if each wheel weighs a fifteenth of the car.</summary>
    public bool useFixedWheelColliders = true;

    /// <summary>True if the wheels keep their own settings for steering, power and brakes.</summary>
    public bool overrideAllWheels;

    public Transform? steeringWheelModel;
    public SteeringWheelRotateAround steeringWheelRotateAround = SteeringWheelRotateAround.ZAxis;

    /// <summary>Degrees that the steering wheel turns for each degree of the front wheels.</summary>
    public float steeringWheelAngleMultiplier = 3;

    /// <summary>Damping of the wheels without throttle, by speed.</summary>
    public Curve coastingWheelDampingMultiplier = new([]);

    public SteeringType steeringType;
    public Curve steerAngleCurve = new([]);
    public float steerAngle = 40, highspeedsteerAngle = 5, highspeedsteerAngleAtspeed = 120;
    public float antiRollFrontHorizontal = 1000, antiRollRearHorizontal = 1000, antiRollVertical;
    public bool useSteeringLimiter = true, useCounterSteering = true, useSteeringSensitivity = true;
    public float counterSteeringFactor = 0.5f, steeringSensitivity = 1, steeringInertia = 0.3f;

    public WheelType wheelTypeChoise = WheelType.RWD;
    public bool autoGenerateEngineRPMCurve = true;
    public Curve engineTorqueCurve = new([]);
    public float maxEngineTorque = 300, maxEngineTorqueAtRPM = 5500, maxspeed = 60;
    public float minEngineRPM = 1000, maxEngineRPM = 7000;
    public bool useRevLimiter = true, useExhaustFlame = true;

    public int totalGears = 6;

    /// <summary>The gears, from first to highest. If empty, they are calculated from <see cref="totalGears"/>.</summary>
    public Gear[] gears = [];

    /// <summary>Seconds for shifting up.</summary>
    public float gearShiftUpDelay = 0.35f;

    /// <summary>Seconds for shifting down.</summary>
    public float gearShiftDownDelay = 0.35f;
    public float gearShiftingThreshold = 0.75f, gearShiftUpRPM = 6500, gearShiftDownRPM = 3500, finalRatio = 3.23f, clutchInertia = 0.25f;

    /// <summary>Centre of mass.</summary>
    public Transform? COM;
    public COMAssisterTypes COMAssister;
    public float brakeTorque = 2000, downForce = 25, maxAngularVelocity = 6;

    /// <summary>Air resistance in newtons, by speed.</summary>
    public Curve airResistanceCurve = new([]);

    /// <summary>Strengths of the torque with which the driver can roll an overturned car back onto its wheels.</summary>
    public float inAirAbility = 6000, maxRollingTorqueMultiplier = 10, turnOverRollingTorqueMultiplier = 7, minRollingTorqueMultiplier = 3;

    public bool ABS = true, TCS = true, ESP = true;
    public float ABSThreshold = 0.35f, TCSStrength = 0.5f, ESPThreshold = 0.5f, ESPStrength = 0.25f;
    public bool steeringHelper = true, tractionHelper = true, angularDragHelper;
    public float steerHelperLinearVelStrength = 0.1f, steerHelperAngularVelStrength = 0.1f, tractionHelperStrength = 0.1f;
    public float angularDragHelperStrength = 0.1f;

    public bool lowBeamHeadLightsOn, highBeamHeadLightsOn;
}
