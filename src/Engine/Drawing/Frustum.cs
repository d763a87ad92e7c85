using System.Runtime.CompilerServices;

namespace Engine.Drawing;

/// <summary>The space that a camera sees, as six planes that point inwards: left, right, bottom, top, near, far.</summary>
[InlineArray(6)]
public struct Frustum
{
    Plane first;

    /// <summary>Returns the frustum of a matrix from the world to clip space. Depths run from 0 to 1 and may be reversed.</summary>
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

    /// <summary>Returns whether any part of the box may be inside the frustum.</summary>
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
