/*
 * Drives a two-wheeler in physics steps and poses its model separately. Move first lets both wheel
 * rays feel the ground; the spring, steering, tyre grip, drive, gears and skid marks then all work
 * from that one reading. Show poses the pivots and wheels from what the last step left in the
 * rays, or from the server's record on a proxy. Either the wheel supports or the springs carry the
 * vehicle: Move applies no force while the rear support is enabled. Subclasses change the
 * steering, tipping, landing and marks through overrides.
 */
using System.Numerics;
using Engine.Drawing;
using Engine.Physics;

namespace Veyra.World.Vehicles;

/// <summary>
/// Controls a two-wheeler. Two rays carry the body, which only turns about the vertical axis and can't fall over. Pivots below it show
/// slopes, leaning and wheelies.
/// </summary>
public class MotorcycleControl : VehicleControlBase, IVehicleControlAppendixExtend
{
    /// <summary>Length in seconds of a physics step for which the tyres' grip is set. It is converted for steps of other lengths.</summary>
    const float SetForStep = 0.04f;

    /// <summary>Maximum sideways acceleration in a curve, in metres per second squared.</summary>
    const float Grip = 8;

    /// <summary>Seconds without power while the gear changes.</summary>
    const float ShiftTime = 0.3f;

    /// <summary>Engine speed at idle, in revolutions per minute.</summary>
    const float IdleRpm = 1200;

    /// <summary>Maximum engine speed in revolutions per minute.</summary>
    const float HighestRpm = 7000;

    /// <summary>Width of the tyres' skid marks in metres.</summary>
    const float TireWidth = 0.12f;

    /// <summary>Speed in metres per second below which a burnout turns the vehicle on the spot.</summary>
    const float OnTheSpot = 1;

    /// <summary>Speed in metres per second below which blocked wheels leave no marks.</summary>
    const float SlowestSkid = 1;

    /// <summary>Slip of a wheel that is blocked, or that spins in a burnout.</summary>
    const float Skidding = 0.6f;

    /// <summary>Speed in metres per second below which an empty vehicle is parked.</summary>
    const float Parked = 0.3f;

    MotorcycleConfigHolder config = null!;
    /// <summary>
    /// Feel refreshes these at the start of Move; everything else, including the drawing code, only
    /// reads the result.
    /// </summary>
    WheelRay front = null!, rear = null!;
    TyreDust dust = null!;
    SuspensionHolder? suspension;
    Vector3 frontRest, rearRest;
    /// <summary>
    /// The smoothers run from -1 to 1 and burnout from 0 to 1. Lean, wheelie, pitch and the spins
    /// are in degrees, inAirRotationSpeed is in degrees per second, and shifting is the seconds
    /// left without power.
    /// </summary>
    float steerSmoother, leanSmoother, lean, wheelie, pitch, inAirRotationSpeed, burnout, shifting, frontSpin, rearSpin;
    /// <summary>
    /// Starts with wasGrounded set, so that a vehicle that appears on the ground doesn't count as
    /// landing.
    /// </summary>
    bool isDoingWheelie, isSliding, wasGrounded = true;
    CarAbility ability = new(1);

    /// <summary>Angles in degrees that other clients show: x for the wheelie, z for leaning.</summary>
    public Vector3 LeanAngle => new(wheelie, 0, lean);

    /// <summary>Top speed in metres per second.</summary>
    float HighestSpeed => config.maxSpeed * ability.Speed;

    /// <summary>
    /// Converts to kilometres per hour, while this class calculates in metres per second.
    /// </summary>
    protected override float TopSpeed => HighestSpeed * 3.6f;

    protected bool IsGrounded => front.IsGrounded || rear.IsGrounded;

    /// <summary>
    /// Steering from -1 to 1. The turn, the lean and the handlebar all read it, so an override
    /// changes them together.
    /// </summary>
    protected virtual float Steering => Inputs.steerInput;

    /// <summary>
    /// Needs both wheels on the ground, so throttle and brake together do not count as a burnout in
    /// the air or in a wheelie.
    /// </summary>
    protected bool IsDoingBurnout => Inputs.throttleInput > 0 && Inputs.brakeInput > 0 && front.IsGrounded && rear.IsGrounded;

