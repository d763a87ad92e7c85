using System.Numerics;
using Veyra.Mirrors;
using Veyra.Protocol;

namespace Veyra.World.Player;

/// <summary>Runs the local player's states. The index of a state in the list is its number for the server and other clients.</summary>
public sealed class PlayerFsmComp : Comp, ICharacterControllable, IUpdate, IFixedUpdate, ILateUpdate
{
    /// <summary>Tolerance in metres for feet that stand side by side, so that the choice of the leading foot is stable.</summary>
    const float Even = 0.01f;

    readonly List<FsmState<PlayerController>> states = [];
    PlayerController owner = null!;
    Fsm<PlayerController>? fsm;
    bool areHandsFree = true;

    public FsmState<PlayerController>? CurrentState => fsm?.CurrentState;

    /// <summary>The state before the current one.</summary>
    public FsmState<PlayerController>? LastState { get; private set; }

    /// <summary>True if the hands may hold a weapon or an item.</summary>
    public bool CanOccupyHandsState => areHandsFree && !KeepsHandsEmpty;

    /// <summary>True while the player tries on clothes, which a gun or an item in the hands would cover.</summary>
    public bool KeepsHandsEmpty { get; set; }

    /// <summary>True if the left hand may be placed on a two-handed weapon.</summary>
    public bool IKAvailable { get; set; } = true;

    /// <summary>Id of the current move in the table ActionMap, for other clients.</summary>
    public int CurrentSkillId { get; private set; }

    /// <summary>The last collision of a vehicle with the player, as reported by the server.</summary>
    public CrashData? Crash { get; private set; }

    /// <summary>Number of the state in the upper 16 bits, and of its sub-state in the lower 16.</summary>
    public int StateId => states.IndexOf(CurrentState!) << 16 | ((CurrentState as PlayerStateBase)?.GetSubStateId() ?? 0);

    public void InitData()
    {
        owner.InputComp.SetCanOpenPhone(true);
        fsm!.Start<MoveState>();
    }

    /// <summary>Changes the state. All changes must use this method.</summary>
    public void ChangeState<T>() where T : FsmState<PlayerController>
    {
        LastState = CurrentState;
        if (GetState<T>() is PlayerStateBase next)
            SetCanOccupyHandsState(next.LeavesHandsFree);
        owner.InputComp.SetCanOpenPhone(true);
        fsm?.ChangeState<T>();
        EventManager.SendEvent(PlayerEvents.PlayerStateChanged, CurrentState);
        ClientOperationUtility.AddOperation(ClientOperationEnum.ChangeState, states.FindIndex(static state => state is T));
    }

    public void SetCanOccupyHandsState(bool value)
    {
        areHandsFree = value;
        IKAvailable = value;
    }

    public void SetSkillId(int id) => CurrentSkillId = id;

    /// <summary>Writes the state into the upload. Passive states aren't reported by this client.</summary>
    public void PrepareDataForUpload(ActionClient upload, CustomActionClient custom)
    {
        if (CurrentState?.IsPassive() != false)
            return;
        upload.SetStateId(StateId);
        upload.SetShowItemStateId(owner.GlobalDataComp.ShowItemStateId);
        custom.SetActionMapID(CurrentSkillId);
        custom.SetPoseClipPath(owner.GlobalDataComp.PoseClipPath);
        custom.SetPoseDataID(owner.GlobalDataComp.PoseDataID);
        custom.SetInteractTransitionPath(owner.CurrentInteractTransitionPath);
    }

    public void BeHit(CrashData crash)
    {
        // If the player is already flying, this client noticed the collision before the driver's report arrived.
        if (CurrentState is null or DeadState or NearDeadState or VehicleStateBase or CrashState { IsFlying: true })
            return;
        Crash = crash;
        if (CrashState.IsHard(crash.Speed))
            ChangeState<CrashState>();
    }

    /// <summary>Returns the side from which the victim is pushed.</summary>
    public static ShovedDirection GetShovedDirection(Transform attacker, Transform victim)
    {
        var way = attacker.Position - victim.Position;
        return Vector3.Dot(way with { Y = 0 }, victim.Forward) > 1e-5f ? ShovedDirection.Front : ShovedDirection.Back;
    }

