namespace CitySim.Roads;

/// <summary>
/// A point of a path. Its speed limit (metres per second), driving direction, allowed groups and whether cars appear hold up to the next
/// point.
/// </summary>
public record struct RouteNodeData(Vector3 Position, float SpeedLimit, bool IsBackwards = false, bool IsSpawn = false,
    TrafficGroupType Groups = TrafficGroupType.Road);
