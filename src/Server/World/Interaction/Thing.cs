using System.Collections.Immutable;
using Veyra.Protocol;
using static Veyra.Config.ConfigConst;

namespace Veyra.Server.World;

/// Something that players use, open or take, and what others hear of it. Its flags say what can be done with it.
sealed class Thing : SceneEntity
{
    /// Metres from which one is told of a thing that is seen, and of one that only can be used; who knows it keeps it a little longer.
    const float Sight = 100, Touch = 30, Further = 20;

    const ulong UseBehavior = 1, Protection = 2;

    readonly SceneObjectUpdate news = new();
    bool hasNews;

    internal Thing(ulong entity, ThingKind kind, Vector3 place, float turn, int item = 0) : base(entity)
    {
        Kind = kind;
        Item = item;
        Place = Home = place;
        State = new SceneObjectUpdate
        {
            EntityId = entity,
            Transform = new TransformSnapShot { Position = World.Scene.Of(place), Rotate = new() { Y = turn } },
            Object = new ObjectSnapShot { CfgId = kind.Id },
            EditorInfo = new EditorInfo { EditorGuid = kind.Guid, AssetFlagId = item > 0 ? item : kind.AssetFlag },
            GasInfo = new GASProto
            {
                BehaviorList = { new GASBehaviorInfo
                    { UniqueId = UseBehavior, InteractableBehaviorInfo = new() { InteractableDistance = kind.Reach } } },
                // A list that says nothing changes nothing, so there is always one in it.
                ContextList = { new GASContextProto { SelfId = UseBehavior, CfgId = GameplayFlag.GAS_BEHAVIOR_INTERACTABLE } },
            },
        };
        foreach (var flag in kind.Flags)
            State.GasInfo.GameplayFlagList.Add(new GameplayFlagProto { Flag = flag, Stack = 1 });
        news.EntityId = entity;
        if (!(kind.Health > 0))
            return;
        Vitals = new Vitals(kind.Health);
        State.BaseStatus = new BaseStatus();
        State.ObjectStatus = new DestructibleObjectStatus { CanUse = true };
        Vitals.Changed += _ => TellHealth();
    }

    internal override Vitals? Vitals { get; }

    internal ThingKind Kind { get; }

    internal Vector3 Home { get; }

    /// What lies there to be taken; 0 for all else.
    internal int Item { get; }

    /// <summary>What an appraisal has shown of it.</summary>
    internal ImmutableArray<Trait> Traits { get; set; } = [];

    internal SceneObjectUpdate State { get; }

    /// Who is busy with it, since when, and with which command; 0 for a seat.
    internal (Citizen Who, double Since, int Command)? Use { get; private set; }

    /// Universe time at which it is closed and full again, or at which it is cleared away.
    internal double ChangesAt { get; set; } = double.MaxValue;

    /// The role that has dropped it.
    internal ulong DroppedBy { get; init; }

    /// <summary>It is cleared away in the end, and never filled again.</summary>
    internal bool IsPassing { get; init; }

    internal override bool IsStirring => hasNews;

    internal bool Has(int flag) => State.GasInfo!.GameplayFlagList.Exists(one => one.Flag == flag);

    internal void Set(int flag, bool isOn)
    {
        if (Has(flag) == isOn)
            return;
        var flags = State.GasInfo!.GameplayFlagList;
        if (isOn)
            flags.Add(new GameplayFlagProto { Flag = flag, Stack = 1 });
        else
            flags.RemoveAt(flags.FindIndex(one => one.Flag == flag));
        Tell();
    }

    /// Over somebody's head, in flight or on the ground. What others see of the first, his record says.
    internal void Move(Vector3 place, Vector3 turn, bool isTold = true)
    {
        Place = place;
        World.Scene.Set(State.Transform!.Position!, place);
        World.Scene.Set(State.Transform.Rotate!, turn);
        if (!isTold)
            return;
        news.Transform = State.Transform;
        hasNews = true;
    }

    /// 0 for nobody.
    internal void SetHolder(ulong entity)
    {
        State.HoldupInfo = news.HoldupInfo = new HoldUpInfo { HoldUpList = { new HoldUpProto { HoldByEntity = entity } } };
        hasNews = true;
    }

    /// Of somebody on a stage.
    internal void Perform(DancerTimelineProto dance)
    {
        State.TimelineControllerInfo = news.TimelineControllerInfo = dance;
        hasNews = true;
    }

