/*
 * Turns SDL's event queue into the engine's input and window notifications. ReadEvents first
 * brings the mouse pointer into line with Cursor, then polls until the queue is empty and hands
 * each event to Read. Read either raises one of the window's own events or feeds an InputEvent to
 * Devices, so handlers of Closing, Resized and the others run inside ReadEvents. Mouse and finger
 * positions are converted to pixels, the unit of Size. Gamepads and racing wheels deliver input
 * only after Read has opened them in answer to their "added" event.
 */
using System.Runtime.InteropServices;
using Engine.Input;
using SDL;
using static SDL.SDL3;

namespace Engine.Platform;

public sealed unsafe partial class Window
{
    (CursorLock Lock, bool IsVisible) pointer = (CursorLock.Free, true);

    /// <summary>
    /// Passes all events of the window to <see cref="Devices"/>. Called once per frame before <see cref="Devices.BeginFrame"/>.
    /// </summary>
    public void ReadEvents()
    {
        // Uses Cursor and Devices as they stand before this frame's events, so a change that
        // follows from those events shows at the next call.
        ApplyCursor();
        SDL_Event e;
        while (SDL_PollEvent(&e))
            Read(e);
    }

    /// <summary>
    /// Compares the wanted state with the one applied last and calls SDL only on a difference. The
    /// field starts as free and visible, which is how SDL starts too.
    /// </summary>
    void ApplyCursor()
    {
        // The mouse pointer is hidden while the player uses a gamepad.
        var wanted = (Cursor.Lock, Cursor.IsVisible && Devices.PadInHand == null);
        if (pointer == wanted)
            return;
        // Both modes are set on each change, so going from Locked to Confined ends one and begins
        // the other, and Free ends both.
        pointer = wanted;
        SDL_SetWindowRelativeMouseMode(window, pointer.Lock == CursorLock.Locked);
        SDL_SetWindowMouseGrab(window, pointer.Lock == CursorLock.Confined);
        if (pointer.IsVisible)
            SDL_ShowCursor();
        else
            SDL_HideCursor();
    }

