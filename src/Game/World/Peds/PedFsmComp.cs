namespace Veyra.World.Peds;

/// <summary>
/// Runs another player's states as that player's own client reports them: a state number and a sub-state. A repeated number changes
/// nothing, so a state that has ended by itself doesn't start again.
/// </summary>
public sealed class PedFsmComp : Comp, IUpdate, ILateUpdate
{
    /// <summary>Position of the state's index in the reported number: it begins at this bit.</summary>
    const int MainStateShift = 16;

    /// <summary>Mask for the bits of the reported number that contain the sub-state.</summary>
    const int SubStateMask = 0xFFFF;

    /// <summary>
    /// All states. They must have the same order as the local player's states in <see cref="PlayerFsmComp"/>, because clients exchange the
    /// index.
    /// </summary>
    readonly List<FsmState<PedController>> states = [];

    PedController owner = null!;
    Fsm<PedController>? fsm;
    int? shown;

    /// <summary>True once the other client has reported any state but walking.</summary>
    bool hasTold;

    public PedStateBase? CurrentState => fsm?.CurrentState as PedStateBase;

    /// <summary>True if the current state allows a weapon or item in the hands.</summary>
    public bool CanOccupyHandsState => CurrentState?.LeavesHandsFree ?? true;

    /// <summary>
    /// True if the other client lets its player stagger after a blow. In all other states the player stays as reported, for example sitting
    /// or wounded.
    /// </summary>
    public bool CanStagger => CurrentState is PedMoveState or PedGunFightState or PedCrouchState or PedStaggerState or PedShovedState;

    /// <summary>Seconds in which the other client must confirm an expected state.</summary>
    const float Patience = 1;

    PedStateBase? expected;
    double expectedUntil;

    /// <summary>Enters a state that the other client will report in a moment. Until then its earlier state is ignored.</summary>
    public void Expect<T>() where T : PedStateBase
    {
        fsm?.ChangeState<T>();
        expected = CurrentState;
        expectedUntil = Time.Now + Patience;
    }

    /// <summary>Enters a state for a reason that the other client doesn't report.</summary>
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

    /// <summary>
    /// Returns the reported state. A player who already sat in a vehicle when first seen doesn't report it again, so the seat decides.
    /// </summary>
    int FindState()
    {
        var told = owner.Data?.TransformQueue?.StateId ?? owner.Data?.Action?.StateId ?? 0;
        hasTold |= told >> MainStateShift != 0;
        return hasTold || owner.DrivingComp.Seat is not { } seat || owner.Transform.Parent != seat.Transform ? told
            : states.FindIndex(seat.seatIndex == 0 ? static state => state is PedDrivingCarState
                : static state => state is PedPassengerCarState)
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
