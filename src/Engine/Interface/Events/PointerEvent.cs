namespace Engine.Interface;

public abstract class PointerEvent : ElementEvent
{
    /// 0 is the mouse; each finger has a number of its own.
    public int PointerId { get; internal set; }

    /// On the canvas of the root.
    public Vector2 Position { get; internal set; }

    /// Since the last event of this pointer.
    public Vector2 Movement { get; internal set; }

    public Input.MouseButton Button { get; internal set; }

    /// Seen from the element whose handlers run.
    public Vector2 LocalPosition => Current.FromRoot(Position);

    protected internal override bool NeedsEnabled => true;
}
