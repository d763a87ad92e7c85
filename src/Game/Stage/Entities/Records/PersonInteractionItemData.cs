using Veyra.Protocol;

namespace Veyra.Stage.Entities;

/// What a person does at a point of an object.
public sealed class PersonInteractionItemData : IData
{
    public int TargetType { get; private set; }

    public int ActionType { get; private set; }

    public int InteractPoint { get; private set; }

    /// Whether anything changed.
    public bool UpdateData(PersonInteractionItem message)
    {
        var next = (message.TargetType, message.ActionType, message.InteractPoint);
        if (next == (TargetType, ActionType, InteractPoint))
            return false;
        (TargetType, ActionType, InteractPoint) = next;
        Notify(DataSignalType.PersonInteractionItemUpdate, this);
        return true;
    }

    protected override void OnDispose() => TargetType = ActionType = InteractPoint = 0;
}
