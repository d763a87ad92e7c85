/*
 * Kinds of events that ActorEvent matches against the actors' hooks.
 */
namespace Veyra.World.Abilities;

enum InternalActorEventType { TriggerTimer, Effect, Flag, GASCmdExecute, Behavior, TriggerClientEvent }
