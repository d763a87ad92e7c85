namespace Engine.Input;

/// <summary>
/// A control of a device, given by its path, such as "&lt;Keyboard&gt;/space", "&lt;Gamepad&gt;/leftStick/up" or "&lt;Mouse&gt;/delta". It
/// reads zero if the device isn't connected.
/// </summary>
sealed class Control
{
    static readonly Dictionary<string, Key> keys = Names();

    static readonly Dictionary<string, PadButton> padButtons = new(StringComparer.OrdinalIgnoreCase)
    {
        ["buttonSouth"] = PadButton.South, ["buttonEast"] = PadButton.East, ["buttonWest"] = PadButton.West,
        ["buttonNorth"] = PadButton.North,
        ["leftShoulder"] = PadButton.LeftShoulder, ["rightShoulder"] = PadButton.RightShoulder, ["start"] = PadButton.Start,
        ["select"] = PadButton.Select,
        ["leftStickPress"] = PadButton.LeftStickPress, ["rightStickPress"] = PadButton.RightStickPress,
        ["dpad/up"] = PadButton.DpadUp, ["dpad/down"] = PadButton.DpadDown, ["dpad/left"] = PadButton.DpadLeft,
        ["dpad/right"] = PadButton.DpadRight,
    };

    /// <summary>Position of a stick from 0 to 1 below which it counts as released.</summary>
    const float StickRest = 0.15f;

    /// <summary>Ownership of all keys and of all buttons of the gamepad that are in use.</summary>
    static readonly Dictionary<Enum, ControlOwnership> ownerships = [];

    readonly Func<Vector2> read;

    Control(Func<Vector2> read, bool isMovement = false)
    {
        this.read = read;
        IsMovement = isMovement;
    }

    /// <summary>True if the control reports movements instead of a state, so that the same value in two frames is two events.</summary>
    public bool IsMovement { get; }

    /// <summary>The button of the gamepad that the control reads; null for other controls.</summary>
    public PadButton? GamepadButton { get; private init; }

    /// <summary>
    /// Returns whether the device is connected. While it isn't, the binding reads zero without applying its processors. Null for controls
    /// that need no such check.
    /// </summary>
    public Func<bool>? IsThere { get; private init; }

    /// <summary>Who hears the control. Null for those that can't belong to some actions alone.</summary>
    public ControlOwnership? Ownership { get; private init; }

    /// <summary>Returns the current value. Controls with a single number return it in X.</summary>
    public Vector2 Read() => read();

    /// <summary>
    /// Returns the control, or null if the device or control is unknown. <paramref name="isAlone"/> is true for a binding that no other may
    /// disturb while its action is enabled.
    /// </summary>
    public static Control? Find(string path, bool isAlone = false)
    {
        var end = path.IndexOf(">/", StringComparison.Ordinal);
        if (end < 0)
            return null;
        var device = path[1..end];
        var name = path[(end + 2)..];
        return device switch
        {
            "Keyboard" => OnKeyboard(name, isAlone),
            "Mouse" => OnMouse(name),
            "Touchscreen" when name.StartsWith("touch") && name.EndsWith("/delta") => Finger(name[5] - '0'),
            "Gamepad" or "XInputController" or "DualShockGamepad" => OnPad(name, isAlone),
            "RacingWheel" => OnWheel(name),
            _ => null,
        };
    }

    static Control? OnKeyboard(string name, bool isAlone) => name.ToLowerInvariant() switch
    {
        "anykey" => Pressed(static () => Devices.IsAnyKeyDown && !Devices.IsTyping),
        "shift" => Pressed(static () => IsHeld(Key.LeftShift) || IsHeld(Key.RightShift)),
        "ctrl" => Pressed(static () => IsHeld(Key.LeftControl) || IsHeld(Key.RightControl)),
        "alt" => Pressed(static () => IsHeld(Key.LeftAlt) || IsHeld(Key.RightAlt)),
        _ => keys.TryGetValue(name, out var key) ? Owned(key, isAlone, () => IsHeld(key)) : null,
    };

    static Control? OnMouse(string name) => name switch
    {
        "leftButton" => Button(MouseButton.Left),
        "rightButton" => Button(MouseButton.Right),
        "middleButton" => Button(MouseButton.Middle),
        "delta" => new Control(static () => Devices.MouseMovement, isMovement: true),
        "scroll" => new Control(static () => Devices.Wheel, isMovement: true),
        "scroll/y" => new Control(static () => new Vector2(Devices.Wheel.Y, 0), isMovement: true),
        "scroll/up" => new Control(static () => new Vector2(MathF.Max(Devices.Wheel.Y, 0), 0), isMovement: true),
        "scroll/down" => new Control(static () => new Vector2(MathF.Max(-Devices.Wheel.Y, 0), 0), isMovement: true),
        _ => null,
    };

