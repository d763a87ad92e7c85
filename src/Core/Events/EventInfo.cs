namespace Core;

/// The listeners of an event, combined. Adding and removing make a new list, so a running send goes on over its own.
public sealed class EventInfo<TAction> : IEventInfo where TAction : Delegate
{
    public TAction? actions;
}