    /// <summary>True while the brake blocks both wheels, and the front wheel in a burnout.</summary>
    bool IsBraking => Inputs.brakeInput > 0.5f && (ForwardSpeed > 0.2f || IsDoingBurnout);

    protected bool IsHandbraking => Inputs.handbrakeInput > 0.5f;

    /// <summary>True if the vehicle can tip backwards in the air.</summary>
    protected virtual bool TipsInTheAir => true;

    /// <summary>
    /// Uses the whole velocity, including sideways and falling speed, and stops at 1, where the
    /// curves end.
    /// </summary>
    float Share => Math.Clamp(Body.Velocity.Length() / HighestSpeed, 0, 1);

    /// <summary>
    /// The factors are read whenever a limit is calculated, so new parts take effect at once.
    /// </summary>
    public void Fit(CarAbility parts) => ability = parts;

    public override bool IsALLWheelGrounded() => IsGrounded;
    public override bool IsAllWheelUnGrounded() => !IsGrounded;
    public override bool IsAleastOneWheelGrounded() => IsGrounded;
    public override Vector2 GetVehicleSize() => new(1, MathF.Abs(front.Place.Z - rear.Place.Z));
    public override Vector3 GetAverageWheelGroundedUpDirection() => front.Normal;
    public override Transform GetVehicleRotator() => config.Rotator!;
    public override void TurnOnWheelSupport() => SetSupports(true);
    public override void TurnOffWheelSupport() => SetSupports(false);

    /// <summary>Lets the destroyed vehicle fall onto its side.</summary>
    public override void OnVehicleDestroyed()
    {
        base.OnVehicleDestroyed();
        // Move does nothing for a dead vehicle, so its springs no longer hold it up and the
        // supports must. The body may then roll, and gets 2 radians per second about its long axis
        // to start the fall.
        SetSupports(true);
        Body.KeepsUpright = false;
        Body.AngularVelocity = Body.Forward * 2;
    }

    protected override void OnInit()
    {
        config = Vehicle.Get<MotorcycleConfigHolder>()!;
        // The ray starts are stored in the vehicle's own space, so their Z difference is the
        // wheelbase used for steering, slope and size.
        front = new WheelRay(Vehicle.Transform.ToLocal(config.FrontWheelParent!.Position), config.FrontWheelRadius);
        rear = new WheelRay(Vehicle.Transform.ToLocal(config.RearWheelParent!.Position), config.RearWheelRadius);
        (frontRest, rearRest) = (config.FrontWheel!.LocalPosition, config.RearWheel!.LocalPosition);
        dust = new TyreDust(config.RearWheelParent!);
        suspension = Vehicle.Get<SuspensionHolder>();
        Body.KeepsUpright = true;
        // The vehicle starts parked on its supports; OnEngineChanged takes them away when the
        // engine starts.
        SetSupports(true);
    }

    /// <summary>Frees the wheels for a ride. Without a rider, the sounds of brakes and tyres end.</summary>
    protected override void OnEngineChanged()
    {
        if (engineRunning)
        {
            SetSupports(false);
            return;
        }
        AudioManager.StopBreakSound(Vehicle.vehicleConfigId, Vehicle.Object);
        AudioManager.StopTireNoiseSound(Vehicle.vehicleConfigId, Vehicle.Object);
        // Move may return before Slide once the vehicle is parked, so the sound has to be ended
        // here.
        SoundSliding(false);
    }

    protected override void Show(float deltaTime)
    {
        if (IsProxy)
            FollowRecord(deltaTime);
        else
            Align(deltaTime);
        TurnWheels(deltaTime);
        if (engineRunning)
            AudioManager.UpdateVehicleAudio(Vehicle.vehicleConfigId, Vehicle.Object, Vehicle, Inputs.brakeInput);
    }

