using Engine.Input;

namespace Engine.Interface;

/// <summary>Manages the element that receives key input. While it is a text input, the game's own keys are disabled.</summary>
public static class Focus
{
    static bool keepsStick;

    public static Element? Current { get; private set; }

    /// <summary>True while a mini-game uses the arrow keys, which then don't move the focus.</summary>
    public static bool LeavesArrows { get; set; }

    /// <summary>
    /// Called with true when text input begins, and with the text's position in pixels for the input method. Called with false when it
    /// ends.
    /// </summary>
    public static event Action<bool, Rect>? TextWanted;

    public static void Set(Element? element)
    {
        if (Current == element || element is { Root: null } or { IsEnabled: false })
            return;
        var last = Current;
        Current = element;
        Devices.IsTyping = element is ITyped;
        last?.RemoveClass(":focus");
        element?.AddClass(":focus");
        last?.Send(new FocusOutEvent());
        if (Current != element)
            return;
        element?.Send(new FocusInEvent());
        TellPlace();
    }

    /// <summary>Removes the focus from this element if it has it.</summary>
    public static void Forget(Element element)
    {
        if (Current == element)
            Set(null);
    }

    /// <summary>
    /// State of the shift keys at the time of the event that is being handled. It may differ from the state at the end of the frame.
    /// </summary>
    internal static bool IsShiftDown { get; private set; }

    internal static bool IsControlDown { get; private set; }

    internal static void TellPlace()
    {
        var box = Current?.WorldBox ?? default;
        var scale = Current?.Root?.PixelsPerUnit ?? 1;
        TextWanted?.Invoke(Current is ITyped, new Rect(box.X * scale, box.Y * scale, box.Width * scale, box.Height * scale));
    }

    /// <summary>Removes the focus when the player presses elsewhere.</summary>
    internal static void Leave(Element? pressed)
    {
        if (Current != null && !Current.Holds(pressed))
            Set(null);
    }

    /// <summary>
    /// Reserves the gamepad's right stick for the next frame. Called in each frame by screens that read it themselves; otherwise it scrolls
    /// lists.
    /// </summary>
    public static void KeepStick() => keepsStick = true;

    /// <summary>True while the topmost screen reads the gamepad's right stick itself.</summary>
    internal static bool IsStickKept { get; private set; }

    internal static void Read()
    {
        IsStickKept = keepsStick;
        keepsStick = false;
        if (!IsStickKept)
            FocusKeys.Scroll();
        var events = Devices.Events;
        for (var i = 0; i < events.Count; i++)
        {
            var input = events[i];
            if (input.Kind is InputKind.KeyDown or InputKind.KeyUp)
                Notice(input.Key, input.Kind == InputKind.KeyDown);
            // A dialog in front of a text field takes the keys from it.
            if (input.Kind is InputKind.KeyDown or InputKind.Text && Current is ITyped && FocusKeys.IsCovered(Current))
                Set(null);
            // Arrow events from a gamepad move the focus instead of the caret, because otherwise the player couldn't leave the text field.
            var typed = input.Device != 0 && FocusKeys.DirectionOf(input.Key) != Vector2.Zero ? null : Current as ITyped;
            if (input.Kind is InputKind.KeyDown or InputKind.Text or InputKind.Composition)
                typed?.Type(input);
            if (input.Kind is InputKind.KeyDown or InputKind.KeyUp && (typed == null || input.Key == Key.Tab))
                FocusKeys.Take(input);
        }
        if (events.Count > 0)
            EventTravel.SendWaiting();
    }

    static void Notice(Key key, bool isDown)
    {
        if (key is Key.LeftShift or Key.RightShift)
            IsShiftDown = isDown;
        else if (key is Key.LeftControl or Key.RightControl)
            IsControlDown = isDown;
    }
}
