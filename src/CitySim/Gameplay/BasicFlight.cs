using CitySim.Core;
using Engine.Input;

namespace CitySim.Gameplay;

/// Flies where its owner wants, for those who only look at the city. The simulation takes it for the player. W and S lead along its nose,
/// Space up, Shift hurries; A and D turn it, the arrows tilt it.
public sealed class BasicFlight : Behaviour
{
    public IMotionInput Input { get; set; } = new EmptyInput();

    /// Metres a second, also in a hurry.
    public float MoveSpeed { get; set; } = 10;

    public float BoostSpeed { get; set; } = 20;

    /// Degrees a second: to the sides, of its nose, and over its wings.
    public float TurnSpeed { get; set; } = 10;

    public float LiftSpeed { get; set; } = 10;

    public float BankSpeed { get; set; } = 10;

    protected override void OnEnable() => Object.GetOrAdd<RuntimeEntityAuthoring>().IsLocalPlayer = true;

    protected override void Update()
    {
        var way = (Devices.IsDown(Key.LeftShift) ? BoostSpeed : MoveSpeed) * Time.Delta;
        Transform.Position += Transform.Forward * (Axis(Key.W, Key.S) * way);
        if (Devices.IsDown(Key.Space))
            Transform.Position += Transform.Up * way;
        Turn(Vector3.UnitY, Axis(Key.D, Key.A) * TurnSpeed, isOwn: false);
        Turn(Vector3.UnitX, Axis(Key.Up, Key.Down) * LiftSpeed, isOwn: true);
        Turn(Vector3.UnitZ, Axis(Key.Left, Key.Right) * BankSpeed, isOwn: true);
        Transform.Position += Vector3.Transform(Input.MovementInput, Transform.Rotation) * way;
    }

    static float Axis(Key more, Key less) => (Devices.IsDown(more) ? 1 : 0) - (Devices.IsDown(less) ? 1 : 0);

    void Turn(Vector3 axis, float speed, bool isOwn)
    {
        if (speed == 0)
            return;
        var turn = Quaternion.CreateFromAxisAngle(axis, speed * Time.Delta * Angles.ToRadians);
        Transform.Rotation = isOwn ? Transform.Rotation * turn : turn * Transform.Rotation;
    }
}
