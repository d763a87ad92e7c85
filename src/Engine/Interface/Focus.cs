using Engine.Input;

namespace Engine.Interface;

/// The one element that keys work on. While it is a text, the game's own keys rest.
public static class Focus
{
    public static Element? Current { get; private set; }

    /// <summary>While it is true, the arrows belong to a game of keys and choose no buttons.</summary>
    public static bool LeavesArrows { get; set; }

    /// Tells whether text is wanted, and where on the screen it stands, for the window of an input method.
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

    /// The element gives it up, if it has it.
    public static void Forget(Element element)
    {
        if (Current == element)
            Set(null);
    }

    /// As they were when the key that is dealt with went down, which may be earlier than the end of the frame.
    internal static bool IsShiftDown { get; private set; }

    internal static bool IsControlDown { get; private set; }

    internal static void TellPlace()
    {
        var box = Current?.WorldBox ?? default;
        var scale = Current?.Root?.PixelsPerUnit ?? 1;
        TextWanted?.Invoke(Current is ITyped, new Rect(box.X * scale, box.Y * scale, box.Width * scale, box.Height * scale));
    }

    /// A press elsewhere ends typing.
    internal static void Leave(Element? pressed)
    {
        if (Current != null && !Current.Holds(pressed))
            Set(null);
    }

    internal static void Read()
    {
        var events = Devices.Events;
        for (var i = 0; i < events.Count; i++)
        {
            var input = events[i];
            if (input.Kind is InputKind.KeyDown or InputKind.KeyUp)
                Notice(input.Key, input.Kind == InputKind.KeyDown);
            // The cross of a gamepad doesn't move a caret: it would never leave the field again.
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
