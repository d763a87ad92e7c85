using Engine.Drawing;

namespace Engine.Physics;

/// Stands upright around a centre; a sphere when it is no higher than wide.
public readonly record struct Capsule(float Radius, float Height)
{
    internal float HalfLength => Math.Max(Height / 2 - Radius, 0);

    public static Capsule Sphere(float radius) => new(radius, 2 * radius);

    public Bounds At(Vector3 center) => Bounds.Around(center, new Vector3(2 * Radius, Math.Max(Height, 2 * Radius), 2 * Radius));
}
