namespace CitySim.Roads.Records;

/// <summary>
/// A point of a path, whose values hold up to the next point. A speed limit of 0 means the city's limit, and null groups mean all that may
/// use the path. If no point of a path is marked as a spawn point, cars appear everywhere on it.
/// </summary>
public readonly record struct Waypoint(Vector3 Position, float SpeedLimit = 0, bool IsSpawn = false, bool IsBackwards = false,
    TrafficGroupType? Groups = null);
