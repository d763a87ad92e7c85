namespace CitySim.Police;

/// <summary>
/// State of a patrol car: it follows the lanes to the player, drives straight at the player, stands beside the player, or drives home.
/// </summary>
public enum ChaseState { Chase, Follow, Stop, Leave }
