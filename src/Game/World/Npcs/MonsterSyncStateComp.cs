using Core.Ways;
using Veyra.Protocol;

namespace Veyra.World.Npcs;

/// Who moves him just now: the way on which he walks his round, the server, or for a moment his own fright.
public sealed class MonsterSyncStateComp : Comp, IUpdate
{
    /// Seconds after which a fright is over for which the server has no ear.
    const float LongestFright = 5;

    MonsterController owner = null!;
    TransformSnapshotQueue? way;
    NpcWeakStateCommand? round;
    PedWpLane? lane;
    NpcSyncState told;
    float frightLeft;

    public NpcSyncState CurrentState { get; private set; }

    /// Where he is now, and how he looks in degrees. Null before anybody knows.
    public (Vector3 Place, float Yaw)? Pose { get; private set; }

    /// Somebody else moves him than in the last frame.
    public bool HasChanged { get; private set; }

    /// He stands or sits as he does all day.
    public bool IsAtRest => CurrentState == NpcSyncState.WeakControl && lane == null;

    public bool IsOnRound => CurrentState == NpcSyncState.WeakControl && lane != null;

    /// This game has seen first what startles him, and must say when it is over.
    bool IsOurs { get; set; }

    NpcData Data => owner.Data!;

    public void OnUpdate(float deltaTime)
    {
        if (Data.MonsterInfo is not { } info)
            return;
        var before = CurrentState;
        if (info.SyncState != told)
            ChangeSyncMode(told = info.SyncState);
        else if (CurrentState == NpcSyncState.FastReflex && told != NpcSyncState.FastReflex && (frightLeft -= deltaTime) <= 0)
            ChangeSyncMode(told);
        HasChanged = before != CurrentState;
        Pose = CurrentState switch
        {
            NpcSyncState.WeakControl => lane == null ? AsTold : OnRound(),
            NpcSyncState.Override => OnWay(),
            _ => Pose ?? AsTold,
        };
    }

    /// He starts, and the server hears of it. False when he takes no notice, or has no time for it.
    public bool TryChangeToFastReflexSubState(FastReflexType type, ulong by)
    {
        if (!owner.FastReflexTypeSet.Contains((int)type) || CurrentState == NpcSyncState.FastReflex || owner.FsmComp?.CurrentState is not { IsFree: true })
            return false;
        NetCmd.EnterFastReflex(new FastReflexReq
        {
            ReflexEntity = owner.NetId, InduceReflexEntity = by, StressResponseType = type, ReflexEntityPos = owner.Transform.Position.ToNetVec3(),
        });
        owner.TransformComp.StayHere();
        Pose = (owner.Transform.Position, MonsterTransformComp.YawOf(owner.Transform.Forward));
        IsOurs = true;
        frightLeft = LongestFright;
        CurrentState = NpcSyncState.FastReflex;
        return true;
    }

    /// It is over. What he does next the server says.
    public void EndReflex()
    {
        if (!IsOurs)
            return;
        IsOurs = false;
        frightLeft = MathF.Min(frightLeft, 1);
        NetCmd.ExitFastReflex(new ExitFastReflexReq { ReflexEntity = owner.NetId });
    }

    protected override void OnAdd(ICompOwner owner)
    {
        this.owner = (MonsterController)owner;
        Data.Listen<TransformSnapShotData>(DataSignalType.MonsterTransformUpdate, OnTransform);
        Data.Listen(DataSignalType.MonsterWeakStateCmdUpdate, TakeRound);
    }

    protected override void OnClear()
    {
        EndReflex();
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

    void ChangeSyncMode(NpcSyncState state)
    {
        if (state == NpcSyncState.Override && CurrentState != state)
        {
            way?.Dispose();
            way = IData.Create<TransformSnapshotQueue>();
            OnTransform(Data.Transform!);
        }
        // Of a fright that another player has given him, one sees how he starts.
        if (state == NpcSyncState.FastReflex && CurrentState != state)
        {
            Pose = AsTold;
            owner.FsmComp?.ShowFright();
        }
        CurrentState = state;
        TakeRound();
    }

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

    void OnTransform(TransformSnapShotData place) =>
        way?.AddSnapshot(DataManager.Interpolation.RemoteTimeStamp, place.Position, Angles.ToRotation(place.EulerAngle));
}
