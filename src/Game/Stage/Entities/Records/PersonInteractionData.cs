/*
 * Mirrors the interaction message and combines its changes into one PersonInteractionUpdate
 * signal. UpdateData compares its own three values, then passes the nested item to
 * TryUpdateNowInteraction, which creates the child record on first use and updates it afterwards.
 * The child raises its own signal as well.
 */
using Veyra.Protocol;

namespace Veyra.Stage.Entities;

/// <summary>The current interaction of a character with an object or another character.</summary>
public sealed class PersonInteractionData : IData
{
    public PersonInteractionItemData? NowInteraction { get; private set; }

    public ulong TargetEntity { get; private set; }

    public int NoActionType { get; private set; }

    public ulong NoActionTargetEntity { get; private set; }

    public void InitData(PersonInteractionInfo? message) => UpdateData(message);

    public void UpdateData(PersonInteractionInfo? message)
    {
        if (message == null)
            return;
        var next = (message.TargetEntity, message.NoActionType, message.NoActionTargetEntity);
        var isChanged = next != (TargetEntity, NoActionType, NoActionTargetEntity);
        (TargetEntity, NoActionType, NoActionTargetEntity) = next;
        // The operator |= doesn't short-circuit, so the item is updated even if a change is
        // already known.
        isChanged |= TryUpdateNowInteraction(message.NowInteraction);
        if (isChanged)
            Notify(DataSignalType.PersonInteractionUpdate, this);
    }

    /// <summary>Updates the interaction and returns whether anything has changed.</summary>
    public bool TryUpdateNowInteraction(PersonInteractionItem? message)
    {
        // A missing item keeps the current interaction instead of ending it.
        if (message == null)
            return false;
        if (NowInteraction != null)
            return NowInteraction.UpdateData(message);
        NowInteraction = Create<PersonInteractionItemData>();
        NowInteraction.UpdateData(message);
        NowInteraction.Attach(this);
        // A new record counts as a change even if its values are all 0, for which the child's
        // UpdateData returns false.
        return true;
    }

    protected override void OnDispose()
    {
        TargetEntity = NoActionTargetEntity = 0;
        NoActionType = 0;
        // The child belongs to this object, so it is disposed of here before the reference is
        // dropped.
        NowInteraction?.Dispose();
        NowInteraction = null;
    }
}
