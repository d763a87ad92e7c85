namespace Engine.Interface;

/// <summary>Sent to an element that no longer has the capture of a pointer.</summary>
public sealed class PointerCaptureLostEvent : PointerEvent
{
    protected internal override bool NeedsEnabled => false;

    protected internal override bool Travels => false;
}
