namespace Engine.Input;

/// While the mouse pointer is free, a gamepad does what keys do in panels: the cross moves, south presses, east goes back.
/// Start is Escape everywhere.
static class PadKeys
{
    /// What was pressed as a key is let go as one, wherever the pointer is by then.
    static readonly Key?[] held = new Key?[Enum.GetValues<PadButton>().Length];

    internal static InputEvent Translate(in InputEvent input)
    {
        if (input.Kind is not (InputKind.PadButtonDown or InputKind.PadButtonUp) || input.Code >= held.Length)
            return input;
        var isDown = input.Kind == InputKind.PadButtonDown;
        var key = isDown ? KeyOf((PadButton)input.Code) : held[input.Code];
        held[input.Code] = isDown ? key : null;
        return key is { } known ? new InputEvent(isDown ? InputKind.KeyDown : InputKind.KeyUp, (int)known) : input;
    }

    static Key? KeyOf(PadButton button) => button switch
    {
        PadButton.Start => Key.Escape,
        _ when Cursor.Lock == CursorLock.Locked => null,
        PadButton.South => Key.Enter,
        PadButton.East => Key.Escape,
        PadButton.DpadUp => Key.Up,
        PadButton.DpadDown => Key.Down,
        PadButton.DpadLeft => Key.Left,
        PadButton.DpadRight => Key.Right,
        _ => null,
    };
}