    protected override void Move(float length)
    {
        if (Vehicle.VehicleStatusComp.IsDead)
            return;
        front.Feel(Body);
        rear.Feel(Body);
        // With the engine off, the vehicle parks below 0.3 m/s, which is 1.08 km/h. The next
        // condition sees the enabled support and ends the same step, so springs and supports don't
        // both carry it.
        if (!engineRunning && Vehicle.speed < Parked * 3.6f)
            SetSupports(true);
        if (!engineRunning && Body.IsAsleep || config.rearWheelSupport is { IsEnabled: true })
            return;
        if (IsGrounded && !wasGrounded)
            OnLanded();
        wasGrounded = IsGrounded;
        // Spring and Turn also run in the air, because they apply gravity and stop the turning.
        // The steps after them need contact with the ground.
        Spring(length);
        Turn(length);
        if (!IsGrounded)
        {
            SoundSliding(false);
            return;
        }
        HoldLine(length);
        // Drive comes before ChooseGear, so a gear change cuts the power from the next step on.
        Drive(length);
        ChooseGear(length);
        Slide();
    }

    protected virtual void OnLanded() { }

    protected void SetSupports(bool value)
    {
        // Move calls this in every step while the vehicle stands, so a collider is only touched
        // when its state differs.
        foreach (var support in (ReadOnlySpan<Collider?>)[config.frontWheelSupport, config.rearWheelSupport])
            if (support.Alive() is { } foot && foot.IsEnabled != value)
                foot.IsEnabled = value;
    }

    protected void Accelerate(Vector3 acceleration) => Body.AddForce(acceleration * Body.Mass);

    /// <summary>Applies the springs of both wheels together, because the body never tilts.</summary>
    void Spring(float length)
    {
        var compression = (front.Compression + rear.Compression) / 2;
        // Replaces the world's gravity by the configured one: with 9.81 in the world and 12 here,
        // another 2.19 is added downwards. It stands before the return so that it also works in
        // the air.
        Accelerate(new Vector3(0, -config.gravity - PhysicsWorld.Gravity.Y, 0));
        if (compression <= 0)
            return;
        if (compression > config.MaxCompression && Body.Velocity.Y < 0)
            Body.Velocity = Body.Velocity with { Y = Body.Velocity.Y * 0.2f };
        // The cap lets damping take at most 80% of the vertical speed in one step. Without it, a
        // strong damper or a long step would reverse the movement and make the vehicle bounce.
        var damping = Math.Min(config.DamperForce, 0.8f / length) * Body.Velocity.Y;
        // The limit at zero keeps the spring from pulling the vehicle down when it rises quickly.
        Accelerate(new Vector3(0, Math.Max(config.SpringForce * compression * (1 - config.groundStickFactor) - damping, 0), 0));
    }

    /// <summary>Turns the body. The smaller the circle, the faster the turn, up to the limit of the tyres' grip.</summary>
    void Turn(float length)
    {
        steerSmoother = Approach(steerSmoother, Steering, config.turnLerpSpeed * length);
        var rate = 0f;
        if (IsGrounded)
        {
            var speed = ForwardSpeed;
            var lockAngle = steerSmoother * config.maxTurnAngle * config.SteeringCurve.Evaluate(Share) * Angles.ToRadians;
            var drifts = IsHandbraking;
            // Sideways acceleration is speed times turning rate, so 8 m/s² allows 0.4 radians per
            // second at 20 m/s. The minimum of 1 avoids a division by zero at a standstill.
            var most = Grip / Math.Max(MathF.Abs(speed), 1);
            // The rate is speed times the tangent of the steering angle, divided by the wheelbase:
            // 5 m/s, 20 degrees and 1.4 m give 1.3 radians per second. The signed speed reverses
            // the turn when rolling backwards. The factors come after the limit, so a drift may
            // turn faster than the grip allows.
            rate = Math.Clamp(speed * MathF.Tan(lockAngle) / Math.Max(front.Place.Z - rear.Place.Z, 0.1f), -most, most)
                * (drifts ? config.driftTurnFactor : isDoingWheelie ? 0.4f : 1);
            var spins = IsDoingBurnout && Steering != 0 && Body.Velocity.Length() < OnTheSpot;
            // Builds up gradually, but drops to 0 at once when the burnout or the steering ends.
            burnout = spins ? Approach(burnout, 1, config.burnoutSmoothness * length) : 0;
            rate += burnout * MathF.Sign(Steering) * config.burnoutRotationSpeed * Angles.ToRadians;
        }
        // Overwrites the whole angular velocity, so spin from collisions is dropped and the
        // vehicle keeps its heading in the air.
        Body.AngularVelocity = new Vector3(0, rate, 0);
    }

