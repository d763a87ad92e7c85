namespace Veyra.World.Vehicles;

/// <summary>
/// Controls a bicycle. Works like a motorcycle, but has only full steering, turning pedals, and a jump that grows while its key is held. It
/// leaves no skid marks.
/// </summary>
public sealed class BicycleControl : MotorcycleControl
{
    /// <summary>Speed in kilometres per hour above which the wheel slides when the handbrake is pulled.</summary>
    const float SlowestSlide = 10;

    BicycleConfigHolder config = null!;
    float jumpCharge;

    protected override float Steering => MathF.Abs(Inputs.steerInput) < 0.01f ? 0 : MathF.Sign(Inputs.steerInput);

    protected override bool TipsInTheAir => false;

    protected override void OnInit()
    {
        config = Vehicle.Get<BicycleConfigHolder>()!;
        base.OnInit();
    }

    protected override void Show(float deltaTime)
    {
        base.Show(deltaTime);
        config.bikeCrank?.Turn(Inputs.throttleInput, Vehicle.speed / 3.6f, deltaTime);
    }

    protected override void Move(float length)
    {
        base.Move(length);
        if (!IsGrounded)
            jumpCharge = 0;
        else if (Inputs.jumpInput)
            jumpCharge = Math.Min(jumpCharge + config.jumpChargeSpeed * length, config.jumpForceMax);
        else if (jumpCharge > 0)
        {
            Body.AddImpulse(Vector3.UnitY * Math.Clamp(jumpCharge, config.jumpForceMin, config.jumpForceMax));
            jumpCharge = 0;
        }
    }

    /// <summary>Bicycles are too light for marks, and only slide with the handbrake.</summary>
    protected override (bool Front, bool Rear) LeaveMarks() => (false, IsHandbraking && Vehicle.speed > SlowestSlide);

    protected override void OnLanded() =>
        AudioManager.PlayTireBumpSound(Vehicle.vehicleConfigId, Vehicle.Object, 3);
}
