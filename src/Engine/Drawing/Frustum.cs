using System.Runtime.CompilerServices;

namespace Engine.Drawing;

/// What a camera can see: six planes that point inwards, left, right, bottom, top, near, far.
[InlineArray(6)]
public struct Frustum
{
    Plane first;

    /// From a matrix that takes the world to clip space with depths from 0 to 1, whichever end is near.
    public static Frustum From(in Matrix4x4 m)
    {
        var x = new Vector4(m.M11, m.M21, m.M31, m.M41);
        var y = new Vector4(m.M12, m.M22, m.M32, m.M42);
        var z = new Vector4(m.M13, m.M23, m.M33, m.M43);
        var w = new Vector4(m.M14, m.M24, m.M34, m.M44);
        var frustum = new Frustum();
        ReadOnlySpan<Vector4> planes = [w + x, w - x, w + y, w - y, w - z, z];
        for (var i = 0; i < 6; i++)
            frustum[i] = Plane.Normalize(new Plane(planes[i]));
        return frustum;
    }

    /// A box that touches counts as seen.
    public readonly bool Sees(in Bounds box) => Sees(box.Center, box.Size / 2);

    public readonly bool Sees(Vector3 center, Vector3 half)
    {
        foreach (ref readonly var plane in this)
            if (Plane.DotCoordinate(plane, center) + Vector3.Dot(Vector3.Abs(plane.Normal), half) < 0)
                return false;
        return true;
    }

    public readonly bool Sees(Vector3 center, float radius)
    {
        foreach (ref readonly var plane in this)
            if (Plane.DotCoordinate(plane, center) + radius < 0)
                return false;
        return true;
    }
}
