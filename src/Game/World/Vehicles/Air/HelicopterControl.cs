namespace Veyra.World.Vehicles;

/// <summary>Controls a helicopter. Without input it hovers.</summary>
public sealed class HelicopterControl : VehicleControlBase, IAircraft
{
    /// <summary>Input below which a pedal counts as released.</summary>
    const float Free = 0.2f;

    const float FullRpm = 5000;

    /// <summary>Speed of the main rotor in degrees per second.</summary>
    const float Fastest = 1300;

    /// <summary>Speed of the tail rotor in degrees per second.</summary>
    const float TailFastest = 2300;

    HelicopterConfigHolder config = null!;
    RotaryController rotor = null!;
    float spin;

    protected override float TopSpeed => config.maxSpeed * 3.6f;

    public override bool IsAleastOneWheelGrounded() => rotor.IsGrounded;

    AircraftReadings IAircraft.Readings => new(rotor.Revs, IsBraking: false);

    bool IAircraft.Hit(float speed) => speed >= config.explodeVel;

    protected override void OnInit()
    {
        config = Vehicle.Get<HelicopterConfigHolder>()!;
        rotor = new RotaryController(config, Body);
    }

    protected override void OnEngineChanged()
    {
        if (engineRunning)
            rotor.StartEngine();
        else
            rotor.ShutDown();
    }

    protected override void Show(float deltaTime)
    {
        var (up, down) = (Inputs.throttleInput, Inputs.brakeInput);
        var hovers = up < Free && down < Free;
        rotor.SetInputs(hovers ? 0.5f : up, down, hovers ? 0.5f : 0.5f + (up - down) / 2,
            Inputs.pitchInput, Inputs.rollInput, Inputs.steerInput);
        rotor.Spin(deltaTime);
        engineRPM = rotor.Revs * FullRpm * (0.85f + 0.15f * up);
        spin = (spin + rotor.Revs * deltaTime) % 360;
        config.MainRotor?.LocalRotation = Angles.ToRotation(new Vector3(0, spin * Fastest % 360, 0));
        config.TailRotor?.LocalRotation = Angles.ToRotation(new Vector3(spin * TailFastest % 360, 0, 0));
        if (engineRunning)
            AudioManager.UpdateHelicopterAudio(Vehicle.vehicleConfigId, Vehicle.Object, Vehicle, engineRPM);
    }

    /// <summary>Flies the helicopter. A wreck falls, since its rotor no longer carries it.</summary>
    protected override void Move(float length)
    {
        if (Body.IsKinematic || rotor.Revs <= 0 || Vehicle.VehicleStatusComp.IsDead)
            return;
        rotor.Step(length);
        ThinAir.Weaken(Body, length);
        WorldEnd.Avoid(Body, length);
    }
}
