namespace CitySim.Crowd;

/// <summary>How people get past cars: not at all, by a search on the navigation mesh, or round the corners of the nearest car.</summary>
public enum ObstacleAvoidanceType { Disabled, CalcNavPath, LocalAvoidance }
