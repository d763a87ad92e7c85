namespace Veyra.World.Vehicles;

/// How a car drives. Set on its template. Speeds are kilometres an hour, angles degrees, torques newton metres.
public sealed class CarConfigHolder : Component
{
    public Transform? FrontLeftWheelTransform, FrontRightWheelTransform, RearLeftWheelTransform, RearRightWheelTransform;
    public CarWheelController? frontLeftWheelController, frontRightWheelController, rearLeftWheelController, rearRightWheelController;

    /// Every wheel weighs a fifteenth of the car.
    public bool useFixedWheelColliders = true;

    /// The wheels keep what the template says of who steers, drives and brakes.
    public bool overrideAllWheels;

    public Transform? steeringWheelModel;
    public SteeringWheelRotateAround steeringWheelRotateAround = SteeringWheelRotateAround.ZAxis;

    /// Turns of the steering wheel for each of the wheels on the road.
    public float steeringWheelAngleMultiplier = 3;

    /// Over speed: how much the wheels are slowed when nobody gives gas.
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

    /// Worked out from the number of gears when there are none.
    public Gear[] gears = [];

    /// Seconds.
    public float gearShiftUpDelay = 0.35f, gearShiftDownDelay = 0.35f;
    public float gearShiftingThreshold = 0.75f, gearShiftUpRPM = 6500, gearShiftDownRPM = 3500, finalRatio = 3.23f, clutchInertia = 0.25f;

    /// The centre of mass.
    public Transform? COM;
    public COMAssisterTypes COMAssister;
    public float brakeTorque = 2000, downForce = 25, maxAngularVelocity = 6;

    /// Newtons over speed.
    public Curve airResistanceCurve = new([]);

    /// How well one can roll it back on its wheels.
    public float inAirAbility = 6000, maxRollingTorqueMultiplier = 10, turnOverRollingTorqueMultiplier = 7, minRollingTorqueMultiplier = 3;

    public bool ABS = true, TCS = true, ESP = true;
    public float ABSThreshold = 0.35f, TCSStrength = 0.5f, ESPThreshold = 0.5f, ESPStrength = 0.25f;
    public bool steeringHelper = true, tractionHelper = true, angularDragHelper;
    public float steerHelperLinearVelStrength = 0.1f, steerHelperAngularVelStrength = 0.1f, tractionHelperStrength = 0.1f;
    public float angularDragHelperStrength = 0.1f;

    public bool lowBeamHeadLightsOn, highBeamHeadLightsOn;
}
