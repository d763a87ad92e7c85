namespace Engine.Input;

public enum InputKind : byte
{
    KeyDown,
    KeyUp,

    /// <summary>Entered text, also from an input method.</summary>
    Text,

    /// <summary>Text that is being composed with an input method. Empty when the composition ends.</summary>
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

    /// <summary>A button of a racing wheel, pressed if X is 1.</summary>
    RacingWheelButton,
    RacingWheelAxis,
    RacingWheelHat,
    RacingWheelRemoved,

    /// <summary>Angular velocity of the device about its axes, in radians per second.</summary>
    Gyroscope,
}
