namespace Engine.Interface;

/// <summary>Base of all events of elements. Event objects are reused, so they are valid only inside the handler.</summary>
public abstract class ElementEvent
{
    public Element Target { get; internal set; } = null!;

    /// <summary>The element whose handlers are being called.</summary>
    public Element Current { get; internal set; } = null!;

    public EventPhase Phase { get; internal set; }

    internal bool IsStopped { get; set; }

    /// <summary>True if the event also passes the parents of its target.</summary>
    protected internal virtual bool Travels => true;

    /// <summary>True if disabled elements don't receive the event.</summary>
    protected internal virtual bool NeedsEnabled => false;

    /// <summary>Stops the event, so that no other element receives it.</summary>
    public void Stop() => IsStopped = true;
}
