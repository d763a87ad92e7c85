namespace Engine.Interface;

public abstract class PointerEvent : ElementEvent
{
    /// <summary>Id of the pointer. 0 is the mouse, other ids are fingers.</summary>
    public int PointerId { get; internal set; }

    /// <summary>Position on the canvas of the root.</summary>
    public Vector2 Position { get; internal set; }

    /// <summary>Movement since the last event of this pointer, in units of the canvas.</summary>
    public Vector2 Movement { get; internal set; }

    public Input.MouseButton Button { get; internal set; }

    /// <summary>Position in the local space of <see cref="ElementEvent.Current"/>.</summary>
    public Vector2 LocalPosition => Current.FromRoot(Position);

    protected internal override bool NeedsEnabled => true;
}
