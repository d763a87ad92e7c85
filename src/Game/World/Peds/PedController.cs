using Engine.Physics;

namespace Veyra.World.Peds;

/// Another player. He is where the server says, and does what it says; nothing here moves him by itself.
public sealed class PedController : BasePlayerController
{
    /// Seconds by which his body becomes solid, or stops being so.
    const float TriggerDelay = 0.2f;

    /// <summary>Metres a second. Above this speed another player runs.</summary>
    const float FastestWalk = 2;

    int triggerChanges;
    bool isHidden;

    public override EntityType EntityType => EntityType.Ped;

    public CapsuleCollider? Collider { get; private set; }

    public EventComp EventComp { get; private set; } = null!;

    public PedTransformComp TransformComp { get; private set; } = null!;

    public PedAnimationComp AnimationComp { get; private set; } = null!;

    public PedFsmComp FsmComp { get; private set; } = null!;

    public PedDrivingComp DrivingComp { get; private set; } = null!;

    public override bool IsWalking => TransformComp is { Speed: < FastestWalk };

    /// Neither he nor all others are hidden.
    public bool IsShown => !isHidden && !PedManager.IsRootHidden;

    public void SetIsHidden(bool value)
    {
        isHidden = value;
        RefreshShown();
    }

    /// The player has driven into him, with so many kilometres an hour. He falls at once; his own game hears of it a moment later, and
    /// says how.
    internal void Strike(Transform vehicle, Vector3 way, float speed)
    {
        if (!CrashState.IsHard(speed) || FsmComp.CurrentState is PedDeadState)
            return;
        FsmComp.Expect<PedCrashState>();
        TransformComp.Throw(vehicle, CrashState.FlightOf(way, speed));
    }

    /// A moment later; the last call within that moment counts.
    public void SetColliderIsTrigger(bool isTrigger) => SetColliderIsTriggerDelayed(isTrigger, ++triggerChanges).Forget();

    internal void RefreshShown()
    {
        if (BodyPartsMap.Alive() is { } model)
            model.Object.IsActive = IsShown;
    }

    protected override async Task OnInit(BaseData data)
    {
        Data = data as PlayerData;
        if (Data == null)
        {
            MLog.Error?.Log(LogModule.Ped + "PedController.OnInit: PlayerData is null");
            return;
        }
        SetNetId(data.EntityId);
        await base.OnInit(data);
        Collider = Get<CapsuleCollider>();
        EventComp = this.AddComp<EventComp>()!;
        this.AddComp<GASComp>();
        this.AddComp<HitInfoComp>();
        TransformComp = this.AddComp<PedTransformComp>()!;
        AnimationComp = this.AddComp<PedAnimationComp>()!;
        DrivingComp = this.AddComp<PedDrivingComp>()!;
        FsmComp = this.AddComp<PedFsmComp>()!;
        this.AddComp<ColliderOperateComp>()!.SetLayerCollidersActive(Layers.Mask("PlayerBones"), false);
        this.AddComp<FlinchComp>();
        this.AddComp<WeaponComp>();
        this.AddComp<PedGunFightComp>();
        this.AddComp<PedThrownComp>();
        this.AddComp<PedHoldComp>();
        this.AddComp<PedHandComp>();
        this.AddComp<WaterDetectionComp>();
        this.AddComp<BodyEffectsComp>();
        this.AddComp<AudioComp>();
        this.AddComp<VoiceComp>();
        this.AddComp<PedTimelineComp>();
        Dress();
        SetIsHidden(false);
        BodyPartsMap?.SetOpenLod(true).Forget();
    }

    protected override void OnUpdate(float deltaTime) => BodyPartsMap.Alive()?.CheckLod(NetId);

    protected override void OnDispose()
    {
        base.OnDispose();
        triggerChanges++;
        AvatarBodyPartsCenter.Remove(NetId);
    }

    async Task SetColliderIsTriggerDelayed(bool isTrigger, int change)
    {
        for (var waited = 0f; waited < TriggerDelay; waited += Time.Delta)
            await Frame.Next();
        if (change == triggerChanges && Collider.Alive() is { } collider)
            collider.IsTrigger = isTrigger;
    }
}
