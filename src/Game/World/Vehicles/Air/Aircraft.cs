using System.Numerics;
using Engine.Physics;

namespace Veyra.World.Vehicles;

/// <summary>
/// Simulates the flight of an aeroplane. Torques are local: positive values lower the nose, turn it right, and raise the right wing.
/// </summary>
sealed class Aircraft(AircraftConfigHolder config, RigidBody body)
{
    const float Gravity = 9.81f;

    /// <summary>
    /// Length in seconds of a physics step for which the smoothing factors are set. They are converted for steps of other lengths.
    /// </summary>
    const float SetForStep = 0.04f;

    /// <summary>Maximum speed in metres per second when rolling backwards.</summary>
    const float FastestReverse = 4;

    /// <summary>Airspeed in metres per second below which no stall is reported.</summary>
    const float SlowestStall = 3;

    /// <summary>Factor of the stalling speed above which the wheels fold away.</summary>
    const float Folding = 1.8f;

    /// <summary>Factor of the stalling speed below which the wheels come out again.</summary>
    const float Unfolding = 1.5f;

    readonly Random random = new(7);
    Vector3 speed, turning;
    float alpha, beta, altitudeFactor;

    /// <summary>Pitch, yaw and roll input, each from -1 to 1.</summary>
    public Vector3 InputTorque { get; set; }

    /// <summary>Throttle input from 0 to 1.</summary>
    public float InputForce { get; set; }

    public bool IsBraking { get; set; }

    public bool IsGrounded { get; private set; } = true;

    /// <summary>True shortly before and during a stall.</summary>
    public bool IsStall { get; private set; }

    /// <summary>True if the propeller is broken, so that there is no thrust.</summary>
    public bool IsDamaged { get; set; }

    /// <summary>True while the wheels are folded out. Always true if they can't fold away.</summary>
    public bool IsGearDown { get; private set; } = true;

    /// <summary>Current flap position, an entry of the settings. Zero without flaps.</summary>
    public Vector4 Flap { get; private set; }

    public float Throttle { get; private set; }

    /// <summary>Fuel from 0 to 1.</summary>
    public float Fuel { get; private set; } = 1;

    bool StallsNow => MathF.Abs(alpha) > config.maxAOAStall;

    public void Refuel() => Fuel = 1;

    public void Step(float length)
    {
        Measure();
        SetFlapsAndGear();
        Throttle += ((IsBraking || Fuel <= 0 ? 0 : Math.Max(InputForce, IsGrounded ? 0 : config.inAirMinThrottle)) - Throttle)
            * (1 - MathF.Pow(1 - config.throttleResponseFactor, length / SetForStep));
        Burn(length);
        var drag = Drag();
        var (push, torque) = (Vector3.Zero, Steer());
        push.Y += Lift();
        var fin = Fin();
        (torque.Y, push.X) = (torque.Y + fin, push.X - 15 * config.yawFactor * fin);
        if (!IsDamaged)
            push.Z += Gravity * config.thrustFactor * Throttle;
        if (IsGrounded)
            (push, torque) = (push + Roll(), torque + HoldDown());
        else
            torque += Shake(length) + TurnWhereItLeans();
        var wind = IsGrounded || config.windDir == default ? default : Vector3.Normalize(config.windDir) * (Gravity * config.windVel);
        body.AddForce((Vector3.Transform(push, body.Rotation) + wind - body.Velocity * drag) * body.Mass);
        body.AngularVelocity += Vector3.Transform(torque, body.Rotation) * length;
        if (body.Velocity.Length() > config.maxSpeed)
            body.Velocity = Vector3.Normalize(body.Velocity) * config.maxSpeed;
    }

    void Measure()
    {
        var back = Quaternion.Conjugate(body.Rotation);
        (speed, turning) = (Vector3.Transform(body.Velocity, back), Vector3.Transform(body.AngularVelocity, back));
        alpha = Angle(speed.Z, -speed.Y);
        beta = Angle(speed.Z, speed.X);
        altitudeFactor = Math.Clamp(1 - body.Position.Y / config.maxAltitude, 0, 1);
        IsGrounded = PhysicsWorld.Ray(body.Position + body.Up * config.groundHeight, -body.Up, out _, 2 * config.groundHeight,
            VehicleManager.GroundLayers, TriggerRule.Ignore, body);
        IsStall = !IsDamaged && !IsGrounded && speed.Length() > SlowestStall && MathF.Abs(alpha) >= config.maxAOAStall - config.stallAlert;

        static float Angle(float ahead, float aside) =>
            ahead * ahead + aside * aside < 1e-6f ? 0 : MathF.Atan2(aside, ahead) * Angles.ToDegrees;
    }

    void SetFlapsAndGear()
    {
        for (var i = config.flaps.Length - 1; i >= 0; i--)
            if (i == 0 || speed.Z <= config.flaps[i].Z)
            {
                Flap = config.flaps[i];
                break;
            }
        IsGearDown = config.gears.Length == 0 || IsGrounded || speed.Z < config.stallSpeed * (IsGearDown ? Folding : Unfolding);
    }

