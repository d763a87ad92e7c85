namespace Engine.Input;

/// One thing that a device reported. What Code means depends on the kind: a Key, a MouseButton, a PadButton or a PadAxis.
public readonly record struct InputEvent(InputKind Kind, int Code = 0)
{
    /// The mouse is pointer 0, each finger has a number of its own above; for pads, the pad's number, also where they act as keys.
    public int Device { get; init; }

    /// In pixels of the window, from its upper left corner.
    public Vector2 Position { get; init; }

    /// Movement in pixels, x right and y down; wheel steps, y away from the user; or the value of an axis in X.
    public Vector2 Amount { get; init; }

    public Vector3 Turning { get; init; }

    public string? Text { get; init; }

    /// The key was held so long that it repeats.
    public bool IsRepeat { get; init; }

    public Key Key => (Key)Code;
}
