namespace Engine.Input;

/// <summary>
/// State of a racing wheel with pedals and gears at the start of the frame. Pedals read 1 when released and -1 when fully pressed.
/// </summary>
public sealed class RacingWheel
{
    internal readonly bool[] Buttons = new bool[32];
    internal readonly float[] Axes = new float[4];

    /// <summary>True if the wheel has reported anything since it was connected.</summary>
    public bool IsThere { get; internal set; }

    /// <summary>Direction of the small directional pad; X to the right, Y up.</summary>
    public Vector2 Hat { get; internal set; }

    /// <summary>Returns true if the button is pressed. Buttons are numbered from 1, as in drivers.</summary>
    public bool IsDown(int button) => button >= 1 && button <= Buttons.Length && Buttons[button - 1];

    /// <summary>Value of an axis: X, Y, Z and the rotation about Z, in this order.</summary>
    public float this[int axis] => Axes[axis];

    internal void Clear()
    {
        Array.Clear(Buttons);
        Array.Clear(Axes);
        IsThere = false;
        Hat = default;
    }
}
