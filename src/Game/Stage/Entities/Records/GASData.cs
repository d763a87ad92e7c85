/*
 * Holds an entity's flags, effects and contexts and turns the server's full lists into signals for
 * what was added, changed or removed. UpdateContext replaces the contexts, and TellBehaviors looks
 * behaviours up in them, so the contexts have to be updated first. An empty list leaves the
 * contexts alone, but it removes all flags or effects. OnReset clears everything without signals.
 */
using Veyra.Protocol;

namespace Veyra.Stage.Entities;

public partial class GASData
{
    /// <summary>Number of times that each gameplay flag is set on the entity. Flags that aren't set are missing.</summary>
    public Dictionary<int, int> GameplayFlags { get; } = [];

    /// <summary>Effects by their unique ID.</summary>
    public Dictionary<ulong, GASEffectData> Effects { get; } = [];

    /// <summary>Running abilities, effects and behaviours by their ID.</summary>
    public Dictionary<ulong, GASContextData> Contexts { get; } = [];

    /// <summary>ID of the latest ability that offers commands, or 0.</summary>
    public int InteractAbilityId { get; set; }

    /// <summary>ID of the first behaviour that can be used from a distance, or 0.</summary>
    public ulong InteractBehaviorUniqueId { get; set; }

    /// <summary>
    /// Replaces all contexts. An empty list means that nothing has changed. If an ID appears twice, its first entry is used.
    /// </summary>
    void UpdateContext(PBList<GASContextProto> list)
    {
        if (list.Count == 0)
            return;
        Contexts.Clear();
        for (var i = 0; i < list.Count; i++)
        {
            var context = list[i];
            if (Contexts.ContainsKey(context.SelfId))
                continue;
            // Without a target, the context gets the default type, entity 0 and the default
            // position.
            var target = new GASTargetData(context.Target?.TargetType ?? default, context.Target?.Entity ?? 0,
                context.Target?.Position.ToVec3() ?? default);
            Contexts[context.SelfId] = new GASContextData(
                context.InstanceType, context.CfgId, context.CasterEntity, context.HostEntity, target, context.From, context.To,
                context.SelfId);
        }
    }

    void UpdateGameplayFlag(PBList<GameplayFlagProto> list)
    {
        for (var i = 0; i < list.Count; i++)
        {
            var flag = list[i].Flag;
            var stack = list[i].Stack;
            // A stack of 0 means that the flag isn't set. It is skipped here, and the loop below
            // removes the flag if it was known.
            if (stack == 0)
                continue;
            var isKnown = GameplayFlags.TryGetValue(flag, out var earlier);
            // Stored before the signal, which carries only the flag, so that handlers can read the
            // new stack. If flag 5 has stack 1 and the list holds 5 with 3 and 8 with 1, the
            // signals are Increase for 5 and Add for 8. An equal stack sends nothing.
            GameplayFlags[flag] = stack;
            if (!isKnown)
                Notify(DataSignalType.GASGameplayFlagAdd, flag);
            else if (stack != earlier)
                Notify(stack > earlier ? DataSignalType.GASGameplayFlagIncrease : DataSignalType.GASGameplayFlagDecrease, flag);
        }
        // Dictionary allows Remove during enumeration in modern .NET, but not the addition of
        // keys, so a handler of the signal below mustn't cause a new flag to be added.
        foreach (var flag in GameplayFlags.Keys)
            if (!list.Has(flag, static (one, flag) => one.Flag == flag && one.Stack != 0))
            {
                GameplayFlags.Remove(flag);
                Notify(DataSignalType.GASGameplayFlagRemove, flag);
            }
    }

    /// <summary>
    /// The last ability in the list with interaction data wins. If none has any, the earlier ID
    /// stays, and the signal is sent in either case.
    /// </summary>
    void TellInteraction(PBList<GASAbilityInfo> list)
    {
        for (var i = 0; i < list.Count; i++)
            if (list[i].InteractAbilityInfo != null)
                InteractAbilityId = list[i].AbilityId;
        Notify(DataSignalType.GASUpdateInteractAbility);
    }

    void UpdateEffect(PBList<GASEffectInfo> list)
    {
        for (var i = 0; i < list.Count; i++)
        {
            var info = list[i];
            var id = info.UniqueId;
            var isNew = !Effects.TryGetValue(id, out var effect);
            if (isNew)
            {
                Effects[id] = effect = Create<GASEffectData>();
                // Sent before the effect receives its data, so handlers find the record in Effects
                // but can't read the new values yet.
                Notify(DataSignalType.GASEffectAdd, id);
            }
            // The stages are read before and after the update, so that each is signalled only when
            // it appears. If a new effect arrives with both stages, the signals are Add, Start and
            // End, in that order.
            var isStarted = effect!.Has(GASEffectStageType.Start);
            var isEnded = effect.Has(GASEffectStageType.End);
            effect.UpdateData(info);
            if (!isStarted && effect.Has(GASEffectStageType.Start))
                Notify(DataSignalType.GASEffectStartStage, id);
            if (!isEnded && effect.Has(GASEffectStageType.End))
                Notify(DataSignalType.GASEffectEndStage, id);
        }
        foreach (var (id, effect) in Effects)
            if (!list.Has(id, static (info, id) => info.UniqueId == id))
            {
                Effects.Remove(id);
                effect.Dispose();
                // By now the record is disposed and gone from Effects, so handlers have only the
                // ID to work with.
                Notify(DataSignalType.GASEffectRemove, id);
            }
    }

    void TellBehaviors(PBList<GASBehaviorInfo> list)
    {
        for (var i = 0; i < list.Count; i++)
        {
            var info = list[i];
            // The signal carries the CfgId from the context, not the unique ID. It is sent on each
            // call for every listed behaviour that has a context, without a check whether it is
            // new.
            if (Contexts.TryGetValue(info.UniqueId, out var context))
                Notify(DataSignalType.GASBehaviorAdd, context.CfgId);
            // Only fills an empty slot, so the first interactable behaviour stays chosen in later
            // calls until the ID is set back to 0, as OnReset does.
            if (info.InteractableBehaviorInfo != null && InteractBehaviorUniqueId == 0)
                InteractBehaviorUniqueId = info.UniqueId;
        }
    }

    partial void OnReset()
    {
        // The effects are disposed while the dictionary still lists them, since Clear alone would
        // only drop the references.
        foreach (var effect in Effects.Values)
            effect.Dispose();
        Effects.Clear();
        GameplayFlags.Clear();
        Contexts.Clear();
        InteractAbilityId = 0;
        InteractBehaviorUniqueId = 0;
    }
}
