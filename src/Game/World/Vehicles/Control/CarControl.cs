/*
 * Runs one car in two loops that share its fields. OnUpdate, once per frame, starts the engine,
 * shifts, reads the inputs, publishes the results and handles sounds and wheel models.
 * OnFixedUpdate, once per physics step, notes which wheels touch the ground and turns the inputs
 * into forces on wheels and body. A car is either on its wheels or parked on boxes, as isOnWheels
 * tells, and a parked one skips the simulation of engine and wheels. Init must come first, since
 * it sets the references that the rest uses.
 */
using Engine.Physics;

namespace Veyra.World.Vehicles;

/// <summary>Simulates a car. Speeds are in kilometres per hour unless stated otherwise.</summary>
public sealed partial class CarControl : IVehicleControl, IVehicleControlInteractExtend, IVehicleControlAppendixExtend
{
    /// <summary>Distance in metres within which the car's sounds are played.</summary>
    const float Audible = 20;

    /// <summary>Frames between two checks whether the player can hear the car.</summary>
    const int SoundInterval = 10;

    /// <summary>Cars that the local player doesn't drive are simulated every fourth step only.</summary>
    const int StaticFixedUpdateFrameMax = 4;

    /// <summary>Speed below which a car without a driver is parked.</summary>
    const float ParkingSpeed = 2;

    static int created;

    /// <summary>
    /// Spreads the work of many cars over time: car 5 starts its step count at 1 and looks for the
    /// player in frames 5, 15 and 25.
    /// </summary>
    readonly int number = ++created;
    VehicleEngineComp engine = null!;
    Vehicle vehicle = null!;
    CarConfigHolder config = null!;
    CarWheelController[] wheels = [];
    CarWheelController frontLeft = null!, frontRight = null!, rearLeft = null!, rearRight = null!;
    /// <summary>
    /// isSounding stays true until FallSilent has stopped the sounds, so that OnUpdate stops them
    /// once and not in each frame.
    /// </summary>
    bool isAudible, isSounding, isOnWheels;
    int stepsSinceThought;
    CarAbility ability;

    /// <summary>Ground whose sliding sound is playing; null if none.</summary>
    int? slidesOn;

    /// <summary>Ground whose rolling sound is playing.</summary>
    int rollsOn = -1;

    /// <summary>True if all wheels touched the ground in the last physics step.</summary>
    bool allGrounded;

    /// <summary>True if no wheel touched the ground in the last physics step.</summary>
    bool noneGrounded;

    /// <summary>True if the car can be driven. Otherwise it stands with its handbrake on.</summary>
    public bool CanControlThisEngine { get; private set; }

    public float maxspeed { get; set; }

    public float brakeTorque { get; private set; }

    /// <summary>Forward speed in metres per second.</summary>
    float ForwardSpeed => Vector3.Dot(vehicle.rb.Velocity, vehicle.rb.Forward);

    bool IsDriven => vehicle.Driver is { EntityType: EntityType.Player };

    public void Init(VehicleEngineComp owner)
    {
        engine = owner;
        vehicle = owner.OwnerVehicle;
        config = vehicle.VehiclePrefabConfig.CarConfigHolder!;
        wheels = vehicle.VehiclePrefabConfig.wheels;
        (frontLeft, frontRight) = (config.frontLeftWheelController!, config.frontRightWheelController!);
        (rearLeft, rearRight) = (config.rearLeftWheelController!, config.rearRightWheelController!);
        (vehicle.lowBeamHeadLightsOn, vehicle.highBeamHeadLightsOn) = (config.lowBeamHeadLightsOn, config.highBeamHeadLightsOn);
        vehicle.rb.MaxAngularSpeed = config.maxAngularVelocity;
        vehicle.rb.CenterOfMass = vehicle.Transform.ToLocal(config.COM!.Position);
        steerAngles = config.steerAngleCurve.Duration > 0 ? config.steerAngleCurve : usualSteerAngles;
        torques = config.engineTorqueCurve.Duration > 0 && !config.autoGenerateEngineRPMCurve
            ? config.engineTorqueCurve : MakeTorqueCurve();
        stepsSinceThought = number % StaticFixedUpdateFrameMax;
        // The wheels must store their original spring stiffness before Fit scales it. Otherwise
        // the springs would get a stiffness of 0.
        foreach (var wheel in wheels)
            wheel.InitWheel(this, vehicle, config);
        Fit(new CarAbility(1));
        Park();
        CanControlThisEngine = false;
        Publish();
    }

