namespace Engine.Interface;

/// <summary>Sent after a layout that changed the position or size of the element.</summary>
public sealed class GeometryChangedEvent(Rect old, Rect now) : ElementEvent
{
    public Rect Old => old;

    public Rect New => now;

    protected internal override bool Travels => false;
}
