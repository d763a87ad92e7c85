using Engine.Drawing;

namespace Engine.Physics;

/// <summary>An upright capsule. If its height isn't greater than its diameter, it is a sphere.</summary>
public readonly record struct Capsule(float Radius, float Height)
{
    internal float HalfLength => Math.Max(Height / 2 - Radius, 0);

    public static Capsule Sphere(float radius) => new(radius, 2 * radius);

    public Bounds At(Vector3 center) => Bounds.Around(center, new Vector3(2 * Radius, Math.Max(Height, 2 * Radius), 2 * Radius));
}
