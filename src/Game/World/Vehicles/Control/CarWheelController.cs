using System.Numerics;
using Engine.Drawing;
using Engine.Physics;

namespace Veyra.World.Vehicles;

/// <summary>
/// A car's wheel. Sets the power, steering, brakes and grip of the <see cref="Wheel"/> on the same object, and moves its model.
/// </summary>
public sealed class CarWheelController : Component
{
    /// <summary>Revolutions per minute above which a flat tyre smokes.</summary>
    const float FlatSmokes = 100;

    /// <summary>Factor for the steering angle of the inner wheel in a curve.</summary>
    const float InnerSteering = 1.153f;

    /// <summary>Factor for the steering angle of the outer wheel.</summary>
    const float OuterSteering = 0.921f;

    public Transform? wheelModel;

    /// <summary>Box that carries the parked car.</summary>
    public Collider? wheelSupportCollider;

    public bool canPower, canSteer, canBrake, canHandbrake;
    public float powerMultiplier = 1, steeringMultiplier = 1, brakingMultiplier = 1, handbrakeMultiplier = 1;

    /// <summary>Share of the sideways grip that is lost while the handbrake is on.</summary>
    public float handBrakeTractionLoss = 0.25f;

    /// <summary>Width in metres of the wheel and of its skid marks.</summary>
    public float wheelWidth = 0.275f;

    /// <summary>Angles in degrees at which the wheel is mounted.</summary>
    public float camber, caster, toe;

    public bool drawSkid = true;
    public float materialForwardStiffness = 1.2f, materialSidewayStiffness = 1.2f;

    /// <summary>Strength of the force that keeps the wheel on its line while the car accelerates straight ahead.</summary>
    public float additionalSidewaysFrictionMultiplier = 0.1f;

    /// <summary>Factor for the radius of a flat tyre.</summary>
    public float deflateRadiusMultiplier = 0.8f;

    /// <summary>Factor for the grip of a flat tyre.</summary>
    public float deflatedStiffnessMultiplier = 0.5f;

    /// <summary>Sideways jolt when the tyre bursts, in metres per second squared.</summary>
    public float forceApplyOnDeflate = 30;
    public string DeflateAudio = "Car_Deflate";

    /// <summary>Speed of a bump in metres per second above which it is heard.</summary>
    const float LeastBump = 0.6f;

    CarControl car = null!;
    Vehicle vehicle = null!;
    CarConfigHolder config = null!;
    float usualDamping, usualStiffness, usualRadius, extension;
    int lastSkidmark = -1;

    /// <summary>Dust and smoke, by type of ground; null before the first use.</summary>
    TyreDust? dust;
    bool isLoose;
    string shownModel = "";

    /// <summary>The wheel's original meshes by level of detail.</summary>
    Mesh?[]? ownModels;

    public Wheel wheelCollider => field ??= Get<Wheel>()!;

    public bool isGrounded => wheelCollider.IsGrounded;

    /// <summary>Sideways slip, positive to the right.</summary>
    public float SidewaysSlip { get; private set; }

    public float ForwardSlip { get; private set; }

    /// <summary>Smoothed average of the forward and sideways slip.</summary>
    public float totalSlip { get; private set; }

    /// <summary>Factor for the sideways grip, set by the driving aid for drifts.</summary>
    public float tractionHelpedSidewaysStiffness { get; set; } = 1;

    public bool HasSkidmarks => lastSkidmark >= 0;

    /// <summary>Index of the ground below the wheel in <see cref="VehicleGroundMaterials"/>.</summary>
    public int groundIndex { get; private set; }

    /// <summary>True if the tyre is flat.</summary>
    public bool deflated { get; private set; }

    static GroundMaterialFrictions[] Grounds => VehicleManager.VehicleGroundMaterials.frictions;

    bool IsLeft => Transform.LocalPosition.X < 0;

    public void InitWheel(CarControl car, Vehicle vehicle, CarConfigHolder config)
    {
        (this.car, this.vehicle, this.config) = (car, vehicle, config);
        usualDamping = wheelCollider.Damping;
        if (usualStiffness == 0)
            usualStiffness = wheelCollider.SpringStiffness;
        if (config.useFixedWheelColliders)
            wheelCollider.Mass = vehicle.rb.Mass / 15;
        if (config.overrideAllWheels)
            return;
        var isFront = ReferenceEquals(this, config.frontLeftWheelController) || ReferenceEquals(this, config.frontRightWheelController);
        canSteer = isFront;
        canHandbrake = !isFront;
        canBrake = true;
        brakingMultiplier = isFront ? 1 : 0.5f;
        canPower = config.wheelTypeChoise is WheelType.AWD or WheelType.BIASED || isFront == config.wheelTypeChoise is WheelType.FWD;
    }

    /// <summary>Sets the stiffness of the spring, relative to its original value.</summary>
    public void SetSuspension(float factor) => wheelCollider.SpringStiffness = usualStiffness * factor;

