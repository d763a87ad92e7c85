namespace Engine.Input;

/// <summary>The state of all input devices and their events since the last frame. Filled by the window or by tests.</summary>
public static class Devices
{
    /// <summary>Position of a stick from 0 to 1 above which the player is considered to use the gamepad.</summary>
    const float Pushed = 0.5f;

    /// <summary>Movement of the mouse in pixels per event above which the player is considered to use the mouse.</summary>
    const float Moved = 3;

    static readonly bool[] keys = new bool[256];
    static readonly bool[] taken = new bool[256];
    static readonly bool[] buttons = new bool[8];
    static readonly List<Pad> pads = [];
    static List<InputEvent> coming = [];
    static List<InputEvent> current = [];

    /// <summary>Events of this frame in the order in which they arrived.</summary>
    public static IReadOnlyList<InputEvent> Events => current;

    /// <summary>All gamepads, the one that the player used last first.</summary>
    public static IReadOnlyList<Pad> Pads => pads;

    /// <summary>The gamepad that the player is using; null while the player uses keyboard, mouse or touch.</summary>
    public static Pad? PadInHand { get; private set; }

    public static RacingWheel RacingWheel { get; } = new();

    public static Vector2 MousePosition { get; private set; }

    /// <summary>Movement in this frame in pixels; X to the right, Y up.</summary>
    public static Vector2 MouseMovement { get; private set; }

    /// <summary>Steps of the mouse wheel in this frame. Y is positive away from the user.</summary>
    public static Vector2 Wheel { get; private set; }

    /// <summary>Last reported angular velocity in radians per second.</summary>
    public static Vector3 Gyroscope { get; private set; }

    /// <summary>True once a device has reported its rotation.</summary>
    public static bool HasGyroscope { get; private set; }

    public static bool IsAnyKeyDown
    {
        get
        {
            for (var key = 0; key < keys.Length; key++)
                if (keys[key] && !taken[key])
                    return true;
            return false;
        }
    }

    public static bool IsDown(Key key) => keys[(int)key];

    public static bool IsDown(MouseButton button) => buttons[(int)button];

    /// <summary>Returns true if the key went down in this frame.</summary>
    public static bool IsPressed(Key key) => Happened(InputKind.KeyDown, (int)key);

    public static bool IsPressed(MouseButton button) => Happened(InputKind.PointerDown, (int)button);

    /// <summary>Marks a key press as handled. Input actions ignore the key until it is pressed again.</summary>
    public static void Take(Key key) => taken[(int)key] = true;

    internal static bool IsTaken(Key key) => taken[(int)key];

    /// <summary>True while the player enters text. Input actions ignore the keyboard in the meantime.</summary>
    public static bool IsTyping { get; internal set; }

    /// <summary>Queues an event for the next frame.</summary>
    public static void Feed(in InputEvent input) => coming.Add(input);

    /// <summary>Releases all keys and buttons. Called when the window loses the focus.</summary>
    public static void ReleaseAll()
    {
        for (var key = 0; key < keys.Length; key++)
            if (keys[key])
                Feed(new InputEvent(InputKind.KeyUp, key));
        for (var button = 0; button < buttons.Length; button++)
            if (buttons[button])
                Feed(new InputEvent(InputKind.PointerUp, button) { Position = MousePosition });
    }

    /// <summary>Applies the queued events. Called once per frame before any input is read.</summary>
    public static void BeginFrame()
    {
        (current, coming) = (coming, current);
        coming.Clear();
        MouseMovement = Wheel = default;
        foreach (ref var input in System.Runtime.InteropServices.CollectionsMarshal.AsSpan(current))
        {
            PadInHand = input.Kind switch
            {
                InputKind.PadButtonDown => TakePad(input.Device),
                InputKind.PadAxis when MathF.Abs(input.Amount.X) > Pushed => TakePad(input.Device),
                InputKind.KeyDown or InputKind.PointerDown or InputKind.PadRemoved => null,
                InputKind.PointerMove when input.Amount.LengthSquared() > Moved * Moved => null,
                _ => PadInHand,
            };
            input = PadKeys.Translate(input);
            Apply(input);
        }
        if (PadKeys.Follow(pads.Count > 0 ? pads[0] : null) is not { } step)
            return;
        current.Add(step);
        Apply(step);
    }

    static void Apply(in InputEvent input)
    {
        switch (input.Kind)
        {
            case InputKind.KeyDown or InputKind.KeyUp:
                keys[input.Code] = input.Kind == InputKind.KeyDown;
                taken[input.Code] &= input.Kind == InputKind.KeyUp || input.IsRepeat;
                break;
            case InputKind.PointerDown or InputKind.PointerUp when input.Device == 0:
                buttons[input.Code] = input.Kind == InputKind.PointerDown;
                MousePosition = input.Position;
                break;
            case InputKind.PointerMove when input.Device == 0:
                MousePosition = input.Position;
                MouseMovement += input.Amount with { Y = -input.Amount.Y };
                break;
            case InputKind.Wheel:
                Wheel += input.Amount;
                break;
            case InputKind.Gyroscope:
                Gyroscope = input.Turning;
                HasGyroscope = true;
                break;
            case InputKind.PadAdded:
                pads.Add(new Pad(input.Device, input.Text));
                break;
            case InputKind.PadRemoved when FindPad(input.Device) is { } pad:
                pads.Remove(pad);
                break;
            case InputKind.PadButtonDown or InputKind.PadButtonUp when FindPad(input.Device) is { } pad && input.Code < pad.Buttons.Length:
                pad.Buttons[input.Code] = input.Kind == InputKind.PadButtonDown;
                break;
            case InputKind.PadAxis when FindPad(input.Device) is { } pad:
                pad.Axes[input.Code] = input.Amount.X;
                break;
            case InputKind.RacingWheelButton when input.Code < RacingWheel.Buttons.Length:
                RacingWheel.IsThere = true;
                RacingWheel.Buttons[input.Code] = input.Amount.X > 0;
                break;
            case InputKind.RacingWheelAxis when input.Code < RacingWheel.Axes.Length:
                RacingWheel.IsThere = true;
                RacingWheel.Axes[input.Code] = input.Amount.X;
                break;
            case InputKind.RacingWheelHat:
                RacingWheel.IsThere = true;
                RacingWheel.Hat = input.Amount;
                break;
            case InputKind.RacingWheelRemoved:
                RacingWheel.Clear();
                break;
        }
    }

    /// <summary>Returns the pad and puts it first, because actions read only the first one.</summary>
    static Pad? TakePad(int id)
    {
        if (FindPad(id) is not { } pad)
            return null;
        if (pads[0] != pad)
        {
            pads.Remove(pad);
            pads.Insert(0, pad);
        }
        return pad;
    }

    static Pad? FindPad(int id)
    {
        foreach (var pad in pads)
            if (pad.Id == id)
                return pad;
        return null;
    }

    static bool Happened(InputKind kind, int code)
    {
        foreach (var input in current)
            if (input.Kind == kind && input.Code == code && !input.IsRepeat)
                return true;
        return false;
    }
}
