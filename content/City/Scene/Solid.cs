namespace City.Scene;

/// <summary>A collider in the space of its model: a box, or an upright capsule if it has a radius.</summary>
sealed record Solid(Vector3 Center, Vector3 Size, float Radius = 0)
{
    /// <summary>Placeholder for a collider that is as large as the prop's mesh.</summary>
    internal static readonly Solid Whole = new(default, default);

    internal static Solid Box(Bounds bounds) => new(bounds.Center, bounds.Size);

    internal static Solid Post(float radius, float height) =>
        new(new Vector3(0, height / 2, 0), new Vector3(radius * 2, height, radius * 2), radius);
}
