namespace Veyra.Base.Authored;

/// A value, or the name under which it is found on the blackboard. Then the value is what counts while nothing stands there.
public sealed class ActorBlackboardValue<T>
{
    public bool UseBlackboardValue;
    public T? Value;
    public string BlackboardName = "";
}
