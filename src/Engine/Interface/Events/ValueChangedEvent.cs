namespace Engine.Interface;

/// <summary>Sent when the value of a control has changed. Handlers are called after the setter has returned.</summary>
public sealed class ValueChangedEvent<T>(T old, T now) : ElementEvent
{
    public T Old => old;

    public T New => now;

    protected internal override bool Travels => false;
}
