/*
 * Connects an entity's ability record with the actor system, through subscriptions that OnAdd
 * makes and OnClear takes back. Flag and behaviour signals only ensure that an ActorComp exists,
 * which then listens for itself once it has an actor. New effects go to GASEffectManager, while
 * their start and end stages go through Tell to the actors of this entity and of the target.
 */
using Veyra.Base.Authored;

namespace Veyra.World.Abilities;

/// <summary>
/// Listens to the abilities that the server gives to an entity, and passes their effects on to the actors and to <see
/// cref="GASEffectManager"/>.
/// </summary>
public sealed class GASComp : Comp
{
    GASData? data;

    protected override void OnAdd(ICompOwner owner)
    {
        data = ((NetEntity)owner).BaseData?.GASData;
        // An entity that already has its actors needs no signal to create them.
        if (!owner.HasComp<ActorComp>())
        {
            data?.Listen<int>(DataSignalType.GASGameplayFlagAdd, OnAbility);
            data?.Listen<int>(DataSignalType.GASBehaviorAdd, OnAbility);
            // The handlers only react to later signals, so abilities that the record already holds
            // are checked here.
            if (data is { GameplayFlags.Count: > 0 } or { Behaviors.Count: > 0 })
                MakeActors();
        }
        data?.Listen<ulong>(DataSignalType.GASEffectAdd, OnNew);
        data?.Listen<ulong>(DataSignalType.GASEffectStartStage, OnStart);
        data?.Listen<ulong>(DataSignalType.GASEffectEndStage, OnEnd);
    }

    protected override void OnClear()
    {
        if (data is { IsDisposed: false })
        {
            data.UnListen<int>(DataSignalType.GASGameplayFlagAdd, OnAbility);
            data.UnListen<int>(DataSignalType.GASBehaviorAdd, OnAbility);
            data.UnListen<ulong>(DataSignalType.GASEffectAdd, OnNew);
            data.UnListen<ulong>(DataSignalType.GASEffectStartStage, OnStart);
            data.UnListen<ulong>(DataSignalType.GASEffectEndStage, OnEnd);
        }
        data = null;
    }

    /// <summary>Adds the component for actors when the entity gets its first ability. Most pedestrians never get one.</summary>
    ActorComp? MakeActors() => Owner?.GetOrAddComp<ActorComp>();

    void OnAbility(int _) => MakeActors();

    void OnNew(ulong id)
    {
        if (Find(id) is { } context)
            GASEffectManager.Execute(context);
    }

    void OnStart(ulong id) => Tell(id, EffectStageType.Start);

    void OnEnd(ulong id) => Tell(id, EffectStageType.End);

    void Tell(ulong id, EffectStageType stage)
    {
        if (Find(id) is not { } context)
            return;
        MakeActors()?.OnEffect(context, stage, EffectTargetType.Caster);
        // An entity that targets itself is told once, as the caster, so its hooks for the target
        // side don't run.
        if (NetEntityManager.Query(context.Target.EntityId) is { } target && !ReferenceEquals(target, Owner))
            target.GetComp<GASComp>()?.MakeActors()?.OnEffect(context, stage, EffectTargetType.Target);
    }

    GASContextData? Find(ulong id)
    {
        var context = data?.Contexts.GetValueOrDefault(id);
        if (context == null)
            MLog.Error?.Log(LogModule.GAS + "GASComp: unknown effect " + id);
        return context;
    }
}
