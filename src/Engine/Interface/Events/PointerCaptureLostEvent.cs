namespace Engine.Interface;

/// The pointer no longer belongs to the element that held it.
public sealed class PointerCaptureLostEvent : PointerEvent
{
    protected internal override bool NeedsEnabled => false;

    protected internal override bool Travels => false;
}