    static Control? OnPad(string name, bool isAlone)
    {
        if (padButtons.TryGetValue(name, out var button))
            return Owned(button, isAlone, () => Devices.Pads.Count > 0 && Devices.Pads[0].IsDown(button));
        return name switch
        {
            "leftTrigger" => Stick(static pad => new Vector2(pad[PadAxis.LeftTrigger], 0)),
            "rightTrigger" => Stick(static pad => new Vector2(pad[PadAxis.RightTrigger], 0)),
            "leftStick" => Stick(static pad => Way(pad.LeftStick)),
            "rightStick" => Stick(static pad => PadKeys.IsStillPointing ? default : Way(pad.RightStick)),
            "leftStick/up" => Stick(static pad => Side(pad.LeftStick.Y)),
            "leftStick/down" => Stick(static pad => Side(-pad.LeftStick.Y)),
            "leftStick/left" => Stick(static pad => Side(-pad.LeftStick.X)),
            "leftStick/right" => Stick(static pad => Side(pad.LeftStick.X)),
            "rightStick/up" => Stick(static pad => Side(pad.RightStick.Y)),
            "rightStick/down" => Stick(static pad => Side(-pad.RightStick.Y)),
            "rightStick/left" => Stick(static pad => Side(-pad.RightStick.X)),
            "rightStick/right" => Stick(static pad => Side(pad.RightStick.X)),
            _ => null,
        };
    }

    static Control? OnWheel(string name)
    {
        if (name.StartsWith("button") && int.TryParse(name["button".Length..], out var number))
            return Pressed(() => Devices.RacingWheel.IsDown(number));
        return name switch
        {
            "trigger" => Pressed(static () => Devices.RacingWheel.IsDown(1)),
            "hat/up" => Pressed(static () => Devices.RacingWheel.Hat.Y > 0),
            "hat/left" => Pressed(static () => Devices.RacingWheel.Hat.X < 0),
            "hat/right" => Pressed(static () => Devices.RacingWheel.Hat.X > 0),
            "x" => Axis(0),
            "y" => Axis(1),
            "z" => Axis(2),
            "rz" => Axis(3),
            _ => null,
        };
    }

    static Control Axis(int number) =>
        new(() => new Vector2(Devices.RacingWheel[number], 0)) { IsThere = static () => Devices.RacingWheel.IsThere };

    /// <summary>Scales the position of a stick in one direction to 0 at the edge of the dead zone and 1 at the rim.</summary>
    static Vector2 Side(float value) => new(Math.Clamp((value - StickRest) / (1 - StickRest), 0, 1), 0);

    /// <summary>Applies the dead zone to both axes together, so that the direction is kept.</summary>
    static Vector2 Way(Vector2 stick)
    {
        var length = stick.Length();
        return length < StickRest ? default : stick / length * MathF.Min(1, (length - StickRest) / (1 - StickRest));
    }

    /// <summary>Returns true if the key is held, also if it was pressed and released within this frame.</summary>
    static bool IsHeld(Key key) => !Devices.IsTyping && !Devices.IsTaken(key) && (Devices.IsDown(key) || Devices.IsPressed(key));

    static Control Button(MouseButton button) => Pressed(() => Devices.IsDown(button) || Devices.IsPressed(button));

    /// <summary>Returns a control for a key or button that can belong to some actions alone.</summary>
    static Control Owned(Enum button, bool isAlone, Func<bool> isDown)
    {
        if (!ownerships.TryGetValue(button, out var ownership))
            ownerships[button] = ownership = new ControlOwnership();
        return new Control(() => (isAlone || !ownership.IsOwned) && isDown() ? Vector2.UnitX : Vector2.Zero)
            { GamepadButton = button as PadButton?, Ownership = ownership };
    }

    static Control Pressed(Func<bool> isDown) => new(() => isDown() ? Vector2.UnitX : Vector2.Zero);

    static Control Stick(Func<Pad, Vector2> read) => new(() => Devices.Pads.Count > 0 ? read(Devices.Pads[0]) : Vector2.Zero);

    /// <summary>Returns a control for the movement of a finger, by its index among the fingers that moved in the frame.</summary>
    static Control Finger(int number) => new(() =>
    {
        var movement = Vector2.Zero;
        var finger = 0;
        var seen = 0;
        for (var i = 0; i < Devices.Events.Count; i++)
        {
            var input = Devices.Events[i];
            if (input.Kind != InputKind.PointerMove || input.Device == 0)
                continue;
            if (finger == 0 && seen++ == number)
                finger = input.Device;
            if (input.Device == finger)
                movement += input.Amount with { Y = -input.Amount.Y };
        }
        return movement;
    }, isMovement: true);

    /// <summary>Returns all keys by name, including the names that only paths use.</summary>
    static Dictionary<string, Key> Names()
    {
        var names = new Dictionary<string, Key>(StringComparer.OrdinalIgnoreCase);
        foreach (var key in Enum.GetValues<Key>())
            names[key.ToString().Replace("Digit", "")] = key;
        names["leftCtrl"] = Key.LeftControl;
        names["rightCtrl"] = Key.RightControl;
        foreach (var arrow in (ReadOnlySpan<Key>)[Key.Up, Key.Down, Key.Left, Key.Right])
            names[$"{arrow}Arrow"] = arrow;
        return names;
    }
}
