namespace Engine.Interface;

/// Comes after a layout that gave the element another place or size.
public sealed class GeometryChangedEvent(Rect old, Rect now) : ElementEvent
{
    public Rect Old => old;

    public Rect New => now;

    protected internal override bool Travels => false;
}
