namespace Engine.Input;

/// Steering wheel, pedals and gears, as they were when the frame began. Pedals rest at 1 and end at -1.
public sealed class RacingWheel
{
    internal readonly bool[] Buttons = new bool[32];
    internal readonly float[] Axes = new float[4];

    /// It has told something since it was plugged in.
    public bool IsThere { get; internal set; }

    /// The small cross: x right, y up.
    public Vector2 Hat { get; internal set; }

    /// By the numbers that drivers give them, from 1.
    public bool IsDown(int button) => button >= 1 && button <= Buttons.Length && Buttons[button - 1];

    /// X, y, z and the turn around z, in this order.
    public float this[int axis] => Axes[axis];

    internal void Clear()
    {
        Array.Clear(Buttons);
        Array.Clear(Axes);
        IsThere = false;
        Hat = default;
    }
}
