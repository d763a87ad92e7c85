namespace Engine.Input;

public enum InputKind : byte
{
    KeyDown,
    KeyUp,

    /// Finished text, also from an input method.
    Text,

    /// Text that is still being composed; empty when the composition ends.
    Composition,
    PointerMove,
    PointerDown,
    PointerUp,
    Wheel,
    PadButtonDown,
    PadButtonUp,
    PadAxis,
    PadAdded,
    PadRemoved,

    /// Down while X is 1.
    RacingWheelButton,
    RacingWheelAxis,
    RacingWheelHat,
    RacingWheelRemoved,

    /// Turning speed of the device about its axes, in radians a second.
    Gyroscope,
}
