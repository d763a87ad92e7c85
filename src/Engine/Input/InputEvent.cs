namespace Engine.Input;

/// <summary>
/// An event of an input device. Depending on <see cref="Kind"/>, <see cref="Code"/> is a <see cref="Key"/>, <see cref="MouseButton"/>, <see
/// cref="PadButton"/> or <see cref="PadAxis"/>.
/// </summary>
public readonly record struct InputEvent(InputKind Kind, int Code = 0)
{
    /// <summary>
    /// Id of the device. The mouse is 0 and each finger has a higher number. For gamepads it is the id of the pad, also for buttons that
    /// act as keys.
    /// </summary>
    public int Device { get; init; }

    /// <summary>Position in pixels from the upper left corner of the window.</summary>
    public Vector2 Position { get; init; }

    /// <summary>
    /// Movement in pixels with X to the right and Y down; steps of the wheel with Y away from the user; or the value of an axis in X.
    /// </summary>
    public Vector2 Amount { get; init; }

    public Vector3 Turning { get; init; }

    public string? Text { get; init; }

    /// <summary>True if the event was repeated because the key is held.</summary>
    public bool IsRepeat { get; init; }

    public Key Key => (Key)Code;
}
