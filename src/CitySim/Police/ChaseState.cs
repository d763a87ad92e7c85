namespace CitySim.Police;

/// What a patrol car does: follow along the lanes, go straight at him, stand beside him, or drive home.
public enum ChaseState { Chase, Follow, Stop, Leave }
