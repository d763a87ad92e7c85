using Engine.Drawing;
using Engine.Input;

namespace CitySim.Gameplay;

/// <summary>Combines keyboard, mouse, gamepad and touch input. "Ahead" is the direction in which the camera looks.</summary>
public sealed class PlayerMotionInput : IMotionInput, ICarMotionInput
{
    /// <summary>Position of a gamepad trigger, from 0 to 1, from which it counts as pulled.</summary>
    const float Pulled = 0.3f;

    /// <summary>Deflection of a stick, from 0 to 1, that is ignored.</summary>
    const float DeadZone = 0.15f;

    /// <summary>Position of the stick on the touch screen: x to the right, y ahead.</summary>
    public Vector2 MoveVector { get; set; }

    public Vector3 MovementInput => Turned(Stick);

    public Vector3 FireInput => Devices.IsDown(MouseButton.Left) || Pad?[PadAxis.RightTrigger] > Pulled ? Turned(Vector2.UnitY) : default;

    public bool Brake => Devices.IsDown(Key.Space) || Pad?.IsDown(PadButton.South) == true;

    static Pad? Pad => Devices.Pads.Count > 0 ? Devices.Pads[0] : null;

    Vector2 Stick
    {
        get
        {
            var keys = Devices.IsTyping ? default : new Vector2(Axis(Key.D, Key.A), Axis(Key.W, Key.S));
            var stick = Pad is { } pad && pad.LeftStick.Length() > DeadZone ? pad.LeftStick : default;
            var way = keys + stick + MoveVector;
            return way.LengthSquared() > 1 ? Vector2.Normalize(way) : way;
        }
    }

    public Vector2 GetMovementInput(Vector3 forward) => Stick;

    static float Axis(Key more, Key less) => (Devices.IsDown(more) ? 1 : 0) - (Devices.IsDown(less) ? 1 : 0);

    static Vector3 Turned(Vector2 way)
    {
        var ahead = (Camera.Main?.Transform.Forward ?? Vector3.UnitZ) with { Y = 0 };
        ahead = ahead.LengthSquared() < 1e-6f ? Vector3.UnitZ : Vector3.Normalize(ahead);
        return ahead * way.Y + new Vector3(ahead.Z, 0, -ahead.X) * way.X;
    }
}