    void Burn(float length)
    {
        if (Throttle > 0)
            Fuel = Math.Max(Fuel - length / 60 * float.Lerp(1 / config.fuelIddleTime, 1 / config.fuelMaxPowerTime, Throttle * Throttle), 0);
    }

    /// <summary>Returns the share of the speed that is lost per second.</summary>
    float Drag()
    {
        var factors = config.dragFactorAOA * (MathF.Abs(Sin(alpha + config.wingAlpha)) + 0.25f * MathF.Abs(Sin(beta))) + 1
            + config.altitudeDragFactor * altitudeFactor + (IsBraking ? config.brakeDrag : 0)
            + Flap.Y + (IsGearDown ? config.gearDrag : 0);
        var strength = factors * config.thrustFactor * Gravity / config.maxSpeed;
        return Math.Clamp(strength * speed.Z * speed.Z / (config.maxSpeed * config.maxSpeed)
            + (IsDamaged ? config.damageDrag : 0), config.minDrag, config.maxDrag);
    }

    /// <summary>Returns the torque of the controls. During a stall, the pitch input only works if it reduces the angle of attack.</summary>
    Vector3 Steer()
    {
        var fast = speed.Z * speed.Z;
        var authority = altitudeFactor * Math.Clamp(fast / (config.stallSpeed * config.stallSpeed), 0, 1);
        var weight = !StallsNow || MathF.Sign(InputTorque.X) == MathF.Sign(alpha) ? 0.5f : 0;
        var torque = new Vector3(
            authority * InputTorque.X * config.pitchFactor * weight + config.pitchAOAFactor * fast * Sin(alpha) * MathF.Abs(Sin(alpha)),
            authority * InputTorque.Y * config.yawFactor, authority * InputTorque.Z * config.rollFactor);
        if (StallsNow)
            torque.X += config.stallFactor * (Sin(alpha) * MathF.Abs(Sin(alpha)) * fast - config.stallDamp * turning.X);
        if (IsGrounded && fast > 0.25f)
            torque.Y += (1 - Math.Clamp(fast / (config.stallSpeed * config.stallSpeed), 0, 1)) * MathF.Sign(speed.Z) * InputTorque.Y
                * config.gearTorque;
        return torque;
    }

    float Lift() => Math.Clamp(Gravity * speed.Z * speed.Z * altitudeFactor * (StallsNow ? config.stallLiftFactor : 1)
        * Sin(Math.Clamp((alpha + config.wingAlpha) * 90 / config.maxAOA, -180, 180)) * (config.wingLiftFactor + Flap.X) * 0.01f,
        config.minG * Gravity, config.maxG * Gravity);

    float Fin()
    {
        if (MathF.Abs(speed.X) < config.finMinVel)
            return 0;
        var sin = Sin(beta);
        return Math.Clamp((speed.X * speed.X - config.finMinVel * config.finMinVel) * config.finFactor * sin * MathF.Abs(sin)
            - turning.Y * config.finDamp, -config.yawFactor, config.yawFactor);
    }

    /// <summary>Returns the forces of the wheels. Braking stops the aircraft, then rolls it backwards.</summary>
    Vector3 Roll()
    {
        var brake = !IsBraking ? 0 : speed.Z > 0 ? -(config.gearBrakeFriction + config.reversingThrustFactor) * Gravity
            : speed.Z > -FastestReverse ? -config.reversingThrustFactor * Gravity * 0.3f : 0;
        return new Vector3(-config.gearSideFriction * speed.X, 0, -config.gearFriction * speed.Z + brake);
    }

    Vector3 HoldDown() => new(body.Velocity.Length() * 3.6f < 30 ? -config.reversingDownTorqueFactor : 0,
        IsBraking ? -config.reversingTurningFactor * InputTorque.Y : 0, 0);

    /// <summary>Returns the torque that turns the nose in a bank, so that the pilot doesn't need the rudder.</summary>
    Vector3 TurnWhereItLeans()
    {
        const float steepest = 1.6f, slowest = 15;
        var side = Vector3.Transform(Vector3.UnitX, body.Rotation);
        var rate = Gravity * Math.Clamp(-side.Y / Math.Max(body.Up.Y, 0.2f), -steepest, steepest) / Math.Max(speed.Z, slowest);
        return Vector3.Transform(new Vector3(0, rate * config.angularDrag, 0), Quaternion.Conjugate(body.Rotation));
    }

    Vector3 Shake(float length)
    {
        var strength = (IsDamaged ? 0.05f : 0.01f) * (1 + body.Velocity.Length() * config.turbVelFactor) * config.turbIntensity
            * MathF.Sqrt(SetForStep / length);
        return new Vector3(Draw(), Draw() / 2, Draw()) * strength;

        float Draw() => random.NextSingle() * 2 - 1;
    }

    static float Sin(float degrees) => MathF.Sin(degrees * Angles.ToRadians);
}