    /// <summary>Stops sideways sliding, except for drifts with the handbrake.</summary>
    void HoldLine(float length)
    {
        var right = Vector3.Transform(Vector3.UnitX, Body.Rotation);
        var side = Vector3.Dot(Body.Velocity, right);
        var ground = VehicleManager.VehicleGroundMaterials.frictions[rear.Ground];
        var grip = config.frictionCoefficient * config.FrictionCurve.Evaluate(MathF.Abs(side) / HighestSpeed) * ground.sidewaysStiffness
            * float.Lerp(1, ground.wetStiffness, Graphics.Daylight.Wetness)
            * (IsHandbraking ? config.driftFrictionFactor : 1);
        // Cancelling the whole sideways speed in one step would take -side / length. The power
        // scales the share to the step: a grip of 0.5 removes 29% in 0.02 seconds, so two such
        // steps leave half, like one of 0.04. The limit of 0.95 keeps the base above zero.
        Accelerate(right * (-side / length * (1 - MathF.Pow(1 - Math.Clamp(grip, 0, 0.95f), length / SetForStep))));
    }

    void Drive(float length)
    {
        var speed = ForwardSpeed;
        // Deceleration that ends in a standstill after exactly this step. As a cap, it keeps
        // brakes and rolling resistance from pushing the vehicle backwards.
        var stop = MathF.Abs(speed) / length;
        var against = speed >= 0 ? -1 : 1;
        // The first matching case wins, so the handbrake overrides both pedals. Throttle while
        // rolling backwards brakes first, and the added acceleration carries it through zero. The
        // brake alone slows down to 0.2 m/s and then reverses: at -2.95 m/s with a limit of 3 and
        // a step of 0.02 seconds, only 2.5 m/s² remain of the 5.
        var push = Inputs switch
        {
            { handbrakeInput: > 0.5f } => against * Math.Min(config.handBrakeDeceleration * ability.Brake, stop),
            { throttleInput: > 0, brakeInput: > 0 } => against * Math.Min(config.deceleration * ability.Brake, stop),
            { throttleInput: > 0 } => speed < 0 ? Math.Min(config.deceleration * ability.Brake, stop + config.acceleration)
                : shifting > 0 ? 0
                : Math.Min(config.acceleration * ability.Torque * config.AccelerationCurve.Evaluate(Share) * Inputs.throttleInput,
                    (HighestSpeed - speed) / length),
            { brakeInput: > 0 } => speed > 0.2f ? -Math.Min(config.deceleration * ability.Brake * Inputs.brakeInput, stop)
                : -Math.Min(config.reverseAcceleration, Math.Max(speed + config.reverseMaxSpeed, 0) / length),
            _ => against * Math.Min(config.rollingResistance, stop),
        };
        direction = speed < -0.1f ? -1 : 1;
        var normal = front.IsGrounded && rear.IsGrounded ? Vector3.Normalize(front.Normal + rear.Normal) : Vector3.UnitY;
        // Projects the direction onto the ground, so that the push follows a slope. The result
        // isn't normalised: facing straight up 30 degrees, 87% of the push remains.
        var ahead = Body.Forward - normal * Vector3.Dot(Body.Forward, normal);
        Accelerate(ahead * push);
    }

    void ChooseGear(float length)
    {
        shifting = Math.Max(shifting - length, 0);
        var speed = MathF.Abs(ForwardSpeed) * 3.6f;
        var gears = config.gearSpeeds;
        var gear = 0;
        // A lower gear returns only below 90% of its top speed, so the gears don't flicker at the
        // limit. With 40 km/h for the first, the second engages above 40 and is left at 36.
        while (gear < gears.Length - 1 && speed > gears[gear] * (gear < currentGear ? 0.9f : 1))
            gear++;
        if (gear > currentGear && Inputs.throttleInput > 0)
            shifting = ShiftTime;
        if (gear != currentGear && engineRunning)
            AudioManager.PlayGearUpSound(Vehicle.vehicleConfigId, Vehicle.Object);
        currentGear = gear;
        // The engine speed rises from 60% of the previous gear's limit to the limit of this one.
        // In second gear that is 24 to 80 km/h, so 52 km/h gives the middle, 4100 rpm.
        var low = gear == 0 ? 0 : gears[gear - 1] * 0.6f;
        var turns = IsDoingBurnout ? 0.8f : Math.Clamp((speed - low) / Math.Max(gears[gear] - low, 1), 0, 1);
        var goal = engineRunning ? IdleRpm + (HighestRpm - IdleRpm) * Math.Max(turns, Inputs.throttleInput * 0.15f) : 0;
        engineRPM += (goal - engineRPM) * (1 - MathF.Exp(-8 * length));
    }

