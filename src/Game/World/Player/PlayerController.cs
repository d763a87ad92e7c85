/*
 * Builds the local player from a motor, a capsule and many components, and gives other code access
 * to them. OnInit waits for the base class, adds the components, takes over the pose, listens to
 * the player's data and sets the first speed. After that, the class mostly passes calls on:
 * positions and rotations go to the motor, visibility goes to the hidden body, and changes of the
 * speed attribute end in ChangeSpeed. Listeners on the data last until disposal, while the input
 * event is only heard while the component is enabled.
 */
using Engine.Animation;
using Engine.Physics;
using Veyra.Stage.Audio.Emitters;
using static Veyra.Config.ConfigConst;

namespace Veyra.World.Player;

/// <summary>The local player's character. Its components implement all abilities.</summary>
public sealed partial class PlayerController : BasePlayerController
{
    /// <summary>Speed in metres per second while crouching.</summary>
    public float crouchSpeed = 1.5f;

    public float moveAnimationRatio = 1.2f;

    /// <summary>Seconds before a change of the collider takes effect.</summary>
    const float TriggerDelay = 0.2f;

    HiddenBody? hiddenBody;
    /// <summary>
    /// Number of the latest call of SetColliderIsTrigger. A delayed change compares its own number
    /// with this one to learn whether it is outdated.
    /// </summary>
    int triggerChanges;
    /// <summary>
    /// 1 is the normal speed, which the server expresses as 100.
    /// </summary>
    float speed = 1;

    public override EntityType EntityType => EntityType.Player;

    /// <summary>Factor for all speeds on foot.</summary>
    public float MoveSpeed => speed * StruckComp.Pace;

    /// <summary>
    /// Null until OnInit has come past its first await, in spite of the type. The same holds for
    /// the capsule and the components below.
    /// </summary>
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

    /// <summary>Receives the events of the body's animations.</summary>
    public AnimationEvents? AnimationEvents { get; private set; }

    /// <summary>Animation of the current interaction, which other clients show as well; "None" after it has ended.</summary>
    public string? CurrentInteractTransitionPath { get; private set; }

    /// <summary>
    /// IsDriving is also true for passengers, so the seat decides: seat 0 is the driver's, and seat
    /// 2 makes the player a passenger. Without data both properties are false.
    /// </summary>
    public bool IsDrivingCarAsDriver => Data?.PersonStatus is { IsDriving: true, VehicleSeatIndex: 0 };

    public bool IsDrivingCarAsPassenger => Data?.PersonStatus is { IsDriving: true, VehicleSeatIndex: not 0 };

    /// <summary>
    /// Standing idle counts as walking too. False as long as there is no InputComp.
    /// </summary>
    public override bool IsWalking => InputComp is { CurMoveState: PlayerInputComp.MoveState.Walk or PlayerInputComp.MoveState.Idle };

    // Conditions for the buttons of the on-screen controls.
    public bool IsCanMove => IsFree;
    /// <summary>
    /// True also before FsmComp exists, because a missing state is neither of the two that IsFree
    /// rules out. The other conditions share this.
    /// </summary>
    public bool IsCanFire => IsFree;
    public bool IsCanCrouch => IsFree;
    public bool IsCanJump => IsFree;
    public bool IsCanOpenHandheldWheel => IsFree;
    public bool IsCanDodge => IsFree;
    public bool IsCanReload => IsFree;
    public bool IsCanAim => IsFree;
    public bool IsCanOpenAdPocket => IsFree;
    /// <summary>
    /// A player near death keeps the other buttons but can't interact.
    /// </summary>
    public bool IsCanInteract => IsFree && FsmComp?.CurrentState is not NearDeadState;

    /// <summary>False while the player revives another player or lies knocked over.</summary>
    bool IsFree => FsmComp?.CurrentState is not (RevivalState or RagdollState);

    public override void SetPosition(Vector3 position)
    {
        Motor.SetPosition(position);
        // OnPlayerCanInput may have switched the ground off while something else moved the player.
        // Without this line the motor would find no ground at the new place.
        Motor.SetGroundSolvingActivation(true);
    }

