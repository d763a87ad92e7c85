namespace Veyra.World.Vehicles;

/// A helicopter: hands its pilot's wishes to the rotor. Without any it hovers.
public sealed class HelicopterControl : VehicleControlBase, IAircraft
{
    /// Below it a pedal counts as free.
    const float Free = 0.2f;

    const float FullRpm = 5000;

    /// Degrees a second of the main rotor and of the one at its tail.
    const float Fastest = 1300, TailFastest = 2300;

    HelicopterConfigHolder config = null!;
    RotaryController rotor = null!;
    float spin;

    protected override float TopSpeed => config.maxSpeed * 3.6f;

    public override bool IsAleastOneWheelGrounded() => rotor.IsGrounded;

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
        rotor.SetInputs(hovers ? 0.5f : up, down, hovers ? 0.5f : 0.5f + (up - down) / 2, Inputs.pitchInput, Inputs.rollInput, Inputs.steerInput);
        rotor.Spin(deltaTime);
        engineRPM = rotor.Revs * FullRpm * (0.85f + 0.15f * up);
        spin = (spin + rotor.Revs * deltaTime) % 360;
        config.MainRotor?.LocalRotation = Angles.ToRotation(new Vector3(0, spin * Fastest % 360, 0));
        config.TailRotor?.LocalRotation = Angles.ToRotation(new Vector3(spin * TailFastest % 360, 0, 0));
        if (engineRunning)
            AudioManager.UpdateHelicopterAudio(Vehicle.vehicleConfigId, Vehicle.Object, Vehicle, engineRPM);
    }

    protected override void Move(float length)
    {
        if (Body.IsKinematic || rotor.Revs <= 0)
            return;
        rotor.Step(length);
        ThinAir.Weaken(Body, length);
        WorldEnd.Avoid(Body, length);
    }
}
