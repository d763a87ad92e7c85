using Engine.Physics;

namespace Veyra.World.Vehicles;

/// <summary>Controls an aeroplane: passes the pilot's input to the flight simulation, and animates the moving parts.</summary>
public sealed class AircraftControl : VehicleControlBase, IAircraft
{
    /// <summary>Engine speed at idle, in revolutions per minute.</summary>
    const float IdleRpm = 900;

    /// <summary>Engine speed at full power, in revolutions per minute.</summary>
    const float FullRpm = 5600;

    /// <summary>Maximum visible speed of the propeller in degrees per second.</summary>
    const float Fastest = 1900;

    /// <summary>Maximum angle in degrees of rudder, elevator and ailerons.</summary>
    const float Deflection = 24;

    /// <summary>Speed in kilometres per hour below which the aircraft counts as grounded, for example on a roof or in a tree.</summary>
    const float Lies = 2;

    /// <summary>Seconds between two warnings to the pilot.</summary>
    const float BetweenWarnings = 2.5f;

    AircraftConfigHolder config = null!;
    Aircraft flight = null!;
    Vector3 surfaces;
    float spin, spinSpeed;
    double warnsAgainAt;

    protected override float TopSpeed => config.maxSpeed * 3.6f;

    public override bool IsALLWheelGrounded() => flight.IsGrounded;
    public override bool IsAllWheelUnGrounded() => !flight.IsGrounded;

    /// <summary>Also returns true if the aircraft has come to rest above the ground, on a roof or in a tree.</summary>
    public override bool IsAleastOneWheelGrounded() => flight.IsGrounded || Vehicle.speed < Lies;

    AircraftReadings IAircraft.Readings => new(flight.Throttle, flight.IsBraking, flight.Fuel,
        config.flaps.Length > 0 ? flight.Flap.W : null, config.gears.Length > 0 ? flight.IsGearDown : null);

    bool IAircraft.Hit(float speed)
    {
        if (speed < config.damageVel)
            return false;
        if (!flight.IsDamaged && speed < config.explodeVel)
            HudMsg.Show("螺旋桨损坏", 5);
        flight.IsDamaged = true;
        return speed >= config.explodeVel;
    }

    protected override void OnInit()
    {
        config = Vehicle.Get<AircraftConfigHolder>()!;
        flight = new Aircraft(config, Body);
        Body.MaxAngularSpeed = 10;
        // Physics doesn't settle a parked aircraft on its wheels, so it is rotated here.
        if (Vehicle.Driver == null && Vehicle.Transform.Forward.Y < 0.01f)
            Vehicle.Transform.Rotation *= Angles.ToRotation(new Vector3(-config.restAngle, 0, 0));
    }

    /// <summary>Repairs and refuels the aircraft when a pilot gets in.</summary>
    protected override void OnEngineChanged()
    {
        Body.AngularDrag = engineRunning ? config.angularDrag : 1;
        if (!engineRunning)
            return;
        flight.IsDamaged = false;
        flight.Refuel();
    }

    protected override void Show(float deltaTime)
    {
        flight.InputTorque = new Vector3(Inputs.pitchInput, Inputs.steerInput, -Inputs.rollInput);
        flight.InputForce = Inputs.throttleInput;
        flight.IsBraking = Inputs.brakeInput > 0;
        surfaces += (new Vector3(Inputs.pitchInput, Inputs.steerInput, Inputs.rollInput) * Deflection - surfaces)
            * (1 - MathF.Exp(-8 * deltaTime));
        config.Elevator?.LocalRotation = Angles.ToRotation(new Vector3(surfaces.X, 0, 0));
        config.Rudder?.LocalRotation = Angles.ToRotation(new Vector3(0, -surfaces.Y, 0));
        config.LeftAileron?.LocalRotation = Angles.ToRotation(new Vector3(surfaces.Z, 0, 0));
        config.RightAileron?.LocalRotation = Angles.ToRotation(new Vector3(-surfaces.Z, 0, 0));
        config.LeftFlap?.LocalRotation = Angles.ToRotation(new Vector3(flight.Flap.W, 0, 0));
        config.RightFlap?.LocalRotation = Angles.ToRotation(new Vector3(flight.Flap.W, 0, 0));
        foreach (var wheel in config.gears)
            wheel.Object.IsActive = flight.IsGearDown;
        var power = !engineRunning || flight.IsDamaged ? 0 : IsProxy ? Math.Max(Inputs.throttleInput, 0.4f) : flight.Throttle;
        var share = 1 - MathF.Exp(-1.5f * deltaTime);
        engineRPM += ((engineRunning ? float.Lerp(IdleRpm, FullRpm, power) : 0) - engineRPM) * share;
        var wanted = engineRunning && !flight.IsDamaged ? Fastest * (0.5f + 0.5f * power) : 0;
        spinSpeed += (wanted - spinSpeed) * share;
        spin = (spin + spinSpeed * deltaTime) % 360;
        config.Propeller?.LocalRotation = Angles.ToRotation(new Vector3(0, 0, spin));
        if (engineRunning)
            AudioManager.UpdateAircraftAudio(Vehicle.vehicleConfigId, Vehicle.Object, Vehicle, Inputs.brakeInput);
        Warn();
    }

    protected override void Move(float length)
    {
        if (!engineRunning || Body.IsKinematic)
            return;
        flight.Step(length);
        direction = ForwardSpeed < -0.1f ? -1 : 1;
        ThinAir.Weaken(Body, length);
        WorldEnd.Avoid(Body, length);
    }

    void Warn()
    {
        if (Vehicle.Driver is not { EntityType: EntityType.Player } || Time.Now < warnsAgainAt)
            return;
        var words = flight.IsStall ? "失速" : flight.Fuel <= 0 ? "燃油耗尽" : null;
        if (words == null)
            return;
        warnsAgainAt = Time.Now + BetweenWarnings;
        HudMsg.Show(words, 1.5f);
        AircraftSnd.Play("Aircraft_Warning", Vehicle);
    }
}