    void Read(in SDL_Event e)
    {
        // An event without a case, or whose "when" condition is false, is dropped. A condition
        // after "or" applies to both event types.
        switch ((SDL_EventType)e.type)
        {
            case SDL_EventType.SDL_EVENT_QUIT:
                Closing?.Invoke();
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_PIXEL_SIZE_CHANGED:
                Resized?.Invoke(Size);
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_MINIMIZED or SDL_EventType.SDL_EVENT_WINDOW_RESTORED:
                MinimizedChanged?.Invoke((SDL_EventType)e.type == SDL_EventType.SDL_EVENT_WINDOW_MINIMIZED);
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_FOCUS_GAINED:
                SetFocus(true);
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_FOCUS_LOST:
                // Key releases go to another window once the focus is lost, so held keys would
                // stay down. Releasing comes first, so that FocusChanged handlers run after it.
                Devices.ReleaseAll();
                SetFocus(false);
                break;
            // The scancode is the physical key, independent of the keyboard layout. Codes from 256
            // on are dropped.
            case SDL_EventType.SDL_EVENT_KEY_DOWN or SDL_EventType.SDL_EVENT_KEY_UP when (int)e.key.scancode < 256:
                Devices.Feed(new InputEvent(e.key.down ? InputKind.KeyDown : InputKind.KeyUp, (int)e.key.scancode)
                    { IsRepeat = e.key.repeat });
                break;
            case SDL_EventType.SDL_EVENT_TEXT_INPUT:
                // The text is in memory owned by SDL, so it is copied into a managed string that
                // stays valid after polling goes on.
                Devices.Feed(new InputEvent(InputKind.Text) { Text = Marshal.PtrToStringUTF8((nint)e.text.text) });
                break;
            case SDL_EventType.SDL_EVENT_TEXT_EDITING:
                Devices.Feed(new InputEvent(InputKind.Composition, e.edit.start) { Text = Marshal.PtrToStringUTF8((nint)e.edit.text) });
                break;
            // Skips mouse events that the system creates from touches, because the touches are reported as well.
            case SDL_EventType.SDL_EVENT_MOUSE_MOTION when e.motion.which != SDL_TOUCH_MOUSEID:
                // Position is scaled to pixels, while Amount keeps the relative movement as SDL
                // reports it.
                Devices.Feed(new InputEvent(InputKind.PointerMove)
                {
                    Position = ToPixels(e.motion.x, e.motion.y),
                    Amount = new Vector2(e.motion.xrel, e.motion.yrel),
                });
                break;
            // SDL's button number is passed on unchanged, so MouseButton has to use the same
            // numbers. Buttons above Forward are dropped.
            case SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN or SDL_EventType.SDL_EVENT_MOUSE_BUTTON_UP
                when e.button.which != SDL_TOUCH_MOUSEID && e.button.button <= (int)MouseButton.Forward:
                Devices.Feed(new InputEvent(e.button.down ? InputKind.PointerDown : InputKind.PointerUp, e.button.button)
                {
                    Position = ToPixels(e.button.x, e.button.y),
                });
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_WHEEL:
                Devices.Feed(new InputEvent(InputKind.Wheel)
                {
                    Position = ToPixels(e.wheel.mouse_x, e.wheel.mouse_y),
                    Amount = new Vector2(e.wheel.x, e.wheel.y),
                });
                break;
            // FeedFinger derives Device from the low 16 bits of the finger's id plus 1, giving 1
            // to 65536: id 0x10002 becomes 3. Positions run from 0 to 1, so (0.5, 0.25) in a
            // window of 1920 x 1080 pixels becomes (960, 270).
            case SDL_EventType.SDL_EVENT_FINGER_DOWN:
                FeedFinger(InputKind.PointerDown, e.tfinger);
                break;
            case SDL_EventType.SDL_EVENT_FINGER_MOTION:
                FeedFinger(InputKind.PointerMove, e.tfinger);
                break;
            // A cancelled touch gets no separate "up" event, so it must end the press here as
            // well.
            case SDL_EventType.SDL_EVENT_FINGER_UP or SDL_EventType.SDL_EVENT_FINGER_CANCELED:
                FeedFinger(InputKind.PointerUp, e.tfinger);
                break;
            case SDL_EventType.SDL_EVENT_GAMEPAD_ADDED:
                // SDL also sends this event for gamepads that were connected before the start, so
                // no separate search is needed.
                var pad = SDL_OpenGamepad(e.gdevice.which);
                if (pad == null)
                    break;
                // Gyroscope events arrive only after this call. The result is ignored, because a
                // gamepad without a gyroscope just refuses.
                SDL_SetGamepadSensorEnabled(pad, SDL_SensorType.SDL_SENSOR_GYRO, true);
                Devices.Feed(new InputEvent(InputKind.PadAdded) { Device = (int)e.gdevice.which, Text = FacesOf(pad) });
                break;
            case SDL_EventType.SDL_EVENT_GAMEPAD_REMOVED:
                // The handle from opening isn't stored; SDL finds it again by the device's id.
                SDL_CloseGamepad(SDL_GetGamepadFromID(e.gdevice.which));
                Devices.Feed(new InputEvent(InputKind.PadRemoved) { Device = (int)e.gdevice.which });
                break;
            case SDL_EventType.SDL_EVENT_GAMEPAD_BUTTON_DOWN or SDL_EventType.SDL_EVENT_GAMEPAD_BUTTON_UP:
                Devices.Feed(new InputEvent(e.gbutton.down ? InputKind.PadButtonDown : InputKind.PadButtonUp, e.gbutton.button)
                    { Device = (int)e.gbutton.which });
                break;
            // Axis values run from -32768 to 32767. Dividing by 32767 maps 32767 to 1, but -32768
            // to slightly below -1, hence the limit.
            case SDL_EventType.SDL_EVENT_GAMEPAD_AXIS_MOTION when e.gaxis.axis <= (int)PadAxis.RightTrigger:
                Devices.Feed(new InputEvent(InputKind.PadAxis, e.gaxis.axis)
                {
                    Device = (int)e.gaxis.which,
                    Amount = new Vector2(Math.Max(-1, e.gaxis.value / 32767f), 0),
                });
                break;
            // Joysticks without a gamepad mapping are ignored, except racing wheels.
            case SDL_EventType.SDL_EVENT_JOYSTICK_ADDED when SDL_GetJoystickTypeForID(e.jdevice.which)
                == SDL_JoystickType.SDL_JOYSTICK_TYPE_WHEEL && !SDL_IsGamepad(e.jdevice.which):
                SDL_OpenJoystick(e.jdevice.which);
                break;
            // IsWheel needs the joystick to be still open, so closing comes after the check. The
            // events of wheels carry no Device.
            case SDL_EventType.SDL_EVENT_JOYSTICK_REMOVED when IsWheel(e.jdevice.which):
                SDL_CloseJoystick(SDL_GetJoystickFromID(e.jdevice.which));
                Devices.Feed(new InputEvent(InputKind.RacingWheelRemoved));
                break;
            // Wheel buttons have one kind for both directions: Amount.X is 1 when pressed and 0
            // when released.
            case SDL_EventType.SDL_EVENT_JOYSTICK_BUTTON_DOWN or SDL_EventType.SDL_EVENT_JOYSTICK_BUTTON_UP when IsWheel(e.jbutton.which):
                Devices.Feed(new InputEvent(InputKind.RacingWheelButton, e.jbutton.button)
                    { Amount = new Vector2(e.jbutton.down ? 1 : 0, 0) });
                break;
            case SDL_EventType.SDL_EVENT_JOYSTICK_AXIS_MOTION when IsWheel(e.jaxis.which):
                Devices.Feed(new InputEvent(InputKind.RacingWheelAxis, e.jaxis.axis)
                    { Amount = new Vector2(Math.Max(-1, e.jaxis.value / 32767f), 0) });
                break;
            // The hat is a set of bits, so diagonals set two of them: up (1) and right (2) give 3,
            // which becomes (1, 1).
            case SDL_EventType.SDL_EVENT_JOYSTICK_HAT_MOTION when IsWheel(e.jhat.which):
                Devices.Feed(new InputEvent(InputKind.RacingWheelHat) { Amount =
                    new Vector2(Side(e.jhat.value, SDL_HAT_RIGHT, SDL_HAT_LEFT), Side(e.jhat.value, SDL_HAT_UP, SDL_HAT_DOWN)) });
                break;
            case SDL_EventType.SDL_EVENT_GAMEPAD_SENSOR_UPDATE when e.gsensor.sensor == (int)SDL_SensorType.SDL_SENSOR_GYRO:
                Devices.Feed(new InputEvent(InputKind.Gyroscope)
                    { Turning = new Vector3(e.gsensor.data[0], e.gsensor.data[1], e.gsensor.data[2]) });
                break;
        }
    }

