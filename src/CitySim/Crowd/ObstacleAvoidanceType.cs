namespace CitySim.Crowd;

/// How people get past cars: not at all, by a way on the ground that leads round all that stands there, or past the corners of
/// the next one.
public enum ObstacleAvoidanceType { Disabled, CalcNavPath, LocalAvoidance }
