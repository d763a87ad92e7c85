using Veyra.Protocol;

namespace Veyra.Stage.Entities;

public partial class PlayerData
{
    public string Name => BaseInfo?.Name ?? "";

    /// 1 for a man and 2 for a woman. Bodies and moves exist for these two, so whoever is neither gets those of a man.
    public uint Gender => BaseInfo?.Gender == 2 ? 2u : 1;

    public int Level => StatisticsInfo?.RoleLevel ?? 1;

    /// From his first step on.
    public TransformSnapshotQueue? TransformQueue { get; private set; }

    /// From the first look into his mail on.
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

    /// Nothing is kept: a throw is over when it is told.
    void TryUpdateThrownData(ThrowItemSyncData? thrown)
    {
        if (thrown != null)
            Notify(DataSignalType.FireHoldThrown, thrown);
    }

    /// He gets another number when he comes back after a lost connection.
    partial void OnUpdating(PlayerDataUpdate message) => EntityId = message.EntityId;

    partial void OnReset()
    {
        TransformQueue?.Dispose();
        MailData?.Dispose();
        TransformQueue = null;
        MailData = null;
    }
}
