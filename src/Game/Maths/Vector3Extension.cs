/*
 * Vector helpers that work axis by axis and hand each axis to the float helpers, whose tolerances
 * therefore apply here too. None changes its argument; the result is a new value.
 */
using System.Numerics;

namespace Veyra.Gameplay.Lib;

public static class Vector3Extension
{
    public static bool IsZero(this Vector2 v) => v.X.IsZero() && v.Y.IsZero();

    public static bool IsZero(this Vector3 v) => v.X.IsZero() && v.Y.IsZero() && v.Z.IsZero();

    /// <summary>
    /// The tolerance holds per axis, not for the distance, which may be slightly larger than it on
    /// a diagonal.
    /// </summary>
    public static bool IsEqual(this Vector3 a, Vector3 b) => a.X.IsEqual(b.X) && a.Y.IsEqual(b.Y) && a.Z.IsEqual(b.Z);

    public static float Dot(this Vector3 a, Vector3 b) => Vector3.Dot(a, b);

    public static Vector3 Cross(this Vector3 a, Vector3 b) => Vector3.Cross(a, b);

    /// Zero where the divisor is none.
    public static Vector3 Div(this Vector3 v, float d) => new(v.X.Div(d), v.Y.Div(d), v.Z.Div(d));

    public static Vector3 RemoveX(this Vector3 a) => a with { X = 0 };

    /// <summary>
    /// Flattens onto the ground plane without normalizing, so the length shrinks with the height.
    /// </summary>
    public static Vector3 RemoveY(this Vector3 a) => a with { Y = 0 };

    public static Vector3 RemoveZ(this Vector3 a) => a with { Z = 0 };

    /// <summary>
    /// One bad axis is enough.
    /// </summary>
    public static bool IsNaN(this Vector3 v) => float.IsNaN(v.X) || float.IsNaN(v.Y) || float.IsNaN(v.Z);

    public static bool IsInfinity(this Vector3 v) => float.IsInfinity(v.X) || float.IsInfinity(v.Y) || float.IsInfinity(v.Z);
}
