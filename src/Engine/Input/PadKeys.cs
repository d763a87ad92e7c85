namespace Engine.Input;

/// <summary>
/// Translates gamepad input into keys while the mouse pointer is free, so that panels can be used with it. D-pad and left stick become
/// arrows, south Enter and east Escape. Start is always Escape.
/// </summary>
static class PadKeys
{
    /// <summary>Position of the stick from 0 to 1 at which it counts as an arrow key.</summary>
    const float Pushed = 0.6f;

    /// <summary>Position of the stick below which the arrow key is released.</summary>
    const float Rests = 0.4f;

    /// <summary>Seconds until a held direction repeats for the first time.</summary>
    const double FirstPause = 0.4;

    /// <summary>Seconds between further repeats of a held direction.</summary>
    const double Pause = 0.12;

    /// <summary>Keys that were pressed by each button. They are released as keys even if the pointer has been locked since.</summary>
    static readonly Key?[] held = new Key?[Enum.GetValues<PadButton>().Length];

    static Key? pushed;
    static bool hasRested;
    static double nextStep;
    static bool hasPointed;

    /// <summary>
    /// True from the moment a panel closes while the right stick is pushed until the stick rests. Input actions ignore the stick meanwhile,
    /// so that pointing at a slot of a wheel doesn't also turn the view.
    /// </summary>
    internal static bool IsStillPointing => hasPointed && Cursor.Lock == CursorLock.Locked;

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

    /// <summary>Returns the key event that the stick or a held direction causes in this frame, or null.</summary>
    internal static InputEvent? Follow(Pad? pad)
    {
        if (pad == null)
            Array.Clear(held);
        hasPointed = (hasPointed || Cursor.Lock != CursorLock.Locked) && pad?.RightStick.Length() >= Rests;
        var way = pad?.LeftStick ?? default;
        // The stick has to return to the middle once after a panel has opened, so that a running player doesn't select anything by
        // accident.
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
