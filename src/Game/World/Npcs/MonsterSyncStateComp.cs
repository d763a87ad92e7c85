using Core.Ways;
using Veyra.Protocol;

namespace Veyra.World.Npcs;

/// Who moves him just now: the way on which he walks his round, the server, or for a moment his own fright.
public sealed class MonsterSyncStateComp : Comp, IUpdate
{
    MonsterController owner = null!;
    TransformSnapshotQueue? way;
    NpcWeakStateCommand? round;
    PedWpLane? lane;
    NpcSyncState told;

    public NpcSyncState CurrentState { get; private set; }

    /// Where he is now, and how he looks in degrees. Null before anybody knows.
    public (Vector3 Place, float Yaw)? Pose { get; private set; }

    /// He stands or sits as he does all day.
    public bool IsAtRest => CurrentState == NpcSyncState.WeakControl && lane == null;

    NpcData Data => owner.Data!;

    public void OnUpdate(float deltaTime)
    {
        if (Data.MonsterInfo is not { } info)
            return;
        if (info.SyncState != told)
            ChangeSyncMode(told = info.SyncState);
        Pose = CurrentState switch
        {
            NpcSyncState.WeakControl => lane == null ? AsTold : OnRound(),
            NpcSyncState.Override => OnWay(),
            _ => Pose,
        };
    }

    /// The server's word, or what happens to him here.
    public void ChangeSyncMode(NpcSyncState state)
    {
        if (state == NpcSyncState.Override && CurrentState != state)
            way = FromHere();
        CurrentState = state;
        TakeRound();
    }

    protected override void OnAdd(ICompOwner owner)
    {
        this.owner = (MonsterController)owner;
        Data.Listen<TransformSnapShotData>(DataSignalType.MonsterTransformUpdate, OnTransform);
        Data.Listen(DataSignalType.MonsterWeakStateCmdUpdate, TakeRound);
    }

    protected override void OnClear()
    {
        if (!Data.IsDisposed)
        {
            Data.UnListen<TransformSnapShotData>(DataSignalType.MonsterTransformUpdate, OnTransform);
            Data.UnListen(DataSignalType.MonsterWeakStateCmdUpdate, TakeRound);
        }
        way?.Dispose();
        way = null;
        round = null;
        lane = null;
        Pose = null;
        told = CurrentState = NpcSyncState.None;
    }

    (Vector3, float) AsTold => (Data.Transform!.Position, Data.Transform.EulerAngle.Y);

    void TakeRound()
    {
        round = Data.MonsterInfo?.WeakStateCmd;
        lane = round is { CommandType: WeakStateCommand.Patrol }
            ? PedestrianWaypointManager.PedWpLane.GetValueOrDefault(round.PatrolLaneId) : null;
    }

    /// By the clock that all who are moved follow.
    (Vector3, float) OnRound()
    {
        var now = DataManager.Interpolation.LocalTimeline * 1000;
        var (_, from, to, place) = lane!.GetCurrentPosition(round!.PatrolStartPos.ToVec3(), round.PatrolEnterPointId, round.PatrolClockwise,
            round.PatrolSpeed, round.PatrolStartTime, now);
        return to < 0 ? AsTold : (place, MonsterTransformComp.YawOf(lane.Points[to] - (from < 0 ? place : lane.Points[from])));
    }

    (Vector3, float) OnWay()
    {
        way!.Update();
        return (way.Position, MonsterTransformComp.YawOf(Vector3.Transform(Vector3.UnitZ, way.Rotation)));
    }

    /// The server has seen him go on since; he goes there without a jump.
    TransformSnapshotQueue FromHere()
    {
        way?.Dispose();
        var queue = IData.Create<TransformSnapshotQueue>();
        queue.AddSnapshot(DataManager.Interpolation.LocalTimeline, owner.Transform.Position, owner.Transform.Rotation);
        Add(queue, Data.Transform!);
        return queue;
    }

    void OnTransform(TransformSnapShotData place)
    {
        if (CurrentState == NpcSyncState.Override && way != null)
            Add(way, place);
    }

    static void Add(TransformSnapshotQueue queue, TransformSnapShotData place) =>
        queue.AddSnapshot(DataManager.Interpolation.RemoteTimeStamp, place.Position, Angles.ToRotation(place.EulerAngle));
}
