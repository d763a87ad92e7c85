using Engine.Animation;
using Engine.Physics;
using Veyra.Stage.Audio.Emitters;
using static Veyra.Config.ConfigConst;

namespace Veyra.World.Player;

/// The local player. His components do everything that he can do.
public sealed partial class PlayerController : BasePlayerController
{
    /// Metres a second.
    public float crouchSpeed = 1.5f;

    public float moveAnimationRatio = 1.2f;

    /// Seconds by which his body becomes solid, or stops being so.
    const float TriggerDelay = 0.2f;

    HiddenBody? hiddenBody;
    int triggerChanges;
    float speed = 1;

    public override EntityType EntityType => EntityType.Player;

    /// Factor on every speed on foot.
    public float MoveSpeed => speed * StruckComp.Pace;

    public CharacterMotor Motor { get; private set; } = null!;

    public CapsuleCollider Capsule { get; private set; } = null!;

    public EventComp EventComp { get; private set; } = null!;

    public PlayerInputComp InputComp { get; private set; } = null!;

    public PlayerTransformComp TransformComp { get; private set; } = null!;

    public PlayerAnimationComp AnimationComp { get; private set; } = null!;

    public PlayerFsmComp FsmComp { get; private set; } = null!;

    public PlayerMoveComp MoveComp { get; private set; } = null!;

    public WaterDetectionComp WaterDetectionComp { get; private set; } = null!;

    public GlobalDataComp GlobalDataComp { get; private set; } = null!;

    public PlayerStaminaComp PlayerStaminaComp { get; private set; } = null!;

    public WeaponComp WeaponComp { get; private set; } = null!;

    public PlayerGunFightComp GunFightComp { get; private set; } = null!;

    public MeleeComp MeleeComp { get; private set; } = null!;

    public StruckComp StruckComp { get; private set; } = null!;

    public PlayerThrownComp ThrownComp { get; private set; } = null!;

    public HoldComp HoldComp { get; private set; } = null!;

    public InteractCompNew InteractCompNew { get; private set; } = null!;

    public PlayerGetOnVehicleComp PlayerGetOnVehicleComp { get; private set; } = null!;

    public PlayerNewInteractComp PlayerNewInteractComp { get; private set; } = null!;

    public PlayerTimelineComp TimelineComp { get; private set; } = null!;

    public FallDamageComp FallDamageComp { get; private set; } = null!;

    /// What his body tells while it is animated.
    public AnimationEvents? AnimationEvents { get; private set; }

    /// What he plays together with something in the world, for others who show it.
    public string? CurrentInteractTransitionPath { get; private set; }

    public bool IsDrivingCarAsDriver => Data?.PersonStatus is { IsDriving: true, VehicleSeatIndex: 0 };

    public bool IsDrivingCarAsPassenger => Data?.PersonStatus is { IsDriving: true, VehicleSeatIndex: not 0 };

    public override bool IsWalking => InputComp is { CurMoveState: PlayerInputComp.MoveState.Walk or PlayerInputComp.MoveState.Idle };

    // What the controls on the screen ask before they act.
    public bool IsCanMove => IsFree;
    public bool IsCanFire => IsFree;
    public bool IsCanCrouch => IsFree;
    public bool IsCanJump => IsFree;
    public bool IsCanOpenHandheldWheel => IsFree;
    public bool IsCanDodge => IsFree;
    public bool IsCanReload => IsFree;
    public bool IsCanAim => IsFree;
    public bool IsCanOpenAdPocket => IsFree;
    public bool IsCanInteract => IsFree && FsmComp?.CurrentState is not NearDeadState;

    /// He doesn't help anybody up, and doesn't lie about.
    bool IsFree => FsmComp?.CurrentState is not (RevivalState or RagdollState);

    public override void SetPosition(Vector3 position)
    {
        Motor.SetPosition(position);
        Motor.SetGroundSolvingActivation(true);
    }

    public void SetRotation(System.Numerics.Quaternion rotation) => Motor.SetRotation(rotation);

    /// Null when it is over. Others must hear that, and of an empty text they hear nothing.
    public void SetCurrentInteractTransitionPath(string? path) => CurrentInteractTransitionPath = path ?? "None";

    /// Through a sight, close by or in a film he would be in the way.
    public void SetHidden(object hider, bool isHidden) => hiddenBody?.Set(hider, isHidden);

    /// A moment later; the last call within that moment counts.
    public void SetColliderIsTrigger(bool isTrigger)
    {
        MLog.Debug?.Log(LogModule.Player + " PlayerController SetPlayerColliderIsTrigger  isTrigger = " + isTrigger);
        SetColliderIsTriggerDelayed(isTrigger, ++triggerChanges).Forget();
    }

