namespace Engine.Physics;

/// <summary>
/// Result of a query. The normal points away from the collider. If a sweep starts inside a collider, the distance is 0 and the normal is
/// zero.
/// </summary>
public readonly record struct Hit(Vector3 Point, Vector3 Normal, float Distance, Collider Collider);
