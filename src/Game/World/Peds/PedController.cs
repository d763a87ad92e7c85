using Engine.Physics;

namespace Veyra.World.Peds;

/// <summary>Another player's character. Follows the server's record; this client never controls it.</summary>
public sealed class PedController : BasePlayerController
{
    /// <summary>Seconds before a change of the collider takes effect.</summary>
    const float TriggerDelay = 0.2f;

    /// <summary>Speed in metres per second above which another player counts as running.</summary>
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

    /// <summary>True unless this player is hidden, or all other players are.</summary>
    public bool IsShown => !isHidden && !PedManager.IsRootHidden;

    public void SetIsHidden(bool value)
    {
        isHidden = value;
        RefreshShown();
    }

    /// <summary>
    /// Shows a hit by the local player's vehicle at once. The other client confirms a moment later how its player falls. The speed is in
    /// kilometres per hour.
    /// </summary>
    internal void Strike(Transform vehicle, Vector3 way, float speed)
    {
        if (!CrashState.IsHard(speed) || FsmComp.CurrentState is PedDeadState)
            return;
        FsmComp.Expect<PedCrashState>();
        TransformComp.Throw(vehicle, CrashState.FlightOf(way, speed));
    }

    /// <summary>Makes the collider a trigger, or solid again, after a short delay. Only the last call within the delay counts.</summary>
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
        EventComp.Subscribe(EntityEventId.OnHit, (way, _) => FlinchComp.Show(this, way, BodyPartType.Trunk));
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
