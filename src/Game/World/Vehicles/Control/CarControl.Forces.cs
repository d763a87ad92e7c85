using System.Numerics;
using Engine.Physics;

namespace Veyra.World.Vehicles;

public partial class CarControl
{
    /// <summary>Share of the speed that remains after one second of a forced stop.</summary>
    const float LeftByForce = 0.06f;

    /// <summary>Share of the brake force with which the engine slows the car without throttle.</summary>
    const float HeldByEngine = 0.1f;

    /// <summary>Share of the car's weight that water carries when it is fully submerged.</summary>
    const float CarriedByWater = 0.75f;

    /// <summary>Share of the speed that remains after one second under water.</summary>
    const float LeftByWater = 0.25f;

    /// <summary>Depth of water in metres from which the car counts as fully submerged.</summary>
    const float Height = 1.4f;

    float steeringInertiaForce, wheelDirection, oldRotation;
    Quaternion? steeringWheelAtRest;
    bool isBrakedByForce;

    /// <summary>True if the front wheels slide sideways, so that the car turns less than it is steered.</summary>
    public bool underSteering { get; private set; }

    /// <summary>True if the rear wheels slide sideways, so that the tail swings out.</summary>
    public bool overSteering { get; private set; }

    public float frontSlip { get; private set; }

    public float rearSlip { get; private set; }

    void DriveWheels()
    {
        var coasts = throttleInput == 0 && vehicle.speed > 0.1f && IsDriven;
        var damping = coasts ? config.coastingWheelDampingMultiplier.Evaluate(vehicle.speed) : 0;
        var powered = 0;
        foreach (var wheel in wheels)
            if (wheel.canPower)
                powered++;
        var torque = throttleInput * direction * (1 - clutchInput) * (boostInput + 1) * ability.Torque * torques.Evaluate(engineRPM)
            * Gear.maxRatio * config.finalRatio / Math.Max(powered, 1);
        var pressed = brakeInput >= 0.05f ? brakeInput : throttleInput == 0 && shift == null ? HeldByEngine : 0;
        foreach (var wheel in wheels)
        {
            wheel.ApplyMotorTorque(wheel.canPower ? torque * wheel.powerMultiplier : 0);
            if (wheel.canSteer)
                wheel.ApplySteering(steerInput * wheel.steeringMultiplier, maxSteerAngle);
            var brake = wheel.canBrake ? brakeTorque * pressed * wheel.brakingMultiplier : 0;
            if (wheel.canHandbrake && handbrakeInput > 0.5f)
                brake = Math.Max(brake, brakeTorque * handbrakeInput * wheel.handbrakeMultiplier);
            wheel.ApplyBrakeTorque(brake);
            wheel.ApplyExtraDamping(damping);
        }
    }

    void ShiftCenterOfMass()
    {
        var part = config.COMAssister switch
        {
            COMAssisterTypes.Slight => 0.1f,
            COMAssisterTypes.Medium => 0.2f,
            COMAssisterTypes.Opposite => -0.2f,
            _ => 0,
        };
        if (part != 0)
            vehicle.rb.CenterOfMass = vehicle.Transform.ToLocal(config.COM!.Position)
                + new Vector3(Vector3.Dot(vehicle.rb.AngularVelocity, vehicle.rb.Up) * part, 0, 0);
    }

    /// <summary>Connects the springs of opposite wheels, which reduces the body's roll.</summary>
    void StiffenRoll()
    {
        Stiffen(frontLeft, frontRight, config.antiRollFrontHorizontal);
        Stiffen(rearLeft, rearRight, config.antiRollRearHorizontal);
        Stiffen(frontLeft, rearLeft, config.antiRollVertical);
        Stiffen(frontRight, rearRight, config.antiRollVertical);
    }

    void Stiffen(CarWheelController first, CarWheelController second, float stiffness)
    {
        if (stiffness == 0 || !first.wheelCollider.IsRunning || !second.wheelCollider.IsRunning)
            return;
        var force = vehicle.rb.Up * ((first.wheelCollider.Extension - second.wheelCollider.Extension) * stiffness);
        if (first.isGrounded)
            vehicle.rb.AddForceAt(-force, first.Transform.Position);
        if (second.isGrounded)
            vehicle.rb.AddForceAt(force, second.Transform.Position);
    }

