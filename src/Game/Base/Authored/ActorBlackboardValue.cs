namespace Veyra.Base.Authored;

/// <summary>
/// A setting of an actor: read from its blackboard under a name, or the fixed value, which is also used while the blackboard has no entry.
/// </summary>
public sealed class ActorBlackboardValue<T>
{
    public bool UseBlackboardValue;
    public T? Value;
    public string BlackboardName = "";
}
