/*
 * Turns the pedals and the speed of the wheels into engine speed, clutch position and gear, from
 * which DriveWheels calculates the torque. RunEngine blends free revving with the speed of the
 * driven wheels, depending on the clutch. ChooseGear and ChooseDirection only request a change
 * through ChangeGear. While shift is set, they request no other and MoveClutch opens the clutch,
 * until ShiftGears has counted down and applies the gear.
 */
namespace Veyra.World.Vehicles;

public partial class CarControl
{
    /// <summary>
    /// Length in seconds of a physics step for which the smoothing factors are set. They are converted for steps of other lengths.
    /// </summary>
    const float SetForStep = 0.04f;

    static readonly Curve usualSteerAngles = new([new(0, 40), new(120, 7), new(200, 5)]);

    /// <summary>Gear ratios, by number of gears.</summary>
    static readonly float[][] usualRatios =
    [
        [], [1], [2, 1], [2, 1.5f, 1], [2.86f, 1.62f, 1, 0.72f], [4.23f, 2.52f, 1.66f, 1.22f, 1], [4.35f, 2.5f, 1.66f, 1.23f, 1, 0.85f],
        [4.5f, 2.5f, 1.66f, 1.23f, 1, 0.9f, 0.8f], [4.6f, 2.5f, 1.86f, 1.43f, 1.23f, 1.05f, 0.9f, 0.72f],
    ];

    Curve steerAngles = usualSteerAngles, torques = usualSteerAngles;
    Gear[] gears = [];
    float engineRPMRaw, maxSteerAngle = 40;
    bool cutGas;

    /// <summary>The gear that is being engaged, and the seconds until that is done; null if none.</summary>
    (int Gear, float Left)? shift;

    public bool engineRunning { get; private set; }

    public float engineRPM { get; private set; }

    public int currentGear { get; private set; }

    /// <summary>Direction in which the engine drives the car: 1 for forwards, -1 for backwards.</summary>
    public int direction { get; private set; } = 1;

    public Gear Gear => gears[currentGear];

    /// <summary>
    /// Mean speed of the powered wheels without its sign, so driving backwards raises the engine
    /// speed too. It is 0 if no wheel is powered.
    /// </summary>
    float DrivenRpm
    {
        get
        {
            var sum = 0f;
            var count = 0;
            foreach (var wheel in wheels)
                if (wheel.canPower)
                {
                    sum += MathF.Abs(wheel.wheelCollider.Rpm);
                    count++;
                }
            return sum / Math.Max(count, 1);
        }
    }

    void RunEngine(float length)
    {
        maxSteerAngle = config.steeringType switch
        {
            SteeringType.Curve => steerAngles.Evaluate(vehicle.speed),
            SteeringType.Simple => float.Lerp(config.steerAngle, config.highspeedsteerAngle,
                Math.Clamp(vehicle.speed / config.highspeedsteerAngleAtspeed, 0, 1)),
            _ => config.steerAngle,
        };
        var free = config.minEngineRPM + (config.maxEngineRPM + 500 - config.minEngineRPM) * Math.Clamp(clutchInput * throttleInput, 0, 1);
        // With the clutch closed (0), the wheels add to the idle speed: at 200 rpm, maxRatio 4.35
        // and finalRatio 3.23, the target is 1000 + 2810 = 3810. With it open (1), only the
        // throttle counts.
        var target = engineRunning ? free + (1 - clutchInput) * Gear.maxRatio * config.finalRatio * DrivenRpm : 0;
        var inertia = engineRPM < engineRPMRaw ? Gear.engineInertiaUp : Gear.engineInertiaDown;
        var smooth = (inertia + inertia * clutchInput / 5)
            * (1 + (Math.Clamp(clutchInput, 0.75f, 1) - 1) * Math.Clamp(engineRPM / config.maxEngineRPM, 0, 1)) * 0.75f;
        var way = 2 / smooth * SetForStep;
        // The power makes the smoothing independent of the step length: two steps of 0.02 s leave
        // the same share of the gap as one of 0.04 s.
        var left = MathF.Pow((1 + way) * MathF.Exp(-way), length / SetForStep);
        engineRPMRaw = Math.Clamp(target + (engineRPMRaw - target) * left, 0, config.maxEngineRPM + 500);
        engineRPM += (engineRPMRaw - engineRPM) * Math.Clamp(length / SetForStep * Math.Clamp(1 - clutchInput, 0.25f, 1), 0, 1);
    }

