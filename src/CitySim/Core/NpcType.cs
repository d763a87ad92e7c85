/*
 * Tells apart the kinds of people on foot.
 */
namespace CitySim.Core;

/// <summary>
/// Default comes first, so a zeroed component holds it.
/// </summary>
public enum NpcType { Default, Player, Pedestrian, Npc }
