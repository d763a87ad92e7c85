using Veyra.Protocol;

namespace Veyra.World.Npcs;

/// <summary>
/// Runs the NPC's states. The server sets the posture, such as standing, lying, hiding or driving; short reactions are played within it.
/// </summary>
public sealed class MonsterFsmComp : Comp, IUpdate
{
    MonsterController owner = null!;
    Fsm<MonsterController>? fsm;
    NpcState stateId;

    public HumanSubState? CurrentState => fsm?.CurrentState as HumanSubState;

    /// <summary>True while the server's record has the NPC lying on the ground.</summary>
    public bool StaysDown => stateId is NpcState.Ground or NpcState.Death;

    /// <summary>True if a blow or bullet can move the NPC. In a vehicle and behind a cover it keeps its place.</summary>
    bool CanStagger => CurrentState is { IsDown: false, IsCarried: false };

    /// <summary>The posture before the current one.</summary>
    public NpcState LastState { get; private set; }

    public void OnUpdate(float deltaTime)
    {
        if (owner.Data?.ServerAnimStateData is { } told)
            ChangeStateById(told.MonsterState);
        fsm?.Update(deltaTime);
    }

    /// <summary>Enters the state for a posture. Does nothing if the NPC is dead or has this posture already.</summary>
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
            case NpcState.Death when owner.ExecutedAnimation != null:
                ChangeState<HumanExecuteDeadSubstate>();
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

    /// <summary>Makes the NPC stumble after a collision with a character at this position.</summary>
    public void Bump(Vector3 from)
    {
        GetState<HumanBumpedSubState>().From = from;
        ChangeState<HumanBumpedSubState>();
    }

    /// <summary>
    /// Makes the NPC avoid a threat at the position <paramref name="from"/>. The NPC moves by <paramref name="way"/>, in metres.
    /// </summary>
    public void Dodge(Vector3 from, Vector3 way, bool isFast)
    {
        var state = GetState<HumanDodgeSubState>();
        (state.From, state.Way, state.IsFast) = (from, way, isFast);
        ChangeState<HumanDodgeSubState>();
    }

    /// <summary>Makes the NPC stop the vehicle with its hands.</summary>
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

    /// <summary>Makes the NPC dodge within a fraction of a second.</summary>
    public void Dash(Vector3 way)
    {
        GetState<HumanDodgeFlashState>().Way = way;
        ChangeState<HumanDodgeFlashState>();
    }

    /// <summary>Pushes the NPC back by this distance after a shove or a heavy blow.</summary>
    public void Shove(Vector3 from, float metres)
    {
        var state = GetState<HumanShovedSubState>();
        (state.From, state.Metres) = (from, metres);
        if (CanStagger)
            Again<HumanShovedSubState>();
    }

    /// <summary>
    /// Knocks the NPC down after a vehicle's hit. The speed is in kilometres per hour; <paramref name="aside"/> leads out of the vehicle's
    /// way.
    /// </summary>
    public void KnockOver(Vector3 speed, Vector3 aside)
    {
        var state = GetState<HumanKnockedOverSubState>();
        (state.Speed, state.Aside) = (speed, aside);
        ChangeState<HumanKnockedOverSubState>();
    }

    /// <summary>Makes the NPC stagger after a blow.</summary>
    public void Stagger(bool isSecond)
    {
        GetState<HumanHitSubState>().IsSecond = isSecond;
        if (CanStagger)
            Again<HumanHitSubState>();
    }

    /// <summary>
    /// Shows a reaction that another client has triggered. The cause is guessed: a vehicle, a player within 2 metres, or a noise.
    /// </summary>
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
            Create<HumanMoveSubState>(), Create<HumanSpecifyAnimSubState>(), Create<HumanBumpedSubState>(),
            Create<HumanShovedSubState>(), Create<HumanHitSubState>(), Create<HumanDodgeSubState>(),
            Create<HumanStandFreakOutSubState>(), Create<HumanStandUpFromGroundSubState>(), Create<HumanFallToGroundSubState>(),
            Create<HumanGroundIdleSubState>(), Create<HumanGroundShootSubState>(), Create<HumanStandDeadSubState>(),
            Create<HumanExecuteDeadSubstate>(), Create<HumanShiverSubState>(), Create<MonsterShelterState>(),
            Create<HumanDrivingSubState>(), Create<HumanPulledOutSubState>(), Create<HumanKnockedOverSubState>(),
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

    /// <summary>Restarts the state even if it is the current one.</summary>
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
