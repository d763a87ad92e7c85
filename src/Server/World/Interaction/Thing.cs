using System.Collections.Immutable;
using Veyra.Protocol;
using static Veyra.Config.ConfigConst;

namespace Veyra.Server.World;

/// <summary>Something that players use, open or take. Its flags determine which commands it offers.</summary>
sealed class Thing : SceneEntity
{
    /// <summary>Distance in metres within which a visible thing appears for clients.</summary>
    const float Sight = 100;

    /// <summary>Distance in metres within which clients are told of a thing that has no model of its own and can only be used.</summary>
    const float Touch = 30;

    /// <summary>Additional metres before a thing disappears again, so that it doesn't flicker at the border.</summary>
    const float Further = 20;

    /// <summary>Number of the behaviour by which players use the thing.</summary>
    const ulong UseBehavior = 1;

    /// <summary>Number of the behaviour that reserves a thing for its finder.</summary>
    const ulong Protection = 2;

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
                // Clients ignore empty lists, so this one always has an entry.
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

    /// <summary>Original place, to which a box returns.</summary>
    internal Vector3 Home { get; }

    /// <summary>Item that a player gets by taking the thing; 0 if it can't be taken.</summary>
    internal int Item { get; }

    /// <summary>Properties that an appraisal has given the item.</summary>
    internal ImmutableArray<Trait> Traits { get; set; } = [];

    /// <summary>Complete state for clients that see the thing for the first time.</summary>
    internal SceneObjectUpdate State { get; }

    /// <summary>
    /// The player who uses the thing, the time of the beginning in seconds on the server's clock, and the command. The command is 0 for
    /// seats.
    /// </summary>
    internal (Citizen Who, double Since, int Command)? Use { get; private set; }

    /// <summary>Time on the server's clock, in seconds, at which the thing is closed and filled again, or disappears.</summary>
    internal double ChangesAt { get; set; } = double.MaxValue;

    /// <summary>The role that has dropped the item; 0 for none.</summary>
    internal ulong DroppedBy { get; init; }

    /// <summary>
    /// True if the thing goes back to the role that has dropped it instead of disappearing, as it would in the city and in loot runs.
    /// </summary>
    internal bool Returns { get; set; }

    /// <summary>True if the thing disappears after a while, instead of being filled again.</summary>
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

    /// <summary>
    /// Moves the thing. <paramref name="isTold"/> is false while a player carries it, since clients then place it by that player.
    /// </summary>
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

    /// <summary>Sets the entity that carries the thing; 0 for none.</summary>
    internal void SetHolder(ulong entity)
    {
        State.HoldupInfo = news.HoldupInfo = new HoldUpInfo { HoldUpList = { new HoldUpProto { HoldByEntity = entity } } };
        hasNews = true;
    }

    /// <summary>Plays a dance on a dancer's stage.</summary>
    internal void Perform(DancerTimelineProto dance)
    {
        State.TimelineControllerInfo = news.TimelineControllerInfo = dance;
        hasNews = true;
    }

    /// <summary>Adds an effect. Clients know what it does.</summary>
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

    /// <summary>Removes an effect, so that clients that see the thing later don't show it.</summary>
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

    /// <summary>The only role that may take the item, and until when, in seconds on the server's clock. Null if everybody may.</summary>
    internal (ulong Role, double Until)? KeptFor { get; private set; }

    /// <summary>Reserves the item for a player until the given time. Clients know the player by the entity.</summary>
    internal void Keep(Citizen finder, double until)
    {
        Release();
        KeptFor = (finder.Role.Id, until);
        State.GasInfo!.ContextList.Add(new GASContextProto
            { SelfId = Protection, CfgId = GameplayFlag.GAS_BEHAVIOR_NORMAL_PICKUPPROTECTION, CasterEntity = finder.Entity });
        Tell();
    }

    /// <summary>Lets everybody take the item.</summary>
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

    /// <summary>
    /// Tells clients the stage of damage; each stage takes an equal share of the health. A destroyed thing can't be used.
    /// </summary>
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

    /// <summary>Notes that an account has taken its supplies here. Returns false if it had already done so.</summary>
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