    protected override async Task OnInit(BaseData data)
    {
        Data = data as PlayerData;
        SetNetId(data.EntityId);
        hiddenBody = new HiddenBody(Object);
        await base.OnInit(data);
        Motor = Object.GetOrAdd<CharacterMotor>();
        Capsule = Object.GetOrAdd<CapsuleCollider>();
        AnimationEvents = Get<AnimationEvents>();
        Object.GetOrAdd<AudioTag>().Tags = AudioTags.Player;

        EventComp = this.AddComp<EventComp>()!;
        this.AddComp<ActorComp>();
        this.AddComp<GASComp>();
        InputComp = this.AddComp<PlayerInputComp>()!;
        TransformComp = this.AddComp<PlayerTransformComp>()!;
        this.AddComp<HitInfoComp>();
        StruckComp = this.AddComp<StruckComp>()!;
        this.AddComp<FlinchComp>();
        WeaponComp = this.AddComp<WeaponComp>()!;
        GunFightComp = this.AddComp<PlayerGunFightComp>()!;
        this.AddComp<StreamingNavmeshComp>();
        AnimationComp = this.AddComp<PlayerAnimationComp>()!;
        InteractCompNew = this.AddComp<InteractCompNew>()!;
        FsmComp = this.AddComp<PlayerFsmComp>()!;
        this.AddComp<PlayerForceOnCarComp>();
        MoveComp = this.AddComp<PlayerMoveComp>()!;
        this.AddComp<AudioComp>();
        this.AddComp<VoiceComp>();
        this.AddComp<CombatComp>();
        this.AddComp<MoveToComp>();
        this.AddComp<ColliderOperateComp>()!.SetLayerCollidersActive(Layers.Mask("PlayerBones"), false);
        PlayerGetOnVehicleComp = this.AddComp<PlayerGetOnVehicleComp>()!;
        ThrownComp = this.AddComp<PlayerThrownComp>()!;
        PlayerNewInteractComp = this.AddComp<PlayerNewInteractComp>()!;
        HoldComp = this.AddComp<HoldComp>()!;
        TimelineComp = this.AddComp<PlayerTimelineComp>()!;
        MeleeComp = this.AddComp<MeleeComp>()!;
        GlobalDataComp = this.AddComp<GlobalDataComp>()!;
        this.AddComp<PlayerForceOffCarComp>();
        WaterDetectionComp = this.AddComp<WaterDetectionComp>()!;
        this.AddComp<BodyEffectsComp>();
        PlayerStaminaComp = this.AddComp<PlayerStaminaComp>()!;
        FallDamageComp = this.AddComp<FallDamageComp>()!;
        Motor.SetPositionAndRotation(Transform.Position, Transform.Rotation);
        Dress();
        Data?.Listen<int>(DataSignalType.GASAttributeAdd, OnGASAttributeChange);
        Data?.Listen<int>(DataSignalType.GASAttributeUpdate, OnGASAttributeChange);
        Data?.Listen<int>(DataSignalType.GASAttributeRemove, OnGASAttributeRemove);
        ChangeSpeed(true);
        FsmComp.InitData();
    }

    protected override void OnLateUpdate() => hiddenBody?.Refresh();

    protected override void OnDispose()
    {
        base.OnDispose();
        Data?.UnListen<int>(DataSignalType.GASAttributeAdd, OnGASAttributeChange);
        Data?.UnListen<int>(DataSignalType.GASAttributeUpdate, OnGASAttributeChange);
        Data?.UnListen<int>(DataSignalType.GASAttributeRemove, OnGASAttributeRemove);
    }

    protected override void OnEnable() => EventManager.Subscribe(PlayerEvents.PlayerCanInput, OnPlayerCanInput);

    protected override void OnDisable() => EventManager.Unsubscribe(PlayerEvents.PlayerCanInput, OnPlayerCanInput);

    void OnGASAttributeChange(int key)
    {
        if (key == GameplayFlag.GAS_ATTRIBUTE_UNIT_LOCOMOTION_MOVEMENTSPEED)
            ChangeSpeed(false);
    }

    void OnGASAttributeRemove(int key)
    {
        if (key == GameplayFlag.GAS_ATTRIBUTE_UNIT_LOCOMOTION_MOVEMENTSPEED)
            ChangeSpeed(true);
    }

    /// The server counts in hundredths. At first, and without an order of its own, his usual speed holds.
    void ChangeSpeed(bool isInit)
    {
        var attributes = Data?.GASData?.Attributes;
        var told = isInit ? null : attributes?.GetValueOrDefault(GameplayFlag.GAS_ATTRIBUTE_UNIT_LOCOMOTION_MOVEMENTSPEED);
        told ??= attributes?.GetValueOrDefault(GameplayFlag.GAS_ATTRIBUTE_UNIT_LOCOMOTION_MOVEMENTSPEED_CURRENT);
        speed = (float)((told?.CurrentValue ?? 100) / 100);
    }

    async Task SetColliderIsTriggerDelayed(bool isTrigger, int change)
    {
        for (var waited = 0f; waited < TriggerDelay; waited += Time.Delta)
            await Frame.Next();
        if (change != triggerChanges || Capsule.Alive() is not { } capsule)
            return;
        MLog.Debug?.Log(LogModule.Player + " PlayerController SetPlayerColliderIsTriggerDelayed  isTrigger = " + isTrigger);
        capsule.IsTrigger = isTrigger;
    }

    /// While something else moves him, the ground doesn't.
    void OnPlayerCanInput(bool value) => Motor.Alive()?.SetGroundSolvingActivation(value);
}
