namespace Engine.Input;

/// A gamepad as it was when the frame began.
public sealed class Pad(int id)
{
    internal readonly bool[] Buttons = new bool[Enum.GetValues<PadButton>().Length];
    internal readonly float[] Axes = new float[Enum.GetValues<PadAxis>().Length];

    public int Id => id;

    public bool IsDown(PadButton button) => Buttons[(int)button];

    public float this[PadAxis axis] => Axes[(int)axis];

    public Vector2 LeftStick => new(Axes[0], -Axes[1]);

    public Vector2 RightStick => new(Axes[2], -Axes[3]);
}
