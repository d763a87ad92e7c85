namespace Core;

/// <summary>The name of an event and the type of its listeners, so that the compiler checks both sender and listener.</summary>
public abstract class EventKey<TAction>(string name) where TAction : Delegate
{
    public string Name => name;

    public override string ToString() => name;
}
