using System.Numerics;
using Engine.Drawing;

namespace Veyra.Base.Framework;

/// <summary>Finds everything that touches a box.</summary>
struct BoxQuery<T>(Bounds wanted, List<T> found) : IOctreeQuery<T>
{
    public readonly bool IsOver => false;

    public readonly bool Touches(in Bounds box) => box.Touches(wanted);

    public readonly void Take(T item) => found.Add(item);
}

/// <summary>Finds everything within a distance of a point.</summary>
struct NearQuery<T>(Vector3 position, float distance, List<T> found) : IOctreeQuery<T>
{
    public readonly bool IsOver => false;

    public readonly bool Touches(in Bounds box) =>
        Vector3.DistanceSquared(position, Vector3.Clamp(position, box.Min, box.Max)) <= distance * distance;

    public readonly void Take(T item) => found.Add(item);
}

/// <summary>Finds everything that a thick ray hits within its length.</summary>
struct RayQuery<T>(Ray ray, float length, float width, List<T> found) : IOctreeQuery<T>
{
    public readonly bool IsOver => false;

    public readonly bool Touches(in Bounds box)
    {
        // Points are tested by their distance from the line, so that the ray is round and not square.
        if (width > 0 && box.Size == Vector3.Zero)
            return Vector3.Cross(ray.Direction, box.Min - ray.Origin).LengthSquared() <= width * width;
        var a = (box.Min - new Vector3(width) - ray.Origin) / ray.Direction;
        var b = (box.Max + new Vector3(width) - ray.Origin) / ray.Direction;
        var near = Vector3.Min(a, b);
        var far = Vector3.Max(a, b);
        var enter = MathF.Max(near.X, MathF.Max(near.Y, near.Z));
        var leave = MathF.Min(far.X, MathF.Min(far.Y, far.Z));
        return leave >= MathF.Max(enter, 0) && enter <= length;
    }

    public readonly void Take(T item) => found.Add(item);
}

/// <summary>Finds everything inside a camera's view.</summary>
struct FrustumQuery<T>(Frustum frustum, List<T> found) : IOctreeQuery<T>
{
    public readonly bool IsOver => false;

    public readonly bool Touches(in Bounds box) => frustum.Sees(box);

    public readonly void Take(T item) => found.Add(item);
}