    void Slide()
    {
        var (frontSlides, rearSlides) = LeaveMarks();
        if (rearSlides)
            dust.Throw(rear.Ground, rear.Point);
        SoundSliding(frontSlides || rearSlides);
    }

    /// <summary>Leaves skid marks on the ground, and tells which wheels slide.</summary>
    protected virtual (bool Front, bool Rear) LeaveMarks()
    {
        // Sideways speed becomes slip at 4 m/s for a slip of 1. Blocked wheels add their own slip
        // only while moving, but a burnout also does so on the spot.
        var side = MathF.Abs(Vector3.Dot(Body.Velocity, Vector3.Transform(Vector3.UnitX, Body.Rotation))) / 4;
        var moves = Body.Velocity.Length() > SlowestSkid;
        var ahead = Body.Velocity * Time.StepLength;
        return (front.Slide(IsBraking && moves ? Skidding + side : side, TireWidth, ahead),
            rear.Slide((IsBraking || IsHandbraking) && moves || IsDoingBurnout ? Skidding + side : side, TireWidth, ahead));
    }

    void SoundSliding(bool slides)
    {
        if (slides)
            AudioManager.PlayTireFrictionSound(Vehicle.vehicleConfigId, Vehicle.Object, Vehicle.speed);
        else if (isSliding)
            AudioManager.StopTireFrictionSound(Vehicle.vehicleConfigId, Vehicle.Object);
        // Remembers the state so that the sound is stopped once, when sliding ends.
        isSliding = slides;
    }

    /// <summary>Shows the slope of the ground, the lean in curves, and wheelies.</summary>
    void Align(float deltaTime)
    {
        // Negative angles raise the front: 0.2 m more height over a wheelbase of 1.4 m gives about
        // -8 degrees. With one wheel on the ground the slope is unknown and the pitch stays; in
        // the air it returns to level.
        var slope = front.IsGrounded && rear.IsGrounded
            ? -MathF.Atan2(front.Point.Y - rear.Point.Y, front.Place.Z - rear.Place.Z) * Angles.ToDegrees : IsGrounded ? pitch : 0;
        pitch += (slope - pitch)
            * (1 - MathF.Exp(-(IsGrounded ? config.alignRotatorSpeed_Ground : config.alignRotatorSpeed_Air) * deltaTime));
        var steers = engineRunning && IsGrounded ? Steering : 0;
        leanSmoother = Approach(leanSmoother, steers, 10 * deltaTime);
        var goal = -leanSmoother * config.LeanCurve.Evaluate(Share) * config.maxLeanAngle;
        lean += (goal - lean) * (1 - MathF.Exp(-(MathF.Abs(steers) < 0.005f ? config.leanSelfCenterAnimationSpeed
            : config.leaningAnimationSpeed) * deltaTime));
        RaiseFrontWheel(deltaTime);
        Pose(Angles.ToRotation(new Vector3(pitch, 0, 0)), new Vector3(wheelie, 0, lean));
    }

    void RaiseFrontWheel(float deltaTime)
    {
        if (Inputs.wheelieInput && !IsGrounded && TipsInTheAir)
        {
            isDoingWheelie = false;
            // Tipping isn't limited, so the vehicle can turn over completely while the key is
            // held.
            inAirRotationSpeed += (config.maxInAirRotationSpeed - inAirRotationSpeed)
                * Math.Clamp(deltaTime * config.inAirRotationAcceleration, 0, 1);
            wheelie -= inAirRotationSpeed * deltaTime;
            return;
        }
        inAirRotationSpeed = config.initInAirRotationSpeed;
        // A wheelie starts only with the rear wheel on the ground, but continues over a short hop.
        isDoingWheelie = Inputs.wheelieInput && (isDoingWheelie || rear.IsGrounded) && Vehicle.speed > config.BicycleWheeliethreshold;
        // Brings the angle back to between -180 and 180 after a somersault, so -350 becomes 10 and
        // the vehicle levels out the short way.
        wheelie = MathF.IEEERemainder(wheelie, 360);
        wheelie += ((isDoingWheelie ? -config.maxWheelieAngle : 0) - wheelie) * Math.Clamp(deltaTime * config.wheelieAnimationSpeed, 0, 1);
    }

