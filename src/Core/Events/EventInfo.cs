namespace Core;

/// <summary>The combined listeners of an event. Changes create a new list, so an event that is being sent isn't affected.</summary>
public sealed class EventInfo<TAction> : IEventInfo where TAction : Delegate
{
    public TAction? actions;
}
