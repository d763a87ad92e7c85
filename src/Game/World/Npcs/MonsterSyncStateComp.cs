using Core.Ways;
using Veyra.Protocol;

namespace Veyra.World.Npcs;

/// <summary>
/// Decides who controls the position of an NPC: its patrol path, the server, or a short reaction to something on this client.
/// </summary>
public sealed class MonsterSyncStateComp : Comp, IUpdate
{
    /// <summary>Maximum duration in seconds of a reaction that the server doesn't confirm.</summary>
    const float LongestFright = 5;

    MonsterController owner = null!;
    TransformSnapshotQueue? way;
    NpcWeakStateCommand? round;
    PedWpLane? lane;
    NpcSyncState told;
    float frightLeft;

    public NpcSyncState CurrentState { get; private set; }

    /// <summary>Current position, and heading in degrees. Null before the first update.</summary>
    public (Vector3 Place, float Yaw)? Pose { get; private set; }

    /// <summary>True in the frame in which another source has taken control of the position.</summary>
    public bool HasChanged { get; private set; }

    /// <summary>True while the NPC stands or sits at its usual place.</summary>
    public bool IsAtRest => CurrentState == NpcSyncState.WeakControl && lane == null;

    public bool IsOnRound => CurrentState == NpcSyncState.WeakControl && lane != null;

    /// <summary>True if this client triggered the reaction and must report its end.</summary>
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

    /// <summary>Starts a reaction and reports it to the server. Returns false if the NPC ignores this type or is busy.</summary>
    public bool TryChangeToFastReflexSubState(FastReflexType type, ulong by)
    {
        if (!owner.FastReflexTypeSet.Contains((int)type) || CurrentState == NpcSyncState.FastReflex
            || owner.FsmComp?.CurrentState is not { IsFree: true })
            return false;
        NetCmd.EnterFastReflex(new FastReflexReq
        {
            ReflexEntity = owner.NetId, InduceReflexEntity = by, StressResponseType = type,
            ReflexEntityPos = owner.Transform.Position.ToNetVec3(),
        });
        owner.TransformComp.StayHere();
        Pose = (owner.Transform.Position, MonsterTransformComp.YawOf(owner.Transform.Forward));
        IsOurs = true;
        frightLeft = LongestFright;
        CurrentState = NpcSyncState.FastReflex;
        return true;
    }

    /// <summary>Reports the end of a reaction that this client has triggered. The server decides what the NPC does next.</summary>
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
        // A reaction that another client has triggered is shown here as well.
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

    /// <summary>
    /// Returns the pose on the patrol path, calculated from the synchronised clock, so that it is the same on all clients.
    /// </summary>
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