    /// <summary>
    /// The turn shows at once, because the motor bypasses interpolation by default. A rotation that
    /// isn't finite or is all zeros is refused with an error in the log.
    /// </summary>
    public void SetRotation(System.Numerics.Quaternion rotation) => Motor.SetRotation(rotation);

    /// <summary>Puts a player who is high in the air on the ground below, or into the water above it.</summary>
    internal void ComeDown()
    {
        // Both are distances in metres from the start of the ray, 1 m above the player's position.
        // With the player at a height of 10, ground at 7.5 is 3.5 away and the player is put down;
        // ground at 8.5 is 2.5 away and nothing happens. Without ground within 1000 m the player
        // also stays. Water 4 m deep puts the player 4 m above its bed, and a negative depth
        // counts as 0.
        const float deep = 3, highest = 1000;
        if (PhysicsWorld.Ray(Transform.Position + Vector3.UnitY, -Vector3.UnitY, out var ground, highest, VehicleManager.GroundLayers,
            TriggerRule.Ignore) && ground.Distance > deep)
            Motor.SetPosition(ground.Point + Vector3.UnitY * Math.Max(WaterDetectionComp.DepthAt(ground.Point), 0));
    }

    /// <summary>Sets the interaction's animation; null ends it. The end is stored as "None", because empty strings aren't sent.</summary>
    public void SetCurrentInteractTransitionPath(string? path) => CurrentInteractTransitionPath = path ?? "None";

    /// <summary>Hides the player's body, for example while looking through a scope or in a cutscene.</summary>
    public void SetHidden(object hider, bool isHidden) => hiddenBody?.Set(hider, isHidden);

    /// <summary>Makes the collider a trigger, or solid again, after a short delay. Only the last call within the delay counts.</summary>
    public void SetColliderIsTrigger(bool isTrigger)
    {
        MLog.Debug?.Log(LogModule.Player + " PlayerController SetPlayerColliderIsTrigger  isTrigger = " + isTrigger);
        // The number is raised before the wait starts, which makes all earlier changes that are
        // still waiting outdated.
        SetColliderIsTriggerDelayed(isTrigger, ++triggerChanges).Forget();
    }

    protected override async Task OnInit(BaseData data)
    {
        // Null if the data is of another type, which is why later uses of it check for null.
        Data = data as PlayerData;
        SetNetId(data.EntityId);
        // Calls of SetHidden before this line have no effect.
        hiddenBody = new HiddenBody(Object);
        await base.OnInit(data);
        Motor = Object.GetOrAdd<CharacterMotor>();
        Capsule = Object.GetOrAdd<CapsuleCollider>();
        AnimationEvents = Get<AnimationEvents>();
        Object.GetOrAdd<AudioTag>().Tags = AudioTags.Player;

        // Components are added one after another, and each property is set only when its line has
        // run. A component that reads another one while it is being added therefore needs that one
        // further up. Check this before changing the order.
        EventComp = this.AddComp<EventComp>()!;
        // The second argument is ignored: the flinch is shown on the trunk wherever the hit
        // landed.
        EventComp.Subscribe(EntityEventId.OnHit, (way, _) => FlinchComp.Show(this, way, BodyPartType.Trunk));
        this.AddComp<ActorComp>();
        this.AddComp<GASComp>();
        InputComp = this.AddComp<PlayerInputComp>()!;
        TransformComp = this.AddComp<PlayerTransformComp>()!;
        this.AddComp<HitInfoComp>();
        StruckComp = this.AddComp<StruckComp>()!;
        this.AddComp<FlinchComp>();
        this.AddComp<PlayerShieldComp>();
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
        // TavroManager sets the transform from the motor's pose in each step, so the motor must
        // start from where the transform is now. Otherwise an older pose in the motor would pull
        // the player back.
        Motor.SetPositionAndRotation(Transform.Position, Transform.Rotation);
        Dress();
        // An added and an updated attribute are handled alike; a removed one needs its own
        // handler, which goes back to the base value.
        Data?.Listen<int>(DataSignalType.GASAttributeAdd, OnGASAttributeChange);
        Data?.Listen<int>(DataSignalType.GASAttributeUpdate, OnGASAttributeChange);
        Data?.Listen<int>(DataSignalType.GASAttributeRemove, OnGASAttributeRemove);
        ChangeSpeed(true);
        // Comes last, when the components, the pose and the speed are in place.
        FsmComp.InitData();
    }

