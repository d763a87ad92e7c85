namespace CitySim.Roads;

/// A point of a path. From here on hold the limit, in metres per second, the way in which cars roll, who may drive there, and whether cars
/// appear there.
public record struct RouteNodeData(Vector3 Position, float SpeedLimit, bool IsBackwards = false, bool IsSpawn = false,
    TrafficGroupType Groups = TrafficGroupType.Road);
