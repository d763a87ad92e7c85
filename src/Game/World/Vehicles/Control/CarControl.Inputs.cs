/*
 * Turns the driver's wishes into pedal, boost and steering values once per frame while the engine
 * runs. ReadInputs maps the pedals by direction, then Steer updates steerInput from the wish and
 * the wheels' slip, and RollBack uses that new value to right a tipped car. TurnSteeringWheel runs
 * later in the same frame and shows the result on the model.
 */
using System.Numerics;

namespace Veyra.World.Vehicles;

public partial class CarControl
{
    /// <summary>Rate of the steering, in full deflections per second.</summary>
    const float SteeringRate = 5;

    /// <summary>Average sideways slip of the rear wheels above which the car drifts.</summary>
    const float Drifting = 0.25f;

    /// <summary>
    /// driftAngle holds a mean slip, not an angle. rollAbility is the torque factor of RollBack,
    /// drained by use and refilled in between.
    /// </summary>
    float steerInput, driftAngle, clutchInput, boostInput, rollAbility = 1;

    /// <summary>Throttle from 0 to 1. In reverse, the two pedals swap their functions.</summary>
    public float throttleInput { get; private set; }

    public float brakeInput { get; private set; }

    public float handbrakeInput { get; private set; }

    /// <summary>Steering from -1 to 1, positive to the right.</summary>
    public float SteerInput => steerInput;

    public bool driftingNow => MathF.Abs(driftAngle) > Drifting;

    void ReadInputs(float deltaTime)
    {
        var inputs = CanControlThisEngine ? vehicle.VehicleInputsComp.Wishes : new VehicleInputs { handbrakeInput = 1 };
        var isForward = direction == 1;
        // No throttle while a shift is under way or cutGas is set. In reverse, a wish of 0.8 on
        // the brake gives a throttle of 0.8.
        throttleInput = shift != null || cutGas ? 0 : Math.Clamp(isForward ? inputs.throttleInput : inputs.brakeInput, 0, 1);
        brakeInput = cutGas ? 0 : Math.Clamp(isForward ? inputs.brakeInput : inputs.throttleInput, 0, 1);
        handbrakeInput = Math.Clamp(inputs.handbrakeInput, 0, 1);
        boostInput = isForward ? Math.Clamp(inputs.boostInput, 0, 1) * ability.Boost : 0;
        Steer(inputs.steerInput, deltaTime);
        RollBack(deltaTime);
    }

    void Steer(float wish, float deltaTime)
    {
        driftAngle = (rearLeft.SidewaysSlip + rearRight.SidewaysSlip) / 2;
        var target = wish + (config.useCounterSteering ? config.counterSteeringFactor * driftAngle : 0);
        // At sensitivity 1 and a frame of 0.02 s this is 0.1, so going from straight to full lock
        // takes 0.2 s.
        var most = deltaTime * config.steeringSensitivity * SteeringRate;
        steerInput = config.useSteeringSensitivity ? steerInput + Math.Clamp(target - steerInput, -most, most) : target;
        if (config.useSteeringLimiter)
        {
            var slip = 0f;
            foreach (var wheel in wheels)
                slip += wheel.SidewaysSlip / wheels.Length;
            // Slip 0.3 leaves steering within 0.7 either way. Slip 1.4 gives -0.4, and the
            // steering is then set to 0.4 towards the slip, whatever the driver wishes.
            var room = Math.Clamp(1 - MathF.Abs(slip), -1, 1);
            steerInput = room > 0 ? Math.Clamp(steerInput, -room, room) : -room * MathF.Sign(slip);
        }
        steerInput = Math.Clamp(steerInput, -1, 1);
    }

    /// <summary>Lets the driver roll a car that lies on its side or roof back onto its wheels by steering.</summary>
    void RollBack(float deltaTime)
    {
        const float fade = 30, rest = 60, turnedOver = 80, comesRound = 50, fastest = 1.8f;
        if (config.inAirAbility <= 0 || allGrounded || steerInput == 0 || MathF.Abs(ForwardSpeed) >= 0.2f)
        {
            rollAbility = Math.Min(rollAbility + rest * deltaTime, config.maxRollingTorqueMultiplier);
            return;
        }
        // The clamp keeps rounding from pushing the dot product past 1, where Acos gives NaN.
        var lean = float.RadiansToDegrees(
            MathF.Acos(Math.Clamp(Vector3.Dot(vehicle.Transform.Up, GetAverageWheelGroundedUpDirection()), -1, 1)));
        // Beyond this angle the car falls onto its wheels by itself. More torque would roll it over again.
        if (lean < comesRound || -steerInput * Vector3.Dot(vehicle.rb.AngularVelocity, vehicle.rb.Forward) > fastest)
            return;
        var least = noneGrounded && lean > turnedOver ? config.turnOverRollingTorqueMultiplier : config.minRollingTorqueMultiplier;
        rollAbility = Math.Max(rollAbility - fade * deltaTime, least);
        // This runs per frame, so the torque is scaled to the physics step: with steps of 0.02 s,
        // two frames of 0.01 s add half each.
        vehicle.rb.AddTorque(vehicle.Transform.Forward * (-config.inAirAbility * rollAbility * steerInput * deltaTime / Time.StepLength));
    }

    void TurnSteeringWheel()
    {
        if (config.steeringWheelModel is not { } model)
            return;
        // Kept once, so each frame turns the model from its rest position and the angles don't add
        // up.
        steeringWheelAtRest ??= model.LocalRotation;
        var axis = config.steeringWheelRotateAround switch
        {
            SteeringWheelRotateAround.XAxis => Vector3.UnitX,
            SteeringWheelRotateAround.YAxis => Vector3.UnitY,
            _ => Vector3.UnitZ,
        };
        model.LocalRotation = steeringWheelAtRest.Value * Quaternion.CreateFromAxisAngle(axis,
            float.DegreesToRadians(-steerInput * maxSteerAngle * config.steeringWheelAngleMultiplier));
    }
}
