namespace Engine.Input;

/// All devices together: what they reported since the last frame, and how they stand now. A window feeds it, or a test.
public static class Devices
{
    /// Of a stick's way, and pixels at once, that are no accident.
    const float Pushed = 0.5f, Moved = 3;

    static readonly bool[] keys = new bool[256];
    static readonly bool[] taken = new bool[256];
    static readonly bool[] buttons = new bool[8];
    static readonly List<Pad> pads = [];
    static List<InputEvent> coming = [];
    static List<InputEvent> current = [];

    /// In the order in which they came.
    public static IReadOnlyList<InputEvent> Events => current;

    public static IReadOnlyList<Pad> Pads => pads;

    /// The one with which he plays just now; null while he uses keys, a mouse or fingers.
    public static Pad? PadInHand { get; private set; }

    public static RacingWheel RacingWheel { get; } = new();

    public static Vector2 MousePosition { get; private set; }

    /// Of this frame, in pixels: x right, y up.
    public static Vector2 MouseMovement { get; private set; }

    /// Steps of this frame: y away from the user.
    public static Vector2 Wheel { get; private set; }

    /// Turning speed in radians a second, as last reported.
    public static Vector3 Gyroscope { get; private set; }

    /// Something has reported how it turns.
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

    /// Went down in this frame.
    public static bool IsPressed(Key key) => Happened(InputKind.KeyDown, (int)key);

    public static bool IsPressed(MouseButton button) => Happened(InputKind.PointerDown, (int)button);

    /// Somebody has dealt with this press: no binding hears the key until it goes down again.
    public static void Take(Key key) => taken[(int)key] = true;

    internal static bool IsTaken(Key key) => taken[(int)key];

    /// The keyboard writes a text, so that no binding hears it.
    public static bool IsTyping { get; internal set; }

    /// For the next frame.
    public static void Feed(in InputEvent input) => coming.Add(input);

    /// Everything that is down comes up, as when the window loses the player.
    public static void ReleaseAll()
    {
        for (var key = 0; key < keys.Length; key++)
            if (keys[key])
                Feed(new InputEvent(InputKind.KeyUp, key));
        for (var button = 0; button < buttons.Length; button++)
            if (buttons[button])
                Feed(new InputEvent(InputKind.PointerUp, button) { Position = MousePosition });
    }

    /// Takes over what was fed. Once a frame, before anyone reads.
    public static void BeginFrame()
    {
        (current, coming) = (coming, current);
        coming.Clear();
        MouseMovement = Wheel = default;
        foreach (ref var input in System.Runtime.InteropServices.CollectionsMarshal.AsSpan(current))
        {
            PadInHand = input.Kind switch
            {
                InputKind.PadButtonDown => FindPad(input.Device),
                InputKind.PadAxis when MathF.Abs(input.Amount.X) > Pushed => FindPad(input.Device),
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
