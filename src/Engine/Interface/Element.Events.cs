using System.Runtime.InteropServices;

namespace Engine.Interface;

public partial class Element
{
    readonly record struct Handler(Type Type, Delegate Call, bool OnWayDown);

    /// <summary>
    /// Event handlers. The array is replaced when it changes, so that handlers may be added and removed while an event is sent.
    /// </summary>
    Handler[] handlers = [];

    /// <summary>
    /// Determines whether pointers can hit the element itself. Its children can be hit in either case, and their events still pass through
    /// it.
    /// </summary>
    public Picking Picking { get; set; }

    /// <summary>True if the focus can be moved here by keys, as with all controls that can be clicked.</summary>
    public bool IsStop { get; set; }

    /// <summary>True if keys can't move the focus out of this element.</summary>
    public bool KeepsFocus { get; set; }

    /// <summary>If false, neither the element nor its children receive pointer events.</summary>
    public bool IsEnabled
    {
        get => !HasClass(":disabled");
        set
        {
            SetClass(":disabled", !value);
            if (!value)
                Focus.Forget(this);
        }
    }

    /// <summary>
    /// Adds an event handler. With <paramref name="onWayDown"/> it is called before the handlers of the children, otherwise after them. At
    /// the target both kinds are called.
    /// </summary>
    public void On<T>(Action<T> handler, bool onWayDown = false) where T : ElementEvent
    {
        if (Array.IndexOf(handlers, new Handler(typeof(T), handler, onWayDown)) < 0)
            handlers = [.. handlers, new Handler(typeof(T), handler, onWayDown)];
    }

    public void Off<T>(Action<T> handler, bool onWayDown = false) where T : ElementEvent
    {
        var at = Array.IndexOf(handlers, new Handler(typeof(T), handler, onWayDown));
        if (at >= 0)
            handlers = [.. handlers[..at], .. handlers[(at + 1)..]];
    }

    /// <summary>Sends an event from the root down to this element and back up.</summary>
    public void Send<T>(T e) where T : ElementEvent => EventTravel.Send(this, e);

    internal bool Hears(Type type)
    {
        foreach (ref readonly var handler in handlers.AsSpan())
            if (handler.Type == type)
                return true;
        return false;
    }

    internal void Hear<T>(T e) where T : ElementEvent
    {
        foreach (ref readonly var handler in handlers.AsSpan())
            if (handler.Type == typeof(T) && (e.Phase == EventPhase.AtTarget || handler.OnWayDown == (e.Phase == EventPhase.Down)))
                try
                {
                    ((Action<T>)handler.Call)(e);
                }
                catch (Exception exception)
                {
                    Log.Exception(exception, $"{typeof(T).Name} at {this}");
                }
    }

    /// <summary>
    /// Returns the topmost element at a point in the parent's space. With <paramref name="all"/>, all elements there are added to the list
    /// instead.
    /// </summary>
    internal Element? Pick(Vector2 point, List<Element>? all = null)
    {
        if (this[StyleProperty.Display].Number != 0 || !Matrix3x2.Invert(ToParent, out var back))
            return null;
        var own = Vector2.Transform(point, back);
        var isInside = own.X >= 0 && own.Y >= 0 && own.X < Box.Width && own.Y < Box.Height;
        if (!isInside && this[StyleProperty.Overflow].Number != 0)
            return null;
        for (var i = children.Count - 1; i >= 0; i--)
            if (children[i].Pick(own, all) is { } hit && all == null)
                return hit;
        if (!isInside || Picking == Picking.Ignore || this[StyleProperty.Visibility].Number != 0)
            return null;
        all?.Add(this);
        return this;
    }
}
