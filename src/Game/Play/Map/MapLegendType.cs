/*
 * Kinds of map mark, by which widgets choose picking and cards.
 */
namespace Veyra.Play.Map;

public enum MapLegendType { Static, Server, Player, Ped, House, Mission, Vehicle, Custom, Npc, CustomStatic, WantedPlayer, Play }
