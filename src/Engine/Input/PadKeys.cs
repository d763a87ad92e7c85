namespace Engine.Input;

/// While the mouse pointer is free, a gamepad does what keys do in panels: the cross and the left stick move, south presses,
/// east goes back. Start is Escape everywhere.
static class PadKeys
{
    /// Of the stick's way: it moves from here on, and rests again below the other.
    const float Pushed = 0.6f, Rests = 0.4f;

    /// Seconds until a direction that is held repeats, and from then on.
    const double FirstPause = 0.4, Pause = 0.12;

    /// What was pressed as a key is let go as one, wherever the pointer is by then.
    static readonly Key?[] held = new Key?[Enum.GetValues<PadButton>().Length];

    static Key? pushed;
    static bool hasRested;
    static double nextStep;

    internal static InputEvent Translate(in InputEvent input)
    {
        if (input.Kind is not (InputKind.PadButtonDown or InputKind.PadButtonUp) || input.Code >= held.Length)
            return input;
        var isDown = input.Kind == InputKind.PadButtonDown;
        var key = isDown ? KeyOf((PadButton)input.Code) : held[input.Code];
        held[input.Code] = isDown ? key : null;
        if (isDown)
            nextStep = Time.UnscaledNow + FirstPause;
        return key is { } known ? Make(isDown ? InputKind.KeyDown : InputKind.KeyUp, known, input.Device) : input;
    }

    /// What the stick does in this frame, and what repeats in it; null for nothing.
    internal static InputEvent? Follow(Pad? pad)
    {
        if (pad == null)
            Array.Clear(held);
        var way = pad?.LeftStick ?? default;
        // Who still runs when a panel opens chooses nothing in it yet.
        hasRested = Cursor.Lock != CursorLock.Locked && (hasRested || way.Length() < Rests);
        var key = hasRested ? KeyOf(way) : null;
        var device = pad?.Id ?? 0;
        if (pushed is { } last && key != last)
        {
            pushed = null;
            return Make(InputKind.KeyUp, last, device);
        }
        var isNew = key != pushed;
        key ??= FindHeldArrow();
        if (key is not { } direction || !isNew && Time.UnscaledNow < nextStep)
            return null;
        if (isNew)
            pushed = key;
        nextStep = Time.UnscaledNow + (isNew ? FirstPause : Pause);
        return Make(InputKind.KeyDown, direction, device) with { IsRepeat = !isNew };
    }

    static InputEvent Make(InputKind kind, Key key, int device) => new(kind, (int)key) { Device = device };

    static Key? FindHeldArrow()
    {
        for (var button = PadButton.DpadUp; button <= PadButton.DpadRight; button++)
            if (held[(int)button] is { } key)
                return key;
        return null;
    }

    static Key? KeyOf(Vector2 stick)
    {
        if (stick.Length() < (pushed == null ? Pushed : Rests))
            return null;
        return MathF.Abs(stick.X) > MathF.Abs(stick.Y) ? stick.X > 0 ? Key.Right : Key.Left : stick.Y > 0 ? Key.Up : Key.Down;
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
