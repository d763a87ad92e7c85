namespace CitySim.Roads;

/// A point of a path. The limit, in metres per second, holds from here on, and so does the way in which cars roll.
public record struct RouteNodeData(Vector3 Position, float SpeedLimit, bool IsBackwards = false);
