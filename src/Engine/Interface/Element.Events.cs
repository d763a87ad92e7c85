using System.Runtime.InteropServices;

namespace Engine.Interface;

public partial class Element
{
    readonly record struct Handler(Type Type, Delegate Call, bool OnWayDown);

    /// Copied when it changes, so that handlers may come and go while an event is on its way.
    Handler[] handlers = [];

    /// Whether the pointer can hit it. Its children can be hit all the same, and their events still pass here.
    public Picking Picking { get; set; }

    /// Whether keys can lead the focus here, as they do to all that can be clicked.
    public bool IsStop { get; set; }

    /// Keys don't lead the focus out of it.
    public bool KeepsFocus { get; set; }

    /// Neither it nor anything in it hears pointers while it is off.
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

    /// On the way down it hears the event before what lies inside, otherwise after. At the target both run.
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

    /// Sends an event from the root down to here and back up.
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

    /// The topmost element at a point of the parent's space.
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