    /// <summary>Sets the size of the wheel, relative to its original value.</summary>
    public void SetSize(float factor)
    {
        if (usualRadius == 0)
            usualRadius = wheelCollider.Radius;
        wheelCollider.Radius = usualRadius * factor * (deflated ? deflateRadiusMultiplier : 1);
        wheelModel.Alive()?.LocalScale = new Vector3(factor);
    }

    /// <summary>
    /// Changes the wheel's mesh and material. An empty mesh key restores the original meshes; an empty material key changes nothing.
    /// </summary>
    public async Task UpdateWheelModeAndMat(string meshKey, string matKey)
    {
        if (meshKey == shownModel || wheelModel.Alive() is not { } model)
            return;
        shownModel = meshKey;
        var levels = model.Children.Select(static level => level.Object.Get<MeshRenderer>()).OfType<MeshRenderer>().ToArray();
        ownModels ??= [.. levels.Select(static level => level.Mesh)];
        var mesh = meshKey == "" ? null : await LoaderManager.LoadAssetAsync<Mesh>(meshKey);
        var material = matKey == "" ? null : await LoaderManager.LoadAssetAsync<Material>(matKey);
        for (var i = 0; i < levels.Length && shownModel == meshKey && !levels[i].IsDestroyed; i++)
        {
            levels[i].Mesh = mesh ?? ownModels[i];
            if (material != null)
                levels[i].Material = material;
        }
    }

    /// <summary>Lets either the spring carry the car, or the box below the wheel.</summary>
    public void SetCarries(bool value)
    {
        if (isLoose)
            return;
        wheelCollider.IsEnabled = value;
        wheelCollider.MotorTorque = wheelCollider.BrakeTorque = 0;
        if (wheelSupportCollider != null)
            wheelSupportCollider.IsEnabled = !value;
        SidewaysSlip = ForwardSlip = totalSlip = 0;
    }

    public void ApplyMotorTorque(float torque)
    {
        var slip = MathF.Abs(ForwardSlip);
        if (config.TCS && slip > Grounds[0].slip)
            torque *= MathF.Pow(Math.Max(0, 1 - slip * config.TCSStrength), 2);
        if (car.direction == 1
            && (vehicle.speed > car.maxspeed || vehicle.speed > car.Gear.maxSpeed && car.engineRPM >= 0.985f * config.maxEngineRPM)
            || !car.engineRunning || MathF.Abs(torque) <= 1)
            torque = 0;
        wheelCollider.MotorTorque = vehicle.VehicleNetTransformComp.IsProxy() ? 0 : torque;
    }

    public void ApplySteering(float steerInput, float angle)
    {
        var isInner = steerInput < 0 == IsLeft;
        wheelCollider.SteerAngle = steerInput * angle * (isInner ? InnerSteering : OuterSteering) + (IsLeft ? toe : -toe);
    }

    public void ApplyBrakeTorque(float torque)
    {
        var isLocking = config.ABS && car.handbrakeInput <= 0.1f && MathF.Abs(ForwardSlip) >= config.ABSThreshold
            && vehicle.speed > 5;
        wheelCollider.BrakeTorque = isLocking || torque <= 1 ? 0 : torque;
    }

    public void ApplyExtraDamping(float extraWheelDamping) =>
        wheelCollider.Damping = usualDamping * Grounds[groundIndex].damp + extraWheelDamping;

    /// <summary>Flattens the tyre: the car sinks onto the rim, has less grip there, and jolts to the side of this wheel.</summary>
    public void Deflate()
    {
        if (deflated)
            return;
        deflated = true;
        wheelCollider.Radius *= deflateRadiusMultiplier;
        if (wheelSupportCollider is BoxCollider foot)
            foot.Size *= new Vector3(1, deflateRadiusMultiplier, deflateRadiusMultiplier);
        vehicle.rb.AddForceAt(Transform.Right * ((IsLeft ? -1 : 1) * forceApplyOnDeflate * vehicle.rb.Mass), Transform.Position);
        AudioManager.Play3DAudioAt(DeflateAudio, Object);
    }

    /// <summary>Detaches the wheel, which lies on the ground for this many seconds.</summary>
    public void LooseWheel(float seconds)
    {
        const float outwards = 3, upwards = 4;
        SetCarries(false);
        if (wheelSupportCollider != null)
            wheelSupportCollider.IsEnabled = false;
        if (isLoose || wheelModel.Alive() is not { } model)
            return;
        isLoose = true;
        var velocity = vehicle.rb.VelocityAt(model.Position);
        model.SetParent(VehicleManager.Parent);
        var size = 2 * wheelCollider.Radius;
        model.Object.Add<BoxCollider>().Size = new Vector3(wheelWidth, size, size);
        var body = model.Object.Add<RigidBody>();
        body.Mass = wheelCollider.Mass;
        body.Velocity = velocity + vehicle.Transform.Right * (IsLeft ? -outwards : outwards) + Vector3.UnitY * upwards;
        Remove().Forget();

        async Task Remove()
        {
            await Frame.Delay(seconds);
            model.Alive()?.Object.Destroy();
        }
    }

