using Veyra.Protocol;

namespace Veyra.World.Npcs;

/// What he does with his body. The server says whether he stands, lies, hides, drives or is dead; within that he does what happens to him.
public sealed class MonsterFsmComp : Comp, IUpdate
{
    MonsterController owner = null!;
    Fsm<MonsterController>? fsm;
    NpcState stateId;

    public HumanSubState? CurrentState => fsm?.CurrentState as HumanSubState;

    /// He shall lie there, as the server has it.
    public bool StaysDown => stateId is NpcState.Ground or NpcState.Death;

    /// The posture before the present one.
    public NpcState LastState { get; private set; }

    public void OnUpdate(float deltaTime)
    {
        if (owner.Data?.ServerAnimStateData is { } told)
            ChangeStateById(told.MonsterState);
        fsm?.Update(deltaTime);
    }

    /// The dead stay dead.
    public void ChangeStateById(NpcState id)
    {
        if (id == NpcState.None || id == stateId || stateId == NpcState.Death)
            return;
        (LastState, stateId) = (stateId, id);
        switch (id)
        {
            case NpcState.Stand when LastState == NpcState.Ground:
                ChangeState<HumanStandUpFromGroundSubState>();
                break;
            case NpcState.Stand when LastState == NpcState.Drive && GetState<HumanDrivingSubState>().WasAtWheel:
                ChangeState<HumanPulledOutSubState>();
                break;
            case NpcState.Drive:
                ChangeState<HumanDrivingSubState>();
                break;
            case NpcState.Stand:
                ChangeState<HumanMoveSubState>();
                break;
            case NpcState.Ground when CurrentState is { IsDown: true }:
                ChangeState<HumanGroundIdleSubState>();
                break;
            case NpcState.Ground:
                ChangeState<HumanFallToGroundSubState>();
                break;
            case NpcState.Death:
                ChangeState<HumanStandDeadSubState>();
                break;
            case NpcState.Shelter:
                ChangeState<MonsterShelterState>();
                break;
            case NpcState.Shiver:
                ChangeState<HumanShiverSubState>();
                break;
        }
    }

    public void ChangeState<T>() where T : HumanSubState => fsm?.ChangeState<T>();

    public T GetState<T>() where T : HumanSubState => fsm!.GetState<T>()!;

    /// Somebody has run into him from there, and he stumbles.
    public void Bump(Vector3 from)
    {
        GetState<HumanBumpedSubState>().From = from;
        ChangeState<HumanBumpedSubState>();
    }

    /// <summary>Out of the way of what comes from there, by so much.</summary>
    public void Dodge(Vector3 from, Vector3 way, bool isFast)
    {
        var state = GetState<HumanDodgeSubState>();
        (state.From, state.Way, state.IsFast) = (from, way, isFast);
        ChangeState<HumanDodgeSubState>();
    }

    /// With bare hands.
    public void StopCar(Vehicle vehicle)
    {
        GetState<HumanDodgeStopCarState>().Vehicle = vehicle;
        ChangeState<HumanDodgeStopCarState>();
    }

    public void JumpOver(Vehicle vehicle)
    {
        GetState<HumanDodgeJumpOverCarState>().Vehicle = vehicle;
        ChangeState<HumanDodgeJumpOverCarState>();
    }

    /// Quicker than one can look.
    public void Dash(Vector3 way)
    {
        GetState<HumanDodgeFlashState>().Way = way;
        ChangeState<HumanDodgeFlashState>();
    }

    /// A push or a heavy blow from there drives him back so many metres.
    public void Shove(Vector3 from, float metres)
    {
        var state = GetState<HumanShovedSubState>();
        (state.From, state.Metres) = (from, metres);
        if (CurrentState is not { IsDown: true })
            Again<HumanShovedSubState>();
    }

    /// By a vehicle, so fast in kilometres an hour.
    public void KnockOver(Vector3 speed)
    {
        GetState<HumanKnockedOverSubState>().Speed = speed;
        ChangeState<HumanKnockedOverSubState>();
    }

    /// A blow takes his balance for a moment.
    public void Stagger(bool isSecond)
    {
        GetState<HumanHitSubState>().IsSecond = isSecond;
        if (CurrentState is not { IsDown: true })
            Again<HumanHitSubState>();
    }

    /// Another player has startled him.
    internal void ShowFright()
    {
        if (CurrentState is not { IsFree: true } || VehicleProximity.TryDodge(owner))
            return;
        var near = PedManager.PedList.Values.Where(static ped => ped.Alive() != null)
            .MinBy(ped => Vector3.DistanceSquared(ped.Transform.Position, owner.Transform.Position));
        if (near != null && Vector3.Distance(near.Transform.Position, owner.Transform.Position) < 2)
            Bump(near.Transform.Position);
        else
            ChangeState<HumanStandFreakOutSubState>();
    }

    protected override void OnAdd(ICompOwner owner)
    {
        this.owner = (MonsterController)owner;
        fsm = Fsm<MonsterController>.Create(this.owner,
        [
            Create<HumanMoveSubState>(), Create<HumanSpecifyAnimSubState>(), Create<HumanBumpedSubState>(), Create<HumanShovedSubState>(),
            Create<HumanHitSubState>(), Create<HumanDodgeSubState>(), Create<HumanStandFreakOutSubState>(), Create<HumanStandUpFromGroundSubState>(),
            Create<HumanFallToGroundSubState>(), Create<HumanGroundIdleSubState>(), Create<HumanStandDeadSubState>(), Create<HumanShiverSubState>(),
            Create<MonsterShelterState>(), Create<HumanDrivingSubState>(), Create<HumanPulledOutSubState>(), Create<HumanKnockedOverSubState>(),
            Create<HumanDodgeStopCarState>(), Create<HumanDodgeJumpOverCarState>(), Create<HumanDodgeFlashState>(),
        ]);
        this.owner.Data!.ServerAnimStateData!.Listen<int>(DataSignalType.MonsterAnimIdUpdate, OnGesture);

        static T Create<T>() where T : FsmState<MonsterController>, new() => FsmState<MonsterController>.Create<T>();
    }

    protected override void OnClear()
    {
        if (owner.Data is { IsDisposed: false, ServerAnimStateData: { } told })
            told.UnListen<int>(DataSignalType.MonsterAnimIdUpdate, OnGesture);
        fsm?.Dispose();
        fsm = null;
        stateId = LastState = NpcState.None;
    }

    /// From its beginning, also when he is in it already.
    void Again<T>() where T : HumanSubState
    {
        if (CurrentState is T)
            ChangeState<HumanMoveSubState>();
        ChangeState<T>();
    }

    void OnGesture(int number)
    {
        if (number != 0 && CurrentState is { IsFree: true })
            Again<HumanSpecifyAnimSubState>();
    }
}
