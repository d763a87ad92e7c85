using Veyra.Base.Authored;

namespace Veyra.World.Abilities;

/// <summary>Holds the actors of an entity and runs their hooks when flags, effects, behaviours, commands or timers change.</summary>
public sealed class ActorComp : Comp
{
    readonly List<Actor> actors = [];
    readonly Dictionary<int, Effect> effects = [];
    readonly Dictionary<string, ulong> timers = [];

    /// <summary>Running behaviours: instance id to config id. The server's notice of removal names only the instance.</summary>
    readonly Dictionary<ulong, int> behaviors = [];
    GASData? data;
    ulong lastId;

    public NetEntity? Host { get; private set; }

    public BlackBoardValue Blackboard { get; } = new();

    internal IReadOnlyList<Actor> Actors => actors;

    /// <summary>
    /// Adds an actor and raises the flags and behaviours that the entity already has. Returns null if the entity was removed while the
    /// model loaded.
    /// </summary>
    public async Task<Actor?> AddActor(ActorModelBase model, Actor? mount)
    {
        var (id, host) = (++lastId, Host);
        var isBodyOwn = model is SOCfgActorModelCharacter;
        var body = model switch
        {
            SOCfgActorModelCharacter character => await GASDataManager.GetModePrefabByFlag(character.CharacterAsset.id),
            SOCfgActorModelObject => host?.Object,
            _ => null,
        };
        if (host.Alive() == null || host != Host)
        {
            if (isBodyOwn)
                body?.Destroy();
            return null;
        }
        if (isBodyOwn && body != null)
        {
            body.Transform.SetParent(host!.Transform, keepWorldPose: false);
            body.Transform.LocalPosition = new Vector3(0, 2, 0);
        }
        var actor = new Actor(id, model, body, isBodyOwn);
        if (mount != null)
            actor.Mount(mount);
        actors.Add(actor);
        Listen();
        foreach (var hook in model.Hooks)
            if (hook.HookEvent is ActorHookEvent_ActorCreated created && Find(created.ActorIn, actor) == actor)
                Run(hook, actor);
        if (data != null)
            foreach (var flag in data.GameplayFlags.Keys)
                Tell(actor, new ActorEvent(InternalActorEventType.Flag, flag, (int)GameplayFlagEvent.Add));
        foreach (var behavior in behaviors.Values)
            Tell(actor, new ActorEvent(InternalActorEventType.Behavior, behavior, (int)BehaviorEvent.Add));
        return actor;
    }

    public void DestroyActor(ulong id)
    {
        if (actors.Find(actor => actor.Id == id) is not { } gone)
            return;
        actors.Remove(gone);
        gone.Destroy();
    }

    /// <summary>Stores the caster, target and host of the effect on the blackboard, then runs the matching hooks.</summary>
    internal void OnEffect(GASContextData context, EffectStageType stage, EffectTargetType side)
    {
        foreach (var actor in actors)
            foreach (var hook in actor.Model.Hooks)
                if (hook.HookEvent is ActorHookEvent_Effect effect && effect.EffectId.id == context.CfgId)
                {
                    Blackboard.SaveValue(effect.CasterEntity, context.CasterEntity);
                    Blackboard.SaveValue(effect.TargetEntity, context.Target.EntityId);
                    Blackboard.SaveValue(effect.HostEntity, context.HostEntity);
                    if (NetObjectManager.TryQuery(context.Target.EntityId, out var thing))
                        Blackboard.SaveValue(effect.TargetItemId, thing.AssetFlag);
                }
        Raise(new ActorEvent(InternalActorEventType.Effect, context.CfgId, (int)stage, (int)side));
    }

    /// <summary>Runs the hooks for an event that the server has sent to this entity.</summary>
    internal void OnClientEvent(int type) => Raise(new ActorEvent(InternalActorEventType.TriggerClientEvent, type));

    internal Actor? Find(ActorBlackboardActor who, Actor self) => who.ActionTarget switch
    {
        InternalActionTarget.Self => self,
        InternalActionTarget.Parent => self.Parent,
        InternalActionTarget.Custom => Blackboard.Get<Actor>(who.CustomTargetName),
        InternalActionTarget.Slot => Blackboard.Get<Actor>(NameOf(who.SlotType)),
        _ => null,
    };

    internal static string NameOf(ActorSlotType slot) => $"slot {slot}";

    /// <summary>Starts a timer. A running timer of the same name is replaced.</summary>
    internal void StartTimer(string name, float seconds, bool isRepeating)
    {
        StopTimer(name);
        timers[name] = isRepeating ? TimeWheelManager.Global.TimeLoop(seconds, Ring) : TimeWheelManager.Global.After(seconds, Ring);

        void Ring() => Raise(new ActorEvent(InternalActorEventType.TriggerTimer, Name: name));
    }

