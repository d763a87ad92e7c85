namespace Engine.Interface;

/// Reaches its handlers after the call that set the value has returned.
public sealed class ValueChangedEvent<T>(T old, T now) : ElementEvent
{
    public T Old => old;

    public T New => now;

    protected internal override bool Travels => false;
}
