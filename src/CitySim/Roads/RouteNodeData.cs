namespace CitySim.Roads;

/// A point of a path. The limit, in metres per second, holds from here on.
public record struct RouteNodeData(Vector3 Position, float SpeedLimit);
