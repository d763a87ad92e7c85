namespace Veyra.World.Peds;

/// What another player does, as his own game says it: the number of his state, and what he is busy with within it. A number that
/// comes again changes nothing, so a state that ends by itself stays over.
public sealed class PedFsmComp : Comp, IUpdate, ILateUpdate
{
    const int MainStateShift = 16, SubStateMask = 0xFFFF;

    /// In the order of the player's own (PlayerFsmComp).
    readonly List<FsmState<PedController>> states = [];

    PedController owner = null!;
    Fsm<PedController>? fsm;
    int? shown;

    /// His game has told of something else than walking.
    bool hasTold;

    public PedStateBase? CurrentState => fsm?.CurrentState as PedStateBase;

    /// Whether this state leaves the hands to what they hold.
    public bool CanOccupyHandsState => CurrentState?.LeavesHandsFree ?? true;

    /// Seconds in which his own game must say the same.
    const float Patience = 1;

    PedStateBase? expected;
    double expectedUntil;

    /// What his own game will say in a moment. Meanwhile it doesn't count what he did before.
    public void Expect<T>() where T : PedStateBase
    {
        fsm?.ChangeState<T>();
        expected = CurrentState;
        expectedUntil = Time.Now + Patience;
    }

    /// For what he does by the word of something else than his own game.
    public void ChangeState<T>() where T : PedStateBase => fsm?.ChangeState<T>();

    public void OnUpdate(float deltaTime)
    {
        Follow(FindState());
        fsm?.Update(deltaTime);
    }

    public void OnLateUpdate() => fsm?.LateUpdate();

    protected override void OnAdd(ICompOwner owner)
    {
        this.owner = (PedController)owner;
        states.AddRange(
        [
            Create<PedMoveState>(), Create<PedActionJumpState>(), Create<PedFallingState>(), Create<PedGunFightState>(),
            Create<PedCrouchState>(), Create<PedGetOnCarState>(), Create<PedPassengerGetOffCarState>(), Create<PedDriverGetOffCarState>(),
            Create<PedDrivingCarState>(), Create<PedPassengerCarState>(), Create<PedJumpOutOfCarState>(), Create<PedDeadState>(),
            Create<PedInteractState>(), Create<PedRollState>(), Create<PedRevivalState>(), Create<PedShovedState>(),
            Create<PedNearDeadState>(), Create<PedPoseState>(), Create<PedShowItemState>(), Create<PedCrashState>(),
            Create<PedThrownState>(), Create<PedHideState>(), Create<PedRigidize1State>(), Create<PedRigidize2State>(),
            Create<PedRigidize3State>(), Create<PedNewInteractState>(), Create<PedAnimationSynchInteractState>(),
            Create<PedHairStoreState>(), Create<PedSurfCarState>(), Create<PedFallOffSurfCarState>(), Create<PedRagdollState>(),
            Create<PedHoldUpState>(), Create<PedSwimmingState>(),
        ]);
        fsm = Fsm<PedController>.Create(this.owner, states);

        static T Create<T>() where T : FsmState<PedController>, new() => FsmState<PedController>.Create<T>();
    }

    protected override void OnClear()
    {
        fsm?.Dispose();
        fsm = null;
        states.Clear();
        shown = null;
        expected = null;
        hasTold = false;
    }

    /// Who sits in a car when one first sees him doesn't tell of it again: he doesn't move.
    int FindState()
    {
        var told = owner.Data?.TransformQueue?.StateId ?? owner.Data?.Action?.StateId ?? 0;
        hasTold |= told >> MainStateShift != 0;
        return hasTold || owner.DrivingComp.Seat is not { } seat || owner.Transform.Parent != seat.Transform ? told
            : states.FindIndex(seat.seatIndex == 0 ? static state => state is PedDrivingCarState : static state => state is PedPassengerCarState)
                << MainStateShift;
    }

    void Follow(int stateId)
    {
        var index = stateId >> MainStateShift;
        var state = (uint)index < (uint)states.Count ? states[index] : null;
        if (expected != null && index == shown >> MainStateShift)
        {
            if (Time.Now < expectedUntil)
                return;
            shown = null;
        }
        if (stateId == shown)
            return;
        if (index != shown >> MainStateShift && state != null && state != expected)
            fsm!.ChangeState(state.GetType());
        expected = null;
        shown = stateId;
        CurrentState?.UpdateSubState(stateId & SubStateMask);
    }
}
