namespace Engine.Input;

/// Buttons of a gamepad by their place, in the platform's order.
public enum PadButton : byte
{
    South, East, West, North, Select, Guide, Start, LeftStickPress, RightStickPress, LeftShoulder, RightShoulder,
    DpadUp, DpadDown, DpadLeft, DpadRight,
}