    internal void StopTimer(string name)
    {
        if (timers.Remove(name, out var timer))
            TimeWheelManager.Global.Remove(timer);
    }

    /// <summary>
    /// Stores a running effect under a number, by which it can be ended later. An earlier effect with the same number ends now.
    /// </summary>
    internal void Keep(int number, Effect effect)
    {
        EndEffect(number);
        if (Host == null)
            EffectManager.Free(effect);
        else
            effects[number] = effect;
    }

    internal void EndEffect(int number)
    {
        if (effects.Remove(number, out var effect))
            EffectManager.Free(effect);
    }

    protected override void OnAdd(ICompOwner owner)
    {
        Host = (NetEntity)owner;
        if (Host.Get<InitialActorConfig>() is { } initial)
            foreach (var model in initial.actorModelBaseList)
                AddActor(model, null).Forget();
    }

    protected override void OnClear()
    {
        Host = null;
        if (data is { IsDisposed: false })
        {
            data.UnListen<int>(DataSignalType.GASGameplayFlagAdd, OnFlagAdd);
            data.UnListen<int>(DataSignalType.GASGameplayFlagRemove, OnFlagRemove);
            data.UnListen<ulong, int>(DataSignalType.GASCmdExecute, OnCommand);
            data.UnListen<int>(DataSignalType.GASBehaviorAdd, OnBehaviorAdd);
            data.UnListen<ulong>(DataSignalType.GASBehaviorRemove, OnBehaviorRemove);
        }
        data = null;
        behaviors.Clear();
        foreach (var timer in timers.Values)
            TimeWheelManager.Global.Remove(timer);
        timers.Clear();
        foreach (var effect in effects.Values)
            EffectManager.Free(effect);
        effects.Clear();
        foreach (var actor in actors)
            actor.Destroy();
        actors.Clear();
        Blackboard.Release();
    }

    /// <summary>Subscribes to the entity's ability record. Called with the first actor, since most entities have none.</summary>
    void Listen()
    {
        if (data != null || Host?.BaseData?.GASData is not { } abilities)
            return;
        data = abilities;
        data.Listen<int>(DataSignalType.GASGameplayFlagAdd, OnFlagAdd);
        data.Listen<int>(DataSignalType.GASGameplayFlagRemove, OnFlagRemove);
        data.Listen<ulong, int>(DataSignalType.GASCmdExecute, OnCommand);
        data.Listen<int>(DataSignalType.GASBehaviorAdd, OnBehaviorAdd);
        data.Listen<ulong>(DataSignalType.GASBehaviorRemove, OnBehaviorRemove);
        foreach (var id in data.Behaviors.Keys)
            if (data.Contexts.TryGetValue(id, out var context))
                behaviors[id] = context.CfgId;
    }

    /// <summary>
    /// Raises an event for each new behaviour. The record sends this signal at every update, so known behaviours are skipped.
    /// </summary>
    void OnBehaviorAdd(int behavior)
    {
        foreach (var id in data!.Behaviors.Keys)
            if (data.Contexts.TryGetValue(id, out var context) && context.CfgId == behavior && behaviors.TryAdd(id, behavior))
                Raise(new ActorEvent(InternalActorEventType.Behavior, behavior, (int)BehaviorEvent.Add));
    }

    void OnBehaviorRemove(ulong id)
    {
        if (behaviors.Remove(id, out var behavior))
            Raise(new ActorEvent(InternalActorEventType.Behavior, behavior, (int)BehaviorEvent.Remove));
    }

    void OnFlagAdd(int flag) => Raise(new ActorEvent(InternalActorEventType.Flag, flag, (int)GameplayFlagEvent.Add));

    void OnFlagRemove(int flag) => Raise(new ActorEvent(InternalActorEventType.Flag, flag, (int)GameplayFlagEvent.Remove));

    void OnCommand(ulong running, int command)
    {
        if (data?.Contexts.GetValueOrDefault(running) is { } context)
            Raise(new ActorEvent(InternalActorEventType.GASCmdExecute, context.CfgId, command));
    }

    void Raise(in ActorEvent happened)
    {
        // Loops by index, because a hook may add actors.
        for (var i = 0; i < actors.Count; i++)
            Tell(actors[i], happened);
    }

    void Tell(Actor actor, in ActorEvent happened)
    {
        foreach (var hook in actor.Model.Hooks)
            if (happened.Answers(hook.HookEvent))
                Run(hook, actor);
    }

    void Run(ActorHook hook, Actor actor)
    {
        foreach (var action in hook.HookActions)
            ActorActions.Run(action, actor, this);
    }
}