    /// An effect that somebody has on it. The games of all who see it know what that does.
    internal void Affect(ulong id, int effect, ulong by)
    {
        State.GasInfo!.ContextList.Add(new GASContextProto
        {
            SelfId = id, InstanceType = GASInstanceType.Effect, CfgId = effect, CasterEntity = by, HostEntity = Entity,
            Target = new GASTargetProto { TargetType = GASTargetType.Entity, Entity = Entity },
        });
        State.GasInfo.EffectList.Add(new GASEffectInfo { UniqueId = id, PassedStageList = { (int)GASEffectStageType.Start } });
        Tell();
    }

    /// Who comes later doesn't hear of it any more.
    internal void EndEffect(ulong id)
    {
        var (contexts, effects) = (State.GasInfo!.ContextList, State.GasInfo.EffectList);
        contexts.RemoveAt(contexts.FindIndex(context => context.SelfId == id));
        effects.RemoveAt(effects.FindIndex(effect => effect.UniqueId == id));
        Tell();
    }

    internal void Begin(Citizen who, double now, int command)
    {
        Use = (who, now, command);
        Set(GameplayFlag.ENTITY_FEATURE_TEST_INTERACTING, true);
    }

    internal void Free()
    {
        Use = null;
        Set(GameplayFlag.ENTITY_FEATURE_TEST_INTERACTING, false);
    }

    /// <summary>The role that alone may take it, and until when, in universe time; null for everybody.</summary>
    internal (ulong Role, double Until)? KeptFor { get; private set; }

    /// <summary>Until then only he may take it. Games know him by his entity.</summary>
    internal void Keep(Citizen finder, double until)
    {
        Release();
        KeptFor = (finder.Role.Id, until);
        State.GasInfo!.ContextList.Add(new GASContextProto
            { SelfId = Protection, CfgId = GameplayFlag.GAS_BEHAVIOR_NORMAL_PICKUPPROTECTION, CasterEntity = finder.Entity });
        Tell();
    }

    /// <summary>Everybody may take it.</summary>
    internal void Release()
    {
        KeptFor = null;
        var contexts = State.GasInfo!.ContextList;
        if (contexts.FindIndex(static context => context.SelfId == Protection) is >= 0 and var place)
            contexts.RemoveAt(place);
        Tell();
    }

    internal override bool IsSeenFrom(Vector3 eye, bool isKnown)
    {
        var far = (Kind.HasLooks || Item > 0 ? Sight : Touch) + (isKnown ? Further : 0);
        return Vector3.DistanceSquared(eye, Place) <= far * far;
    }

    internal override void Write(FrameDataUpdate frame, bool isWhole)
    {
        if (isWhole || hasNews)
            frame.ObjectList.ApplyOneData(isWhole ? State : news);
    }

    internal override void ForgetNews()
    {
        hasNews = false;
        (news.Transform, news.HoldupInfo, news.GasInfo, news.TimelineControllerInfo) = (null, null, null, null);
        (news.BaseStatus, news.ObjectStatus, news.SupplyInfo) = (null, null, null);
    }

    /// <summary>Each stage of damage takes the same share of its health. A wreck serves nobody.</summary>
    void TellHealth()
    {
        var stages = Kind.DamageStages ?? [];
        var stage = stages.Length - (int)Math.Ceiling(Vitals!.Health / Vitals.Most * (stages.Length + 1)) + 1;
        State.ObjectStatus = news.ObjectStatus = new DestructibleObjectStatus
            { DamageStageId = stage > 0 && !Vitals.IsDead ? stages[stage - 1] : 0, CanUse = !Vitals.IsDead };
        State.BaseStatus = news.BaseStatus = new BaseStatus { IsDead = Vitals.IsDead };
        foreach (var flag in Kind.Flags)
            Set(flag, !Vitals.IsDead);
        hasNews = true;
    }

    /// <summary>Whoever has had his supplies here isn't offered them again.</summary>
    internal bool Supply(ulong account)
    {
        State.SupplyInfo ??= new SupplyInfo();
        if (State.SupplyInfo.UsedAccountList.Contains(account))
            return false;
        State.SupplyInfo.UsedAccountList.Add(account);
        news.SupplyInfo = State.SupplyInfo;
        return hasNews = true;
    }

    void Tell()
    {
        news.GasInfo = State.GasInfo;
        hasNews = true;
    }
}