    protected override void OnLateUpdate() => hiddenBody?.Refresh();

    protected override void OnDispose()
    {
        base.OnDispose();
        // Mirrors the three Listen calls in OnInit with the same handlers. A listener left behind
        // would still be called for a disposed player.
        Data?.UnListen<int>(DataSignalType.GASAttributeAdd, OnGASAttributeChange);
        Data?.UnListen<int>(DataSignalType.GASAttributeUpdate, OnGASAttributeChange);
        Data?.UnListen<int>(DataSignalType.GASAttributeRemove, OnGASAttributeRemove);
    }

    /// <summary>
    /// The event can arrive before OnInit has created the motor, so the handler checks for it.
    /// </summary>
    protected override void OnEnable() => EventManager.Subscribe(PlayerEvents.PlayerCanInput, OnPlayerCanInput);

    protected override void OnDisable() => EventManager.Unsubscribe(PlayerEvents.PlayerCanInput, OnPlayerCanInput);

    void OnGASAttributeChange(int key)
    {
        if (key == GameplayFlag.GAS_ATTRIBUTE_UNIT_LOCOMOTION_MOVEMENTSPEED)
            ChangeSpeed(false);
    }

    void OnGASAttributeRemove(int key)
    {
        // Passing true skips the server's own value, so the result doesn't depend on whether the
        // removed attribute can still be looked up.
        if (key == GameplayFlag.GAS_ATTRIBUTE_UNIT_LOCOMOTION_MOVEMENTSPEED)
            ChangeSpeed(true);
    }

    /// <summary>
    /// Sets the speed factor. The server sends it in hundredths. The base value applies at the start and when the server removes its own.
    /// </summary>
    void ChangeSpeed(bool isInit)
    {
        var attributes = Data?.GASData?.Attributes;
        // The value is looked up in three stages: the server's own attribute, unless isInit is
        // set, then the base attribute, then 100. A value of 200 gives a factor of 2, and no
        // attributes at all give 1.
        var told = isInit ? null : attributes?.GetValueOrDefault(GameplayFlag.GAS_ATTRIBUTE_UNIT_LOCOMOTION_MOVEMENTSPEED);
        told ??= attributes?.GetValueOrDefault(GameplayFlag.GAS_ATTRIBUTE_UNIT_LOCOMOTION_MOVEMENTSPEED_CURRENT);
        speed = (float)((told?.CurrentValue ?? 100) / 100);
    }

    async Task SetColliderIsTriggerDelayed(bool isTrigger, int change)
    {
        // Adds up whole frames, so the wait is usually a little longer than the delay: at 0.03 s a
        // frame it ends after 7 frames, at 0.21 s.
        for (var waited = 0f; waited < TriggerDelay; waited += Time.Delta)
            await Frame.Next();
        // If call 5 asks for a trigger and call 6 for a solid collider within the delay, the first
        // finds 6 here and gives up. The capsule may also have gone during the wait.
        if (change != triggerChanges || Capsule.Alive() is not { } capsule)
            return;
        MLog.Debug?.Log(LogModule.Player + " PlayerController SetPlayerColliderIsTriggerDelayed  isTrigger = " + isTrigger);
        capsule.IsTrigger = isTrigger;
    }

    /// <summary>Ignores the ground while something else moves the player.</summary>
    void OnPlayerCanInput(bool value) => Motor.Alive()?.SetGroundSolvingActivation(value);
}
