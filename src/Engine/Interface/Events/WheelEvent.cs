namespace Engine.Interface;

public sealed class WheelEvent : PointerEvent
{
    /// In steps of the wheel; positive scrolls down.
    public Vector2 Delta { get; internal set; }
}