    /// <summary>Applies the effects of the fitted parts.</summary>
    public void Fit(CarAbility parts)
    {
        ability = parts;
        // Worked out from the config each time, so fitting again doesn't add up: 150 with factor
        // 1.2 gives 180, and with 1.1 afterwards 165.
        maxspeed = config.maxspeed * parts.Speed;
        brakeTorque = config.brakeTorque * parts.Brake;
        gears = config.gears.Length > 0 ? config.gears : MakeGears();
        foreach (var wheel in wheels)
        {
            wheel.SetSuspension(parts.Suspend);
            wheel.SetSize(parts.Wheel);
        }
    }

    public void UpdateWheelModeByConfig(Config.CarTyreConfigs? tyres)
    {
        // Missing names become empty keys, which restore the original mesh and leave the material.
        // Loading may go on after this method returns.
        frontLeft.UpdateWheelModeAndMat(tyres?.frontLeftModel ?? "", tyres?.frontLeftMat ?? "").Forget();
        frontRight.UpdateWheelModeAndMat(tyres?.frontRightModel ?? "", tyres?.frontRightMat ?? "").Forget();
        rearLeft.UpdateWheelModeAndMat(tyres?.rearLeftModel ?? "", tyres?.rearLeftMat ?? "").Forget();
        rearRight.UpdateWheelModeAndMat(tyres?.rearRightModel ?? "", tyres?.rearRightMat ?? "").Forget();
    }

    public void OnUpdate(float deltaTime)
    {
        if (vehicle.VehicleStatusComp.IsDead)
            return;
        // Comes before the engine check, because it may grant the control that the check asks for.
        StartWhenSeated();
        // Worked out anew each frame. With a tank of 60, the engine stops at 0.6 or less.
        engineRunning = vehicle.Driver != null && CanControlThisEngine
            && vehicle.VehicleStatusComp.CurrentFuel / vehicle.VehicleStatusComp.MaxFuel > 0.01f;
        if (engineRunning)
        {
            // ReadInputs gives no throttle while a shift is under way, so the shift is advanced
            // first.
            ShiftGears(deltaTime);
            ReadInputs(deltaTime);
            ChooseDirection();
            TurnSteeringWheel();
        }
        Publish();
        if (Time.Frame % SoundInterval == number % SoundInterval)
            isAudible = PlayerManager.PlayerTransform is { } player
                && Vector3.DistanceSquared(player.Position, vehicle.Transform.Position) < Audible * Audible;
        if (isAudible && engineRunning)
            Sound();
        else if (isSounding)
            FallSilent();
        if (isOnWheels)
            foreach (var wheel in wheels)
                wheel.ShowModel();
    }

    public void OnFixedUpdate()
    {
        // Both start true and each wheel disproves one of them. With two of four wheels on the
        // ground, both end false.
        allGrounded = noneGrounded = true;
        foreach (var wheel in wheels)
            if (wheel.isGrounded)
                noneGrounded = false;
            else
                allGrounded = false;
        var length = Time.StepLength;
        Sink(length);
        if (vehicle.VehicleStatusComp.IsDead)
            return;
        BrakeByForce(length);
        if (vehicle.Driver == null && isOnWheels && vehicle.speed < ParkingSpeed)
            Park();
        // A car with a player at the wheel passes at each step, others wait until the count
        // reaches 4.
        if (++stepsSinceThought < (IsDriven ? 1 : StaticFixedUpdateFrameMax) || !isOnWheels)
            return;
        // The simulated time covers the skipped steps: four of 0.02 s give 0.08 s.
        length *= stepsSinceThought;
        stepsSinceThought = 0;
        ShiftCenterOfMass();
        RunEngine(length);
        DriveWheels();
        if (CanControlThisEngine)
        {
            MoveClutch(length);
            ChooseGear();
        }
        if (vehicle.rb.IsAsleep)
            return;
        StiffenRoll();
        // The gap keeps the gas from flickering at the limit: with a maximum of 6000, it is cut at
        // 6000 and returns below 5850.
        if (config.useRevLimiter)
            cutGas = engineRPM >= config.maxEngineRPM || cutGas && engineRPM >= 0.975f * config.maxEngineRPM;
        Assist(length);
        PushBody(length);
        foreach (var wheel in wheels)
            wheel.OnStep();
    }

    public void OnClear()
    {
        CanControlThisEngine = engineRunning = false;
        throttleInput = brakeInput = handbrakeInput = boostInput = steerInput = engineRPM = engineRPMRaw = 0;
        currentGear = 0;
        direction = 1;
        shift = null;
        driver = null;
    }

    public bool IsALLWheelGrounded() => allGrounded;

    public bool IsAllWheelUnGrounded() => noneGrounded;

