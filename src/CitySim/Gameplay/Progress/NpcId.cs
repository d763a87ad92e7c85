/*
 * Characters a player can own; JSON stores them as numbers, by order.
 */
namespace CitySim.Gameplay.Progress;

public enum NpcId { Gangster, PoliceMan }
