using Engine.Input;

namespace Engine.Interface;

/// <summary>
/// Turns input from mouse and touch into pointer events: finds the element below each pointer, handles captures and detects clicks.
/// </summary>
public static class Pointers
{
    sealed class Pointer(int id)
    {
        internal readonly int Id = id;
        internal Element? Holder, Pressed, Hovered;
        internal Vector2 Position;
    }

    static readonly List<Pointer> pointers = [new(0)];
    static readonly PointerDownEvent down = new();
    static readonly PointerMoveEvent move = new();
    static readonly PointerUpEvent up = new();
    static readonly ClickEvent click = new();
    static readonly WheelEvent wheel = new();

    /// <summary>Called when the mouse moves onto an element or one of its children.</summary>
    public static event Action<Element>? Entered;

    public static bool IsOver(Element element) => element.Holds(pointers[0].Hovered);

    /// <summary>True if the mouse is over the interface or captured by it, so that the game should ignore it.</summary>
    public static bool IsOverInterface => pointers[0].Hovered != null || pointers[0].Holder != null;

    /// <summary>Sends all further events of this pointer to the element, wherever the pointer is.</summary>
    public static void Capture(int pointerId, Element element)
    {
        var pointer = Find(pointerId);
        if (pointer.Holder == element)
            return;
        var last = pointer.Holder;
        pointer.Holder = element;
        last?.Send(new PointerCaptureLostEvent { PointerId = pointerId });
    }

    /// <summary>Ends the capture. Does nothing if another element holds the pointer.</summary>
    public static void Release(int pointerId, Element element)
    {
        var pointer = Find(pointerId);
        if (pointer.Holder != element)
            return;
        pointer.Holder = null;
        element.Send(new PointerCaptureLostEvent { PointerId = pointerId });
    }

    public static bool Holds(int pointerId, Element element) => Find(pointerId).Holder == element;

    /// <summary>Prevents the current press from causing a click. Used when the press turns into a drag.</summary>
    public static void CancelClick(int pointerId) => Find(pointerId).Pressed = null;

    internal static void Forget(Element element)
    {
        for (var i = 0; i < pointers.Count; i++)
        {
            var pointer = pointers[i];
            if (pointer.Holder == element)
                Release(pointer.Id, element);
            if (pointer.Pressed == element)
                pointer.Pressed = null;
            if (pointer.Hovered == element)
                pointer.Hovered = null;
        }
    }

    internal static void Read()
    {
        var events = Devices.Events;
        for (var i = 0; i < events.Count; i++)
        {
            var input = events[i];
            // A locked mouse has no position, so its events are skipped.
            if (input.Device == 0 && Cursor.Lock == CursorLock.Locked)
                continue;
            if (input.Kind is InputKind.PointerMove or InputKind.PointerDown or InputKind.PointerUp or InputKind.Wheel)
                Take(input);
        }
    }

    internal static void Take(in InputEvent input)
    {
        var pointer = Find(input.Device);
        var over = PickAt(input.Position);
        Hover(pointer, over);
        var target = pointer.Holder ?? over;
        switch (input.Kind)
        {
            case InputKind.PointerMove:
                Send(move, pointer, target, input);
                break;
            case InputKind.Wheel:
                // Positive steps of the wheel are away from the user, but the interface counts downwards.
                wheel.Delta = new Vector2(input.Amount.X, -input.Amount.Y);
                Send(wheel, pointer, target, input);
                break;
            case InputKind.PointerDown:
                pointer.Pressed = over;
                Focus.Leave(over);
                Send(down, pointer, target, input);
                break;
            case InputKind.PointerUp:
                var pressed = pointer.Pressed;
                pointer.Pressed = null;
                Send(up, pointer, target, input);
                if (input.Code <= (int)MouseButton.Left && FindClicked(pressed, over) is { } clicked)
                    Send(click, pointer, clicked, input);
                if (pointer.Holder is { } holder)
                    Release(pointer.Id, holder);
                if (pointer.Id != 0)
                    Hover(pointer, null);
                break;
        }
        EventTravel.SendWaiting();
    }

    /// <summary>
    /// Returns the element that was clicked, or null. The press counts for the nearest element with a click handler, and the release must
    /// be over the same element.
    /// </summary>
    static Element? FindClicked(Element? pressed, Element? over)
    {
        var listener = pressed;
        while (listener != null && !listener.Hears(typeof(ClickEvent)))
            listener = listener.Parent;
        return listener == null || !listener.Holds(over) ? null : pressed == over ? pressed : listener;
    }

    static void Send<T>(T e, Pointer pointer, Element? target, in InputEvent input) where T : PointerEvent
    {
        if (target?.Root is not { } root)
            return;
        e.PointerId = pointer.Id;
        e.Button = input.Kind == InputKind.PointerMove ? MouseButton.None : (MouseButton)input.Code;
        e.Position = root.ToCanvas(input.Position);
        e.Movement = input.Kind == InputKind.PointerMove ? e.Position - root.ToCanvas(pointer.Position) : Vector2.Zero;
        pointer.Position = input.Position;
        target.Send(e);
    }

    internal static Element? PickAt(Vector2 screen)
    {
        for (var i = Roots.Shown.Count - 1; i >= 0; i--)
            if (Roots.Shown[i] is var root && root.PickAt(root.ToCanvas(screen)) is { } hit)
                return hit;
        return null;
    }

    /// <summary>Sets the class ":hover" on the element under the pointer and its parents, and removes it from the previous ones.</summary>
    static void Hover(Pointer pointer, Element? over)
    {
        if (pointer.Hovered == over)
            return;
        for (var element = pointer.Hovered; element != null; element = element.Parent)
            if (!element.Holds(over))
                element.RemoveClass(":hover");
        pointer.Hovered = over;
        for (var element = over; element != null && element is not Root; element = element.Parent)
        {
            var isNew = !element.HasClass(":hover");
            element.AddClass(":hover");
            if (isNew && pointer.Id == 0)
                Entered?.Invoke(element);
        }
    }

    static Pointer Find(int id)
    {
        foreach (var pointer in pointers)
            if (pointer.Id == id)
                return pointer;
        pointers.Add(new Pointer(id));
        return pointers[^1];
    }
}
