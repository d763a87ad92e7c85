namespace Engine.Interface;

/// Something that happened to an element. Valid only while it is heard: the toolkit uses it again.
public abstract class ElementEvent
{
    public Element Target { get; internal set; } = null!;

    /// Whose handlers run now.
    public Element Current { get; internal set; } = null!;

    public EventPhase Phase { get; internal set; }

    internal bool IsStopped { get; set; }

    /// Whether it also passes the elements above its target.
    protected internal virtual bool Travels => true;

    /// Elements that are switched off don't hear it.
    protected internal virtual bool NeedsEnabled => false;

    /// No other element hears of it.
    public void Stop() => IsStopped = true;
}
