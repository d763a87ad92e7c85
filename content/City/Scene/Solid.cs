namespace City.Scene;

/// What bodies bump into, in the space of the model: a box, or an upright capsule when it has a radius.
sealed record Solid(Vector3 Center, Vector3 Size, float Radius = 0)
{
    /// Of a prop: the box around all that is drawn of it.
    internal static readonly Solid Whole = new(default, default);

    internal static Solid Box(Bounds bounds) => new(bounds.Center, bounds.Size);

    internal static Solid Post(float radius, float height) =>
        new(new Vector3(0, height / 2, 0), new Vector3(radius * 2, height, radius * 2), radius);
}
