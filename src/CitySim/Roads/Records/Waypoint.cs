namespace CitySim.Roads.Records;

/// A speed limit of 0 means that of the city.
public readonly record struct Waypoint(Vector3 Position, float SpeedLimit = 0, bool IsSpawn = false, bool IsBackwards = false,
    TrafficGroupType? Groups = null);
