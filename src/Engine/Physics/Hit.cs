namespace Engine.Physics;

/// Where a query met a collider. The normal points out of it; a sweep that starts inside has distance 0 and no normal.
public readonly record struct Hit(Vector3 Point, Vector3 Normal, float Distance, Collider Collider);
