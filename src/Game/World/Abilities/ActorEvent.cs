using Veyra.Base.Authored;

namespace Veyra.World.Abilities;

/// Something that has happened to an entity, to which its actors may answer.
readonly record struct ActorEvent(InternalActorEventType Type, int Id = 0, int Kind = 0, int Side = 0, string Name = "")
{
    /// The creation of an actor is answered by whoever means that one; ActorComp knows.
    internal bool Answers(BaseActorHookEvent? hook) => hook switch
    {
        ActorHookEvent_Flag flag => Type == InternalActorEventType.Flag && flag.FlagItem.id == Id
            && (flag.FlagEventType == GameplayFlagEvent.Both || (int)flag.FlagEventType == Kind),
        ActorHookEvent_GASCmdExecute command => this == new ActorEvent(InternalActorEventType.GASCmdExecute, command.AbilityId.id, command.CommandId.id),
        ActorHookEvent_Effect effect => this == new ActorEvent(InternalActorEventType.Effect, effect.EffectId.id, (int)effect.EffectStageType,
            (int)effect.EffectTargetType),
        ActorHookEvent_TriggerTimer timer => this == new ActorEvent(InternalActorEventType.TriggerTimer, Name: timer.TimerKey),
        ActorHookEvent_Behavior behavior => this == new ActorEvent(InternalActorEventType.Behavior, behavior.BehaviorId.id, (int)behavior.BehaviorEvent),
        ActorHookEvent_TriggerClientEvent news => this == new ActorEvent(InternalActorEventType.TriggerClientEvent, news.ClientEventId.id),
        _ => false,
    };
}