    /// <summary>Moves the clutch. At 1 the engine is disconnected from the wheels.</summary>
    void MoveClutch(float length)
    {
        var target = 0f;
        if (shift != null)
            target = 1;
        else if (currentGear == 0)
        {
            var rolls = Math.Clamp(DrivenRpm / Math.Max(gears[0].targetSpeedForNextGear, 1), 0, 1);
            // Without throttle the clutch opens, so the engine can idle while the car stands. At
            // full throttle and clutchInertia 0.25, the target falls from 0.25 at a standstill to
            // 0 as the wheels speed up.
            target = 1 + throttleInput * (config.clutchInertia * (1 - rolls) - 1);
        }
        clutchInput += (target - clutchInput) * (1 - MathF.Pow(0.2f, length / SetForStep));
        // Set after the smoothing so that it acts at once; DriveWheels then passes no engine
        // torque to the wheels.
        if (cutGas || handbrakeInput >= 0.1f)
            clutchInput = 1;
    }

    void ChooseGear()
    {
        if (shift != null)
            return;
        // Shifting up and down between two gears uses the same speed limit, so only the gap
        // between gearShiftUpRPM and gearShiftDownRPM keeps the gearbox from hopping back and
        // forth.
        if (direction == 1 && currentGear < gears.Length - 1 && vehicle.speed >= Gear.targetSpeedForNextGear
            && engineRPM >= config.gearShiftUpRPM)
            ChangeGear(currentGear + 1);
        else if (direction != -1 && currentGear > 0 && vehicle.speed < gears[currentGear - 1].targetSpeedForNextGear
            && engineRPM <= config.gearShiftDownRPM)
            ChangeGear(currentGear - 1);
    }

    /// <summary>Switches between forwards and backwards when the car stands and the driver keeps the other pedal pressed.</summary>
    void ChooseDirection()
    {
        if (shift != null)
            return;
        // Leaving reverse takes only a released throttle; the brake isn't checked.
        if (direction == 1 && brakeInput > 0.9f && ForwardSpeed < 1)
            ChangeGear(-1);
        else if (direction == -1 && throttleInput < 0.1f && ForwardSpeed > -1)
            ChangeGear(0);
    }

    /// <summary>Starts to change the gear. -1 is reverse.</summary>
    void ChangeGear(int gear)
    {
        // Leaving reverse counts as shifting up, since gear 0 isn't below currentGear 0.
        shift = (gear, gear < currentGear ? config.gearShiftDownDelay : config.gearShiftUpDelay);
        if (gear < currentGear)
            AudioManager.PlayGearDownSound(vehicle.vehicleConfigId, vehicle.Object);
        else
            AudioManager.PlayGearUpSound(vehicle.vehicleConfigId, vehicle.Object);
    }

    void ShiftGears(float deltaTime)
    {
        if (shift is not { } change)
            return;
        if (change.Left > deltaTime)
        {
            shift = change with { Left = change.Left - deltaTime };
            return;
        }
        // Reverse is stored as gear 0 with direction -1, so Gear keeps a valid index and gives the
        // ratio of the first gear.
        currentGear = Math.Max(change.Gear, 0);
        direction = change.Gear < 0 ? -1 : 1;
        shift = null;
    }

    Curve MakeTorqueCurve() => new(
    [
        new(config.minEngineRPM, config.maxEngineTorque / 2), new(config.maxEngineTorqueAtRPM, config.maxEngineTorque),
        new(config.maxEngineRPM, config.maxEngineTorque / 1.5f),
    ]);

    /// <summary>
    /// With maxspeed 60, six gears and a gearShiftingThreshold of 0.75, the first gear gets a
    /// maxSpeed of 10 and a targetSpeedForNextGear of 7, cut from 7.5.
    /// </summary>
    Gear[] MakeGears()
    {
        var ratios = usualRatios[Math.Clamp(config.totalGears, 1, usualRatios.Length - 1)];
        return
        [
            .. ratios.Select((ratio, index) => new Gear
            {
                maxRatio = ratio,
                maxSpeed = (int)(maxspeed / ratios.Length * (index + 1)),
                targetSpeedForNextGear = (int)(maxspeed / ratios.Length * (index + 1) * config.gearShiftingThreshold),
            }),
        ];
    }
}
