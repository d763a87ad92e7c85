namespace Engine.Interface;

public sealed class WheelEvent : PointerEvent
{
    /// <summary>Steps of the wheel. Positive values scroll down.</summary>
    public Vector2 Delta { get; internal set; }
}
