using Veyra.Protocol;

namespace Veyra.Stage.Entities;

/// <summary>The action that a character performs at an interaction point of an object.</summary>
public sealed class PersonInteractionItemData : IData
{
    public int TargetType { get; private set; }

    public int ActionType { get; private set; }

    public int InteractPoint { get; private set; }

    /// <summary>Updates the action and returns whether anything has changed.</summary>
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
