using CitySim.Core;
using Engine.Input;

namespace CitySim.Gameplay;

/// <summary>
/// Lets the user fly freely over the city, which treats the camera as the player. W and S move along the nose, Space upwards, Shift is
/// faster; A and D turn, and the arrow keys tilt.
/// </summary>
public sealed class BasicFlight : Behaviour
{
    public IMotionInput Input { get; set; } = new EmptyInput();

    /// <summary>Speed in metres per second.</summary>
    public float MoveSpeed { get; set; } = 10;

    /// <summary>Speed in metres per second while Shift is held.</summary>
    public float BoostSpeed { get; set; } = 20;

    /// <summary>Turning rate in degrees per second, to the left and right.</summary>
    public float TurnSpeed { get; set; } = 10;

    /// <summary>Rate in degrees per second at which the nose tilts.</summary>
    public float LiftSpeed { get; set; } = 10;

    /// <summary>Rate in degrees per second of rolling sideways.</summary>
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