    public T? GetState<T>() where T : FsmState<PlayerController>
    {
        foreach (var state in states)
            if (state.GetType() == typeof(T))
                return (T)state;
        MLog.Error?.Log(LogModule.Player + "GetState failed!");
        return null;
    }

    public void OnUpdate(float dt)
    {
        FollowServer();
        owner.AnimationComp.SetLeftInFront(AheadOf("LeftFoot") >= AheadOf("RightFoot") - Even);
        fsm?.Update(dt);
    }

    public void OnFixedUpdate() => fsm?.FixedUpdate();

    public void OnLateUpdate() => fsm?.LateUpdate();

    public void UpdateRotation(PlayerMoveComp comp, ref Quaternion rotation, float deltaTime) =>
        (CurrentState as ICharacterControllable)?.UpdateRotation(comp, ref rotation, deltaTime);

    public void UpdateVelocity(PlayerMoveComp comp, ref Vector3 velocity, float deltaTime) =>
        (CurrentState as ICharacterControllable)?.UpdateVelocity(comp, ref velocity, deltaTime);

    public void AfterCharacterUpdate(PlayerMoveComp comp, float deltaTime) =>
        (CurrentState as ICharacterControllable)?.AfterCharacterUpdate(comp, deltaTime);

    protected override void OnAdd(ICompOwner owner)
    {
        this.owner = (PlayerController)owner;
        states.AddRange(
        [
            Create<MoveState>(), Create<ActionJumpState>(), Create<FallingState>(), Create<GunFightState>(), Create<CrouchState>(),
            Create<GetOnCarState>(),
            Create<PassengerGetOffCarState>(), Create<DriverGetOffCarState>(), Create<DrivingCarState>(), Create<PassengerCarState>(),
            Create<JumpOutOfCarState>(),
            Create<DeadState>(), Create<InteractState>(), Create<RollState>(), Create<RevivalState>(), Create<PlayerShovedState>(),
            Create<NearDeadState>(),
            Create<PoseState>(), Create<ShowItemState>(), Create<CrashState>(), Create<ThrownState>(), Create<HideState>(),
            Create<Rigidize1State>(),
            Create<Rigidize2State>(), Create<Rigidize3State>(), Create<NewInteractState>(), Create<AnimationSynchInteractState>(),
            Create<HairStoreState>(),
            Create<SurfCarState>(), Create<FallOffSurfCarState>(), Create<RagdollState>(), Create<HoldUpState>(), Create<SwimmingState>(),
        ]);
        fsm = Fsm<PlayerController>.Create(this.owner, states);

        static T Create<T>() where T : FsmState<PlayerController>, new() => FsmState<PlayerController>.Create<T>();
    }

    protected override void OnClear()
    {
        fsm?.Dispose();
        fsm = null;
        LastState = null;
        KeepsHandsEmpty = false;
        CurrentSkillId = 0;
        SetCanOccupyHandsState(true);
        states.Clear();
    }

    /// <summary>Enters the states that the server decides: dead, wounded, or reviving another player.</summary>
    void FollowServer()
    {
        if (DataManager.Player is not { } player || CurrentState is DeadState)
            return;
        if (player.BaseStatus is { IsDead: true })
            Force<DeadState>("玩家进入状态===死亡状态");
        else if (player.RevivalData is { DeadStamp: not 0 })
            Force<NearDeadState>("玩家进入状态===濒死状态");
        else if (player.RevivalData is { EndStamp: not 0, State: RevivalStateProto.RevivalOther })
            Force<RevivalState>("玩家进入状态===救援状态");
    }

    void Force<T>(string words) where T : FsmState<PlayerController>
    {
        if (CurrentState is T)
            return;
        MLog.Info?.Log(LogModule.Player + words);
        ChangeState<T>();
    }

    float AheadOf(string foot) =>
        owner.AnimationComp.LayerPlayer.Bone(foot) is { } bone
        ? Vector3.Dot(bone.Position - owner.Transform.Position, owner.Transform.Forward) : 0;
}