    /// <summary>Returns the labels of the lower, right, left and upper button, or null if the system doesn't know them.</summary>
    static string? FacesOf(SDL_Gamepad* pad)
    {
        // SDL numbers these four buttons 0 to 3 as lower, right, left, upper. The label's number
        // is the index into the text below, so labels 1, 2, 3, 4 give "ABXY". A single unknown
        // label makes the whole result null.
        Span<char> faces = stackalloc char[4];
        for (var i = 0; i < faces.Length; i++)
            if (SDL_GetGamepadButtonLabel(pad,
                (SDL_GamepadButton)i) is var label and not SDL_GamepadButtonLabel.SDL_GAMEPAD_BUTTON_LABEL_UNKNOWN)
                faces[i] = "?ABXY×○□△"[(int)label];
            else
                return null;
        return new string(faces);
    }

    /// <summary>Returns true for racing wheels. Gamepads are reported as joysticks too and are excluded here.</summary>
    static bool IsWheel(SDL_JoystickID id) => SDL_GetJoystickFromID(id) != null && SDL_GetGamepadFromID(id) == null;

    /// <summary>
    /// Turns two opposite bits into 1, -1 or 0; "more" wins if both are set.
    /// </summary>
    static int Side(byte hat, uint more, uint less) => (hat & more) != 0 ? 1 : (hat & less) != 0 ? -1 : 0;

    void SetFocus(bool hasFocus)
    {
        // HasFocus starts as true, so a first "gained" event raises nothing. The property changes
        // before the event, so handlers read the new value.
        if (HasFocus == hasFocus)
            return;
        HasFocus = hasFocus;
        FocusChanged?.Invoke(hasFocus);
    }

    /// <summary>
    /// Passes a touch event on. Pointer 0 is the mouse, so fingers start at 1. SDL gives positions relative to the window size.
    /// </summary>
    void FeedFinger(InputKind kind, in SDL_TouchFingerEvent finger) => Devices.Feed(new InputEvent(kind, (int)MouseButton.Left)
    {
        Device = 1 + (int)((ulong)finger.fingerID & 0xFFFF),
        Position = new Vector2(finger.x, finger.y) * Size,
        Amount = new Vector2(finger.dx, finger.dy) * Size,
    });

    /// <summary>
    /// SDL reports the mouse in window coordinates. At a pixel density of 1.5, (100, 40) becomes
    /// (150, 60).
    /// </summary>
    Vector2 ToPixels(float x, float y) => new Vector2(x, y) * SDL_GetWindowPixelDensity(window);
}
