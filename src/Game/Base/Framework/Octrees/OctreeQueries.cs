using System.Numerics;
using Engine.Drawing;

namespace Veyra.Base.Framework;

/// Everything that touches a box.
struct BoxQuery<T>(Bounds wanted, List<T> found) : IOctreeQuery<T>
{
    public readonly bool IsOver => false;

    public readonly bool Touches(in Bounds box) => box.Touches(wanted);

    public readonly void Take(T item) => found.Add(item);
}

/// Everything within a distance of a point.
struct NearQuery<T>(Vector3 position, float distance, List<T> found) : IOctreeQuery<T>
{
    public readonly bool IsOver => false;

    public readonly bool Touches(in Bounds box) =>
        Vector3.DistanceSquared(position, Vector3.Clamp(position, box.Min, box.Max)) <= distance * distance;

    public readonly void Take(T item) => found.Add(item);
}

/// Everything that a ray meets within a distance along it, widened to all sides.
struct RayQuery<T>(Ray ray, float length, float width, List<T> found) : IOctreeQuery<T>
{
    public readonly bool IsOver => false;

    public readonly bool Touches(in Bounds box)
    {
        // A point is measured from the line itself, so that the distance is round and not square.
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

/// Everything that a camera can see.
struct FrustumQuery<T>(Frustum frustum, List<T> found) : IOctreeQuery<T>
{
    public readonly bool IsOver => false;

    public readonly bool Touches(in Bounds box) => frustum.Sees(box);

    public readonly void Take(T item) => found.Add(item);
}
