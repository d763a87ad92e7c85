namespace Core;

/// An event by its name and by what its listeners take, so that the compiler checks both ends.
public abstract class EventKey<TAction>(string name) where TAction : Delegate
{
    public string Name => name;

    public override string ToString() => name;
}