    /// <summary>Updates grip, sounds and marks. Called after the car has set the forces of all wheels.</summary>
    internal void OnStep()
    {
        var hit = wheelCollider.Hit;
        (ForwardSlip, SidewaysSlip) = hit is { } ground ? (ground.ForwardSlip, ground.SidewaysSlip) : (0, 0);
        totalSlip += ((MathF.Abs(SidewaysSlip) + MathF.Abs(ForwardSlip)) / 2 - totalSlip) * Math.Clamp(Time.StepLength * 10, 0, 1);
        if (hit is { } road)
        {
            FeelGround(road);
            FeelBump();
            KeepLine(road);
            Stabilize();
        }
        Hold();
        Mark(hit);
    }

    /// <summary>Moves the model to the wheel's position.</summary>
    internal void ShowModel()
    {
        if (wheelModel.Alive() is not { } model || isLoose)
            return;
        var (position, rotation) = wheelCollider.Pose;
        var side = IsLeft ? -1 : 1;
        model.SetPose(position, camber == 0 && caster == 0 ? rotation
            : Transform.Rotation * Angles.ToRotation(new Vector3(side * caster, 0, side * camber))
            * Quaternion.Conjugate(Transform.Rotation) * rotation);
    }

    void FeelGround(in WheelHit road)
    {
        var ground = VehicleManager.VehicleGroundMaterials.IndexOf(ConstDataManager.GetAudioMaterialType(road.Collider.Object, road.Point));
        if (ground != groundIndex)
            lastSkidmark = -1;
        groundIndex = ground;
        if (Grounds[ground].deflate)
            Deflate();
    }

    /// <summary>Plays the sound of bumps. It is limited by the car's speed, because a slow wheel hits a kerb less hard.</summary>
    void FeelBump()
    {
        var push = (extension - wheelCollider.Extension) * wheelCollider.SuspensionDistance / Time.StepLength;
        extension = wheelCollider.Extension;
        if (push > LeastBump && vehicle.rb.Velocity.Length() / 2 is > LeastBump and var speed)
            AudioManager.PlayTireBumpSound(vehicle.vehicleConfigId, vehicle.Object, MathF.Min(push, speed));
    }

    void Hold()
    {
        var ground = Grounds[groundIndex];
        var grip = float.Lerp(1, ground.wetStiffness, Graphics.Daylight.Wetness) * (deflated ? deflatedStiffnessMultiplier : 1);
        var isPulled = canHandbrake && car.handbrakeInput > 1 - handBrakeTractionLoss && car.brakeInput < 0.5f;
        wheelCollider.ForwardFriction = wheelCollider.ForwardFriction with
        {
            Stiffness = grip * ground.forwardStiffness * materialForwardStiffness,
        };
        wheelCollider.SidewaysFriction = wheelCollider.SidewaysFriction with
        {
            Stiffness = grip * ground.sidewaysStiffness * (isPulled ? 1 - handBrakeTractionLoss : 1) * materialSidewayStiffness
                * tractionHelpedSidewaysStiffness,
        };
    }

    /// <summary>Helps the wheel to keep its line while accelerating with straight steering.</summary>
    void KeepLine(in WheelHit road)
    {
        if (car.SteerInput == 0 && car.throttleInput > 0.5f)
            vehicle.rb.AddForceAt(road.Sideways * (-road.Force * additionalSidewaysFrictionMultiplier * SidewaysSlip), Transform.Position);
    }

    /// <summary>Brakes the wheel if that turns the car back to its steered direction.</summary>
    void Stabilize()
    {
        if (!config.ESP || car.brakeInput >= 0.5f || car.handbrakeInput >= 0.5f || vehicle.speed < 5)
            return;
        var side = IsLeft ? -1 : 1;
        var slip = canSteer ? car.underSteering ? car.rearSlip : 0 : car.overSteering ? car.frontSlip : 0;
        if (slip * side > 0)
            wheelCollider.BrakeTorque = car.brakeTorque * config.ESPStrength * slip * side;
    }

    void Mark(WheelHit? hit)
    {
        var slides = drawSkid && totalSlip > Grounds[groundIndex].slip && vehicle.rb.Velocity.LengthSquared() > 0.16f;
        if (hit is not { } road)
        {
            lastSkidmark = -1;
            return;
        }
        if (slides || deflated && MathF.Abs(wheelCollider.Rpm) > FlatSmokes)
            (dust ??= new(Transform)).Throw(groundIndex, road.Point);
        lastSkidmark = !slides ? -1 : CarSkidMarksManager.AddSkidMark(road.Point + vehicle.rb.Velocity * Time.StepLength, road.Normal,
            totalSlip, wheelWidth, lastSkidmark, groundIndex);
    }
}
