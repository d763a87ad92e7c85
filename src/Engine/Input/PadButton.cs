namespace Engine.Input;

/// <summary>Buttons of a gamepad by their position, in the platform's order.</summary>
public enum PadButton : byte
{
    South, East, West, North, Select, Guide, Start, LeftStickPress, RightStickPress, LeftShoulder, RightShoulder,
    DpadUp, DpadDown, DpadLeft, DpadRight,
}
