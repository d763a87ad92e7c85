/*
 * Tells in a damage report whether a player, an NPC or a networked object attacked.
 */
namespace Veyra.World.Combat;

public enum AttackerType { Player, Npc, NetObject }
