namespace Engine.Input;

/// <summary>State of a gamepad at the start of the frame.</summary>
public sealed class Pad(int id, string? faces = null)
{
    internal readonly bool[] Buttons = new bool[Enum.GetValues<PadButton>().Length];
    internal readonly float[] Axes = new float[Enum.GetValues<PadAxis>().Length];

    public int Id => id;

    /// <summary>Returns the label of a button. The four face buttons have different labels for each manufacturer.</summary>
    public string NameOf(PadButton button) => button switch
    {
        <= PadButton.North => $"{(faces ?? "ABXY")[(int)button]}",
        PadButton.LeftStickPress => "L3",
        PadButton.RightStickPress => "R3",
        PadButton.LeftShoulder => "L1",
        PadButton.RightShoulder => "R1",
        PadButton.DpadUp => "↑",
        PadButton.DpadDown => "↓",
        PadButton.DpadLeft => "←",
        PadButton.DpadRight => "→",
        _ => $"{button}",
    };

    public bool IsDown(PadButton button) => Buttons[(int)button];

    public float this[PadAxis axis] => Axes[(int)axis];

    public Vector2 LeftStick => new(Axes[0], -Axes[1]);

    public Vector2 RightStick => new(Axes[2], -Axes[3]);
}
