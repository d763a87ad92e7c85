using Veyra.Protocol;

namespace Veyra.Stage.Entities;

public partial class PlayerData
{
    public string Name => BaseInfo?.Name ?? "";

    /// <summary>
    /// Gender of the body: 1 for male, 2 for female. Models and animations only exist for these two; all other values use the male ones.
    /// </summary>
    public uint Gender => BaseInfo?.Gender == 2 ? 2u : 1;

    public int Level => StatisticsInfo?.RoleLevel ?? 1;

    /// <summary>The player's movement, or null before the first step.</summary>
    public TransformSnapshotQueue? TransformQueue { get; private set; }

    /// <summary>The player's mails, or null before they are first requested.</summary>
    public MailData? MailData { get; private set; }

    public void Update(float deltaTime) => TransformQueue?.Update();

    public void TryUpdateMailData(PBList<Mail>? mails)
    {
        if (MailData == null)
        {
            MailData = Create<MailData>();
            MailData.Attach(this);
        }
        if (mails != null)
            MailData.UpdateMailInfo(mails);
    }

    void TryUpdateMoveControlData(MoveControlProto? control)
    {
        if (control == null)
            return;
        if (TransformQueue == null)
        {
            TransformQueue = Create<TransformSnapshotQueue>();
            TransformQueue.Attach(this);
        }
        control.MoveList.Sort(static (a, b) => a.MoveTimeStamp.CompareTo(b.MoveTimeStamp));
        for (var i = 0; i < control.MoveList.Count; i++)
            TransformQueue.AddSnapshot(control.MoveList[i]);
    }

    /// <summary>Reports a throw. Nothing is stored, because a throw is a single event.</summary>
    void TryUpdateThrownData(ThrowItemSyncData? thrown)
    {
        if (thrown != null)
            Notify(DataSignalType.FireHoldThrown, thrown);
    }

    /// <summary>Updates the entity ID, which changes when the player returns after a lost connection.</summary>
    partial void OnUpdating(PlayerDataUpdate message) => EntityId = message.EntityId;

    partial void OnReset()
    {
        TransformQueue?.Dispose();
        MailData?.Dispose();
        TransformQueue = null;
        MailData = null;
    }
}
