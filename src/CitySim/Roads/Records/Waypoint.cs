namespace CitySim.Roads.Records;

/// What stands here holds up to the next one: the speed limit, 0 for that of the city; whether cars appear there, which they do everywhere on
/// a path without marks; and who may drive there, null for all who may use the path.
public readonly record struct Waypoint(Vector3 Position, float SpeedLimit = 0, bool IsSpawn = false, bool IsBackwards = false,
    TrafficGroupType? Groups = null);