    /// <summary>Applies the driving aids that keep the car in the steered direction.</summary>
    void Assist(float length)
    {
        frontSlip = frontLeft.SidewaysSlip + frontRight.SidewaysSlip;
        rearSlip = rearLeft.SidewaysSlip + rearRight.SidewaysSlip;
        underSteering = MathF.Abs(frontSlip) >= config.ESPThreshold;
        overSteering = MathF.Abs(rearSlip) >= config.ESPThreshold;
        if (noneGrounded)
            return;
        if (config.steeringHelper)
            HelpToSteer(length);
        if (config.tractionHelper)
            HelpToHold();
        if (config.angularDragHelper)
            vehicle.rb.AngularDrag = 10 * Math.Clamp(vehicle.speed * config.angularDragHelperStrength / 1000, 0, 1);
    }

    void HelpToSteer(float length)
    {
        var body = vehicle.rb;
        var forward = ForwardSpeed;
        var turning = float.RadiansToDegrees(body.AngularVelocity.Y) * Math.Clamp(forward, -1, 1);
        wheelDirection += (Math.Clamp(turning / 3, -45, 45) - wheelDirection) * Math.Clamp(20 * length, 0, 1);
        var missing = frontLeft.wheelCollider.SteerAngle - wheelDirection;
        body.AngularVelocity += body.Up * (config.steerHelperAngularVelStrength * missing * Math.Clamp(forward, -10, 10) / 1000
            * length / SetForStep);
        var yaw = float.RadiansToDegrees(MathF.Atan2(body.Forward.X, body.Forward.Z));
        var turned = MathF.IEEERemainder(yaw - oldRotation, 360);
        oldRotation = yaw;
        if (MathF.Abs(turned) < 10)
            body.Velocity = Vector3.Transform(body.Velocity, Quaternion.CreateFromAxisAngle(Vector3.UnitY,
                float.DegreesToRadians(turned * config.steerHelperLinearVelStrength * 0.5f)));
    }

    /// <summary>Reduces the grip of the front wheels while the tail swings out and the driver counter-steers.</summary>
    void HelpToHold()
    {
        var body = vehicle.rb;
        var way = body.Velocity - body.Up * Vector3.Dot(body.Velocity, body.Up);
        var angle = way.LengthSquared() < 1e-6f ? 0
            : -MathF.Asin(Math.Clamp(Vector3.Dot(Vector3.Cross(body.Forward, Vector3.Normalize(way)), body.Up), -1, 1));
        var loose = 1 - Math.Clamp(config.tractionHelperStrength * MathF.Abs(body.AngularVelocity.Y), 0, 1);
        frontLeft.tractionHelpedSidewaysStiffness = angle * frontLeft.wheelCollider.SteerAngle < 0 ? loose : 1;
        frontRight.tractionHelpedSidewaysStiffness = angle * frontRight.wheelCollider.SteerAngle < 0 ? loose : 1;
    }

    void PushBody(float length)
    {
        var body = vehicle.rb;
        var share = length / Time.StepLength;
        body.AddForce(-body.Up * (config.downForce * ability.DownForce * Math.Clamp(ForwardSpeed, 0, 300) * share));
        body.AddForce(-body.Forward * (config.airResistanceCurve.Evaluate(vehicle.speed) * direction * share));
        if (!noneGrounded && direction == -1 && steerInput != 0 && throttleInput > 0.5f)
            steeringInertiaForce = steerInput * -config.steeringInertia;
        else
            steeringInertiaForce -= Math.Clamp(steeringInertiaForce, -0.05f * length, 0.05f * length);
        body.AngularVelocity += body.Up * (steeringInertiaForce * length);
    }

    /// <summary>Lets the car float for a moment and sink slowly.</summary>
    void Sink(float length)
    {
        var body = vehicle.rb;
        if (body.IsKinematic || body.IsAsleep || WaterDetectionComp.DepthAt(vehicle.Transform.Position) is not (> 0 and var depth))
            return;
        var share = Math.Min(depth / Height, 1);
        body.AddForce(-PhysicsWorld.Gravity * (body.Mass * CarriedByWater * share));
        var left = MathF.Pow(LeftByWater, share * length);
        body.Velocity *= left;
        body.AngularVelocity *= left;
    }

    /// <summary>Stops the car while its driver gets out.</summary>
    void BrakeByForce(float length)
    {
        var body = vehicle.rb;
        if (isBrakedByForce && !body.IsKinematic && vehicle.speed > 2)
            body.Velocity -= body.Forward * (ForwardSpeed * (1 - MathF.Pow(LeftByForce, length)));
        else
            isBrakedByForce = false;
    }
}
