using CitySim.Core;

namespace CitySim.Gameplay;

/// Flies where its owner wants, for those who only look at the city. The simulation takes it for the player.
public sealed class BasicFlight : Behaviour
{
    public IMotionInput Input { get; set; } = new EmptyInput();

    /// Metres a second.
    public float Speed { get; set; } = 12;

    protected override void OnEnable() => Object.GetOrAdd<RuntimeEntityAuthoring>().IsLocalPlayer = true;

    protected override void Update() =>
        Transform.Position += Vector3.Transform(Input.MovementInput, Transform.Rotation) * (Speed * Time.Delta);
}