    /// <summary>Shows the angles that the driver's client has reported.</summary>
    void FollowRecord(float deltaTime)
    {
        if (Vehicle.Data?.VehicleStatus is not { } status)
            return;
        var share = 1 - MathF.Exp(-10 * deltaTime);
        lean += (Angles.Difference(0, status.LeanAngle.Z) - lean) * share;
        // Steps from the current angle, so that it can follow a somersault past a full turn.
        wheelie += Angles.Difference(wheelie, status.LeanAngle.X) * share;
        pitch += (Angles.Difference(0, status.Rotator.X) - pitch) * share;
        Pose(Angles.ToRotation(new Vector3(pitch, 0, 0)), new Vector3(wheelie, 0, lean));
    }

    void Pose(Quaternion attitude, Vector3 leans)
    {
        config.Rotator!.LocalRotation = attitude;
        config.WheelieTransform!.LocalRotation = Angles.ToRotation(new Vector3(leans.X, 0, 0));
        config.LeanTransform!.LocalRotation = Angles.ToRotation(new Vector3(0, 0, leans.Z));
    }

    void TurnWheels(float deltaTime)
    {
        // A proxy rolls by the recorded speed; without a record that is 0 and the wheels stand
        // still.
        var speed = IsProxy ? Vector3.Dot(Vehicle.Data?.VehicleStatus?.Speed ?? default, Vehicle.Transform.Forward) : ForwardSpeed;
        // In a drift above 10 km/h the handlebar is shown turned against the curve. Only the model
        // changes, not the path.
        var isCounterSteered = IsHandbraking && Vehicle.speed > 10;
        var angle = config.maxTurnAngle * config.SteeringCurve.Evaluate(Share) * Steering * (isCounterSteered ? -1 : 1);
        config.BikeSteering!.LocalRotation = Quaternion.Slerp(config.BikeSteering.LocalRotation,
            Angles.ToRotation(new Vector3(0, angle, 0)),
            1 - MathF.Exp(-config.steeringAnimationSpeed * deltaTime));
        // A blocked wheel keeps its angle. In a burnout the rear wheel spins as if at top speed.
        if (!IsBraking)
            frontSpin = Roll(frontSpin, speed, config.FrontWheelRadius);
        if (IsDoingBurnout)
            rearSpin = Roll(rearSpin, HighestSpeed, config.RearWheelRadius);
        else if (!IsBraking && !IsHandbraking)
            rearSpin = Roll(rearSpin, speed, config.RearWheelRadius);
        // Measured from the compression at rest, about 0.12 with the default settings, so that a
        // standing vehicle shows its wheels where the template puts them.
        var sinks = IsProxy ? 0 : (front.Compression + rear.Compression) / 2 - AtRest;
        config.FrontWheel!.SetLocalPose(frontRest + Sink(config.FrontWheelRadius), Angles.ToRotation(new Vector3(frontSpin, 0, 0)));
        config.RearWheel!.SetLocalPose(rearRest + Sink(config.RearWheelRadius), Angles.ToRotation(new Vector3(rearSpin, 0, 0)));
        suspension?.Follow(config.FrontWheel, frontRest, config.RearWheel, rearRest, Sink(config.FrontWheelRadius).Y);

        float Roll(float angle, float speed, float radius) => (angle + speed / radius * Angles.ToDegrees * deltaTime) % 360;

        Vector3 Sink(float radius) => new(0, Math.Clamp(sinks * 2 * radius, -0.06f, 0.12f), 0);
    }

    /// <summary>Compression of the wheels by the vehicle's own weight.</summary>
    float AtRest => config.gravity / (config.SpringForce * (1 - config.groundStickFactor));

    /// <summary>
    /// Moves by at most the given amount and ends exactly on the goal, without overshooting.
    /// </summary>
    static float Approach(float value, float goal, float most) => value + Math.Clamp(goal - value, -most, most);
}