    /// <summary>
    /// Asks the wheels now, whereas the two methods above give the state noted at the start of the
    /// last physics step.
    /// </summary>
    public bool IsAleastOneWheelGrounded()
    {
        foreach (var wheel in wheels)
            if (wheel.isGrounded)
                return true;
        return false;
    }

    /// <summary>
    /// Tells the chosen direction, not the motion: a car that rolls backwards down a hill with
    /// direction 1 still counts as forward.
    /// </summary>
    public bool IsForwardMove() => direction == 1;

    public Vector2 GetVehicleSize()
    {
        // Measures between wheel centres, not the body: front wheels at X -0.8 and 0.8 give a
        // width of 1.6.
        var left = frontLeft.Transform.LocalPosition;
        return new Vector2(MathF.Abs(left.X - frontRight.Transform.LocalPosition.X),
            MathF.Abs(left.Z - rearLeft.Transform.LocalPosition.Z));
    }

    public Vector3 GetAverageWheelGroundedUpDirection()
    {
        var sum = Vector3.Zero;
        foreach (var wheel in wheels)
            if (wheel.wheelCollider.Hit is { } hit)
                sum += hit.Normal;
        // Without contacts the sum is zero, and normalizing it would give NaN. RollBack needs a
        // unit vector to get its angle.
        return sum == default ? Vector3.UnitY : Vector3.Normalize(sum);
    }

    public Transform GetVehicleRotator() => vehicle.Transform;

    void Sound()
    {
        isSounding = true;
        // The first wheel stands for all. rollsOn starts at -1, so the first call sets the ground.
        if (wheels[0].groundIndex != rollsOn)
        {
            // The next frame restarts the sound for the new ground.
            rollsOn = wheels[0].groundIndex;
            SetGround(rollsOn);
            AudioManager.StopTireNoiseSound(vehicle.vehicleConfigId, vehicle.Object);
        }
        AudioManager.UpdateVehicleAudio(vehicle.vehicleConfigId, vehicle.Object, vehicle, brakeInput);
        if (vehicle.Driver is not { EntityType: EntityType.Player })
            AudioManager.UpdateDoppler(vehicle.Object, vehicle.speed, FilmedPlayer.Vehicle?.Velocity ?? default, vehicle.rb.Velocity);
        int? ground = null;
        // If several wheels slide on different grounds, the last one in the array decides.
        foreach (var wheel in wheels)
            if (wheel.HasSkidmarks)
                ground = wheel.groundIndex;
        SoundSliding(ground);
    }

    /// <summary>Plays the sound of sliding tyres for this ground; null stops it.</summary>
    void SoundSliding(int? ground)
    {
        // Also stops the old sound when the ground changes, so that the new one starts with its
        // own material.
        if (slidesOn != null && ground != slidesOn)
            AudioManager.StopTireFrictionSound(vehicle.vehicleConfigId, vehicle.Object);
        if (ground is { } now)
        {
            if (now != slidesOn)
                SetGround(now);
            AudioManager.PlayTireFrictionSound(vehicle.vehicleConfigId, vehicle.Object, vehicle.speed);
        }
        slidesOn = ground;
    }

    /// <summary>
    /// The index must exist in the table. A ground without materials sounds like concrete.
    /// </summary>
    void SetGround(int ground) =>
        AudioManager.SetSwitch(VehicleManager.VehicleGroundMaterials.frictions[ground].groundMaterials is [var material, ..] ? material
            : AudioMaterialType.Concrete, vehicle.Object);

    /// <summary>Stops the sounds of brakes and tyres. The engine's sound ends with the engine.</summary>
    void FallSilent()
    {
        isSounding = false;
        AudioManager.StopBreakSound(vehicle.vehicleConfigId, vehicle.Object);
        AudioManager.StopTireNoiseSound(vehicle.vehicleConfigId, vehicle.Object);
        SoundSliding(null);
    }

    /// <summary>Copies the values that other components read to <see cref="VehicleEngineComp"/>.</summary>
    void Publish()
    {
        // A one-way copy, so changes made here stay unseen until the next call. OnVehicleDestroyed
        // calls it too, since OnUpdate returns early once the car is dead.
        engine.CanControlThisEngine = CanControlThisEngine;
        engine.maxspeed = maxspeed;
        engine.throttleInput = throttleInput;
        engine.brakeInput = brakeInput;
        engine.boostInput = boostInput;
        engine.maxSteerAngle = maxSteerAngle;
        engine.maxEngineRPM = config.maxEngineRPM;
        engine.engineRPM = engineRPM;
        engine.useExhaustFlame = config.useExhaustFlame;
        engine.engineRunning = engineRunning;
        engine.currentGear = currentGear;
        engine.direction = direction;
        engine.COM = config.COM;
        engine.doorController = vehicle.SeatComp.doorController;
    }
}
