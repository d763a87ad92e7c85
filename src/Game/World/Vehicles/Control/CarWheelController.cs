using System.Numerics;
using Engine.Drawing;
using Engine.Physics;

namespace Veyra.World.Vehicles;

/// A car's wheel: sets how the Wheel beside it drives, steers, brakes and holds, and moves the model that one sees.
public sealed class CarWheelController : Component
{
    /// Turns a minute from which a flat tyre smokes.
    const float FlatSmokes = 100;

    /// The inner wheel turns further than the outer one.
    const float InnerSteering = 1.153f, OuterSteering = 0.921f;

    public Transform? wheelModel;

    /// Carries the parked car.
    public Collider? wheelSupportCollider;

    public bool canPower, canSteer, canBrake, canHandbrake;
    public float powerMultiplier = 1, steeringMultiplier = 1, brakingMultiplier = 1, handbrakeMultiplier = 1;

    /// Share of the sideways grip that a pulled handbrake takes.
    public float handBrakeTractionLoss = 0.25f;

    /// Metres, of the marks that it leaves.
    public float wheelWidth = 0.275f;

    /// Degrees.
    public float camber, caster, toe;

    public bool drawSkid = true;
    public float materialForwardStiffness = 1.2f, materialSidewayStiffness = 1.2f;

    /// How much the engine's push holds it on its line.
    public float additionalSidewaysFrictionMultiplier = 0.1f;

    /// What is left of a flat tyre's radius and grip, and how hard the car jerks to the side: metres a second, each second.
    public float deflateRadiusMultiplier = 0.8f, deflatedStiffnessMultiplier = 0.5f, forceApplyOnDeflate = 30;
    public string DeflateAudio = "Car_Deflate";

    /// Metres a second with which a kerb pushes it up, or the ground when the car comes down. Less isn't heard.
    const float LeastBump = 0.6f;

    CarControl car = null!;
    Vehicle vehicle = null!;
    CarConfigHolder config = null!;
    float usualDamping, usualStiffness, usualRadius, extension;
    int lastSkidmark = -1;

    /// By the ground that throws them.
    TyreDust? dust;
    bool isLoose;
    string shownModel = "";

    /// From near and from farther away, as the car was built.
    Mesh?[]? ownModels;

    public Wheel wheelCollider => field ??= Get<Wheel>()!;

    public bool isGrounded => wheelCollider.IsGrounded;

    /// Positive while it slides to its right.
    public float SidewaysSlip { get; private set; }

    public float ForwardSlip { get; private set; }

    /// Of both, smoothed.
    public float totalSlip { get; private set; }

    /// The helper for drifts sets it.
    public float tractionHelpedSidewaysStiffness { get; set; } = 1;

    public bool HasSkidmarks => lastSkidmark >= 0;

    /// What it rolls over, by its place in the table of grounds.
    public int groundIndex { get; private set; }

    /// It stays flat.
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

    /// How much stiffer than its own.
    public void SetSuspension(float factor) => wheelCollider.SpringStiffness = usualStiffness * factor;

    /// <summary>How much larger than its own.</summary>
    public void SetSize(float factor)
    {
        if (usualRadius == 0)
            usualRadius = wheelCollider.Radius;
        wheelCollider.Radius = usualRadius * factor;
        wheelModel.Alive()?.LocalScale = new Vector3(factor);
    }

    /// Another look of the wheel; without one it has its own again. A material without a name stays.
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

    /// On its spring, or with the box below it on the ground.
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

    /// The car sinks on its rim, holds half as well there, and jerks to that side.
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

    /// Comes off, jumps away, and lies about for so many seconds.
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

    /// After the car has said what it wants of all of them.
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

    /// Where its model is seen.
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

    /// A kerb is as steep for a slow wheel as for a fast one, but it doesn't hit it as hard.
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

    /// Under power and with the steering straight, it holds its line a little better.
    void KeepLine(in WheelHit road)
    {
        if (car.SteerInput == 0 && car.throttleInput > 0.5f)
            vehicle.rb.AddForceAt(road.Sideways * (-road.Force * additionalSidewaysFrictionMultiplier * SidewaysSlip), Transform.Position);
    }

    /// Brakes the one wheel that turns the car back to where it is steered.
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
            dust?.Throw(groundIndex, null);
            lastSkidmark = -1;
            return;
        }
        (dust ??= new(Transform)).Throw(groundIndex, slides || deflated && MathF.Abs(wheelCollider.Rpm) > FlatSmokes ? road.Point : null);
        lastSkidmark = !slides ? -1 : CarSkidMarksManager.AddSkidMark(road.Point + vehicle.rb.Velocity * Time.StepLength, road.Normal,
            totalSlip, wheelWidth, lastSkidmark, groundIndex);
    }
}
