using Engine.Physics;

namespace Veyra.World.Vehicles;

/// <summary>Controls a boat with a floating hull and an outboard motor.</summary>
public sealed class BoatControl : VehicleControlBase
{
    /// <summary>Engine speed at idle, in revolutions per minute.</summary>
    const float IdleRpm = 900;

    /// <summary>Engine speed at full power, in revolutions per minute.</summary>
    const float FullRpm = 5200;

    BoatConfigHolder config = null!;
    BoatEngine motor = null!;
    FloatingObject hull = null!;
    float boatSteeringRatio, steeringWheelAngleRatio;
    System.Numerics.Quaternion wheelAtRest;
    bool isRushing;

    protected override float TopSpeed => config.maxSpeed * 3.6f;

    public override bool IsALLWheelGrounded() => true;
    public override bool IsAllWheelUnGrounded() => true;

    public override void OnClear()
    {
        Rush(false);
        base.OnClear();
    }

    protected override void OnInit()
    {
        config = Vehicle.Get<BoatConfigHolder>()!;
        (motor, hull) = (config.boatEngine!, config.floatingObject!);
        wheelAtRest = config.SteeringWheel?.LocalRotation ?? System.Numerics.Quaternion.Identity;
    }

    /// <summary>A destroyed boat isn't updated any more, so its sound must end with the engine.</summary>
    protected override void OnEngineChanged()
    {
        if (!engineRunning)
            Rush(false);
    }

    /// <summary>Updates steering, motor and sound. The steering returns to the centre at once; the wheel follows more slowly.</summary>
    protected override void Show(float deltaTime)
    {
        var steer = Inputs.steerInput;
        boatSteeringRatio = steer == 0 ? 0
            : boatSteeringRatio
                + Math.Clamp(steer - boatSteeringRatio, -config.steeringSensitivity * deltaTime, config.steeringSensitivity * deltaTime);
        steeringWheelAngleRatio += Math.Clamp(boatSteeringRatio - steeringWheelAngleRatio, -config.steeringWheelSensitivity * deltaTime,
            config.steeringWheelSensitivity * deltaTime);
        motor.SetThrottle(engineRunning ? Inputs.throttleInput : 0);
        motor.SetBrake(engineRunning ? Math.Max(Inputs.brakeInput, Inputs.handbrakeInput) : 0);
        motor.SetSteer(boatSteeringRatio);
        motor.Turn(deltaTime);
        if (config.SteeringWheel is { } wheel)
        {
            var roll = -steeringWheelAngleRatio * config.steeringWheelAngleMultiplier;
            wheel.LocalRotation = wheelAtRest * Angles.ToRotation(new Vector3(0, 0, roll));
        }
        var goal = engineRunning ? float.Lerp(IdleRpm, FullRpm, Math.Max(Inputs.throttleInput, Inputs.brakeInput)) : 0;
        engineRPM += (goal - engineRPM) * (1 - MathF.Exp(-3 * deltaTime));
        if (engineRunning)
            AudioManager.UpdateBoatAudio(Vehicle.vehicleConfigId, Vehicle.Object, Vehicle, Inputs.brakeInput);
        Rush(engineRunning && Vehicle.speed > 8);
    }

    protected override void Move(float length)
    {
        if (Body.IsKinematic || Body.IsAsleep && !engineRunning)
            return;
        hull.Float(Body, length);
        motor.SetInWater(hull.IsInWater);
        motor.Push(Body);
        direction = ForwardSpeed switch { > 0.1f => 1, < -0.1f => -1, _ => 0 };
        // The resistance of the water grows with the speed.
        var speed = Body.Velocity.Length();
        if (speed > config.maxSpeed * 0.5f && hull.IsInWater)
            Body.Velocity *= MathF.Exp(-0.7f * MathF.Pow(speed / config.maxSpeed, 3) * length);
    }

    /// <summary>Plays or stops the sound of water along the hull.</summary>
    void Rush(bool value)
    {
        if (value == isRushing)
            return;
        isRushing = value;
        if (value)
            AudioManager.PlayTireNoiseSound(Vehicle.vehicleConfigId, Vehicle.Object);
        else
            AudioManager.StopTireNoiseSound(Vehicle.vehicleConfigId, Vehicle.Object);
    }
}
