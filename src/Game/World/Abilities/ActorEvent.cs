using Veyra.Base.Authored;

namespace Veyra.World.Abilities;

/// <summary>Something that has happened to an entity and may trigger hooks of its actors.</summary>
readonly record struct ActorEvent(InternalActorEventType Type, int Id = 0, int Kind = 0, int Side = 0, string Name = "")
{
    /// <summary>
    /// Returns true if the event triggers the hook. Creation hooks are handled by <see cref="ActorComp.AddActor"/> instead.
    /// </summary>
    internal bool Answers(BaseActorHookEvent? hook) => hook switch
    {
        ActorHookEvent_Flag flag => Type == InternalActorEventType.Flag && flag.FlagItem.id == Id
            && (flag.FlagEventType == GameplayFlagEvent.Both || (int)flag.FlagEventType == Kind),
        ActorHookEvent_GASCmdExecute command => this == new ActorEvent(InternalActorEventType.GASCmdExecute,
            command.AbilityId.id, command.CommandId.id),
        ActorHookEvent_Effect effect => this == new ActorEvent(InternalActorEventType.Effect, effect.EffectId.id,
            (int)effect.EffectStageType,
            (int)effect.EffectTargetType),
        ActorHookEvent_TriggerTimer timer => this == new ActorEvent(InternalActorEventType.TriggerTimer, Name: timer.TimerKey),
        ActorHookEvent_Behavior behavior => this == new ActorEvent(InternalActorEventType.Behavior,
            behavior.BehaviorId.id, (int)behavior.BehaviorEvent),
        ActorHookEvent_TriggerClientEvent news => this == new ActorEvent(InternalActorEventType.TriggerClientEvent, news.ClientEventId.id),
        _ => false,
    };
}
