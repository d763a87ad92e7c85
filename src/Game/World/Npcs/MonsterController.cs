using Engine.Animation;
using Engine.Physics;
using Veyra.Config;
using Veyra.Protocol;

namespace Veyra.World.Npcs;

/// <summary>
/// An NPC of the server: a person or an animal. The server decides what the NPC does; reactions to the local player are shown at once and
/// reported.
/// </summary>
public sealed class MonsterController : Controller
{
    /// <summary>The FastReflexType values that this NPC reacts to.</summary>
    readonly HashSet<int> fastReflexTypeSet = [];
    bool isArmed;

    public override EntityType EntityType => EntityType.Npc;

    public NpcData? Data { get; private set; }

    public Npc? NpcCreatorCfg { get; private set; }

    public ConfigEnum.MonsterType MonsterType { get; private set; }

    public bool IsHumanoid => NpcCreatorCfg?.isHumanoid ?? false;

    /// <summary>
    /// True if the local player is the player nearest to the NPC. That player's client reports events around the NPC that the server can't
    /// detect.
    /// </summary>
    public bool IsMasterClient => Data?.MonsterInfo is { MasterEntity: not 0 } info && info.MasterEntity == DataManager.PlayerEntityId;

    public bool IsDead => Data?.BaseStatus?.IsDead ?? false;

    /// <summary>
    /// Address of the movement with which the NPC dies, if the server has chosen one. Null for the usual movement and while the NPC lives.
    /// </summary>
    public string? ExecutedAnimation => Data?.ServerAnimStateData is { MonsterState: NpcState.Death, AnimId: var id }
        && ConfigLoader.MonsterAnimationMap.TryGetValue(id, out var row) ? row.baseLayer : null;

    public IReadOnlySet<int> FastReflexTypeSet => fastReflexTypeSet;

    public CapsuleCollider? Collider { get; private set; }

    public BodyPartsMap? BodyPartsMap { get; private set; }

    public DefaultFace? Face { get; private set; }

    public LookAtIk? LookAtIK { get; private set; }

    public EventComp EventComp { get; private set; } = null!;

    public UnifyAnimationComp UnifyAnimationComp { get; private set; } = null!;

    public MonsterAnimationComp AnimationComp { get; private set; } = null!;

    public MonsterDialogueComp DialogueComp { get; private set; } = null!;

    public MonsterTransformComp TransformComp { get; private set; } = null!;

    public MonsterFsmComp FsmComp { get; private set; } = null!;

    public MonsterSyncStateComp SyncStateComp { get; private set; } = null!;

    /// <summary>Animates dogs and birds, which have no states and don't speak. Null for people.</summary>
    public AnimalComp? AnimalComp { get; private set; }

    /// <summary>The component that aims and fires the NPC's gun. Null until the NPC gets its first gun.</summary>
    public MonsterGunFightComp? GunFightComp { get; private set; }

    internal void RefreshShown()
    {
        if (BodyPartsMap.Alive() is { } model)
            model.Object.IsActive = !MonsterManager.IsRootHidden;
    }

    protected override async Task OnInit(BaseData data)
    {
        await base.OnInit(data);
        Data = (NpcData)data;
        SetNetId(data.EntityId);
        var info = Data.MonsterInfo!;
        MonsterType = (ConfigEnum.MonsterType)info.MonsterType;
        if (ConfigLoader.NpcMap.TryGetValue(info.NpcCreatorId, out var row))
            fastReflexTypeSet.UnionWith((NpcCreatorCfg = row).fastReflexList);
        else
            MLog.Error?.Log(LogModule.Monster + "MonsterController OnInit: NpcCreatorId:" + info.NpcCreatorId + " not found");
        Collider = Get<CapsuleCollider>();
        BodyPartsMap = Object.GetInChildren<BodyPartsMap>();
        Face = BodyPartsMap?.Get<DefaultFace>();
        RefreshShown();
        LookAtIK = Object.GetInChildren<LookAtIk>();
        Get<LayerPlayer>()?.RestsUnseen = true;
        EventComp = this.AddComp<EventComp>()!;
        EventComp.Subscribe(EntityEventId.OnHit, (way, _) => FlinchComp.Show(this, way, BodyPartType.Trunk));
        this.AddComp<GASComp>();
        if (!IsHumanoid)
        {
            SyncStateComp = this.AddComp<MonsterSyncStateComp>()!;
            TransformComp = this.AddComp<MonsterTransformComp>()!;
            AnimalComp = this.AddComp<AnimalComp>();
            return;
        }
        // Makes traffic brake for the NPC and pedestrians walk around it.
        Object.GetOrAdd<RuntimeEntityAuthoring>().Type = NpcType.Npc;
        this.AddComp<AudioComp>();
        this.AddComp<HitInfoComp>();
        this.AddComp<ColliderOperateComp>()!.SetLayerCollidersActive(Layers.Mask("PlayerBones"), false);
        UnifyAnimationComp = this.AddComp<UnifyAnimationComp>()!;
        UnifyAnimationComp.ChangeAnimationsByNpcConfig(info.NpcCreatorId);
        AnimationComp = this.AddComp<MonsterAnimationComp>()!;
        SyncStateComp = this.AddComp<MonsterSyncStateComp>()!;
        TransformComp = this.AddComp<MonsterTransformComp>()!;
        FsmComp = this.AddComp<MonsterFsmComp>()!;
        DialogueComp = this.AddComp<MonsterDialogueComp>()!;
        this.AddComp<MonsterChatterComp>();
        this.AddComp<MonsterHoldComp>();
        Data.ServerAnimStateData!.Listen<int>(DataSignalType.MoodBubbleTypeUpdate, OnMoodBubbleTypeUpdate);
        if (BodyPartsMap == null || Data.BaseInfo is not { } person)
            return;
        BodyPartsMap.SetGender(person.Gender == 1 ? ConfigEnum.Gender.Male : ConfigEnum.Gender.Female);
        await BodyPartsMap.SetOpenLod(true);
        var parts = person.PartList.Values.Select(static part => ((ConfigEnum.AvatarPartType)part.PartId, part.ItemId));
        await BodyPartsMap.ApplyPartList([.. parts]);
    }

    protected override void OnUpdate(float deltaTime)
    {
        BodyPartsMap.Alive()?.CheckLod(NetId);
        if (!isArmed && Data!.EquipProto is { WeaponList.Count: > 0 })
        {
            // Weapon components are added late, because few NPCs ever have a gun.
            isArmed = true;
            this.AddComp<WeaponComp>();
            this.AddComp<FlinchComp>();
            GunFightComp = this.AddComp<MonsterGunFightComp>();
        }
    }

    protected override void OnDispose()
    {
        if (Data is { IsDisposed: false, ServerAnimStateData: { } told })
            told.UnListen<int>(DataSignalType.MoodBubbleTypeUpdate, OnMoodBubbleTypeUpdate);
        AvatarBodyPartsCenter.Remove(NetId);
        // Defeated NPCs disappear in a flash of light.
        if (Data is { BaseStatus.IsDead: true })
            EffectManager.PlayWithAutoFree("Effects/Vanish.prefab", position: Transform.Position, limitNum: 6).Forget();
    }

    void OnMoodBubbleTypeUpdate(int type)
    {
        if (ConfigLoader.NpcMoodBubbleMap.TryGetValue(type, out var row))
            EventManager.SendEvent(NpcEvents.ShowBubbleTip, this, row.path, Data!.ServerAnimStateData!.MoodBubbleDuration);
    }
}
