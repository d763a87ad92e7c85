using System.Numerics;
using Veyra.Mirrors;
using NetVector2 = Veyra.Protocol.Vector2;
using NetVector3 = Veyra.Protocol.Vector3;

namespace Veyra.Base.Network;

/// <summary>
/// Converts between the vectors of messages, their mirrors and the engine. All of them use metres and degrees. A missing vector becomes
/// zero.
/// </summary>
public static class VectorEx
{
    const float Near = 0.0001f;

    public static Vector3 ToVec3(this NetVector3? from) => from == null ? default : new Vector3(from.X, from.Y, from.Z);

    public static Vector3 ToVec3(this Vector3Client from) => new(from.X, from.Y, from.Z);

    public static Vector2 ToVec2(this NetVector2? from) => from == null ? default : new Vector2(from.X, from.Y);

    public static Vector2 ToVec2(this Vector2Client from) => new(from.X, from.Y);

    public static Quaternion ToQuaternion(this NetVector3? fromEuler) => Angles.ToRotation(fromEuler.ToVec3());

    public static Quaternion ToQuaternion(this Vector3 fromEuler) => Angles.ToRotation(fromEuler);

    public static Quaternion ToQuaternion(this Vector3Client fromEuler) => Angles.ToRotation(fromEuler.ToVec3());

    public static NetVector3 ToNetVec3(this Vector3 from) => new() { X = from.X, Y = from.Y, Z = from.Z };

    public static NetVector2 ToNetVec2(this Vector2 from) => new() { X = from.X, Y = from.Y };

    /// <summary>Writes the vector into a message that the caller keeps, and allocates nothing.</summary>
    public static NetVector3 ToNetVec3_ZeroGC(this Vector3 from, ref NetVector3 to)
    {
        to.CopyFrom(from);
        return to;
    }

    /// <inheritdoc cref="ToNetVec3_ZeroGC"/>
    public static NetVector2 ToNetVec2_ZeroGC(this Vector2 from, ref NetVector2 to)
    {
        to.CopyFrom(from);
        return to;
    }

    public static void CopyFrom(this NetVector2 to, float x, float y) => (to.X, to.Y) = (x, y);

    public static void CopyFrom(this NetVector2 to, Vector2 from) => (to.X, to.Y) = (from.X, from.Y);

    public static void CopyFrom(this NetVector3 to, Vector3 from) => (to.X, to.Y, to.Z) = (from.X, from.Y, from.Z);

    public static void CopyFrom(this Vector3Client to, Vector3 from)
    {
        to.SetX(from.X);
        to.SetY(from.Y);
        to.SetZ(from.Z);
    }

    /// <summary>Returns whether the vectors are equal apart from rounding errors. A missing message isn't equal to anything.</summary>
    public static bool IsEqual(this Vector3 a, NetVector3? b) => b != null && IsSame(a.X, b.X) && IsSame(a.Y, b.Y) && IsSame(a.Z, b.Z);

    public static bool IsEqual(this Vector2 a, NetVector2? b) => b != null && IsSame(a.X, b.X) && IsSame(a.Y, b.Y);

    public static bool IsEqual(this Vector3 a, Vector3 b) => (a - b).IsZero();

    public static bool IsZero(this Vector2 v) => MathF.Abs(v.X) <= Near && MathF.Abs(v.Y) <= Near;

    public static bool IsZero(this Vector3 v) => MathF.Abs(v.X) <= Near && MathF.Abs(v.Y) <= Near && MathF.Abs(v.Z) <= Near;

    /// <summary>Returns the horizontal direction in degrees: 0 along the z-axis, 90 along the x-axis.</summary>
    public static float Yaw(this Vector3 v) => MathF.Atan2(v.X, v.Z) * Angles.ToDegrees;

    public static float Dot(this Vector3 a, Vector3 b) => Vector3.Dot(a, b);

    public static Vector3 Cross(this Vector3 a, Vector3 b) => Vector3.Cross(a, b);

    /// <summary>Divides a vector. Returns zero if the number is close to zero.</summary>
    public static Vector3 Div(this Vector3 v, float divNumber) => MathF.Abs(divNumber) <= 0.000001f ? default : v / divNumber;

    /// <summary>Returns the horizontal distance in whole metres, at most 127, measured on a grid of half a metre.</summary>
    public static int DistanceLabel(this Vector3 origin, Vector3 target)
    {
        return (int)Math.Min(MathF.Round(MathF.Sqrt(Square(target.X - origin.X) + Square(target.Z - origin.Z))), 127);

        static float Square(float way) => MathF.Pow(MathF.Min(MathF.Round(MathF.Abs(way) * 2), 255) / 2, 2);
    }

    /// <summary>Returns whether a point lies inside a triangle or on its edge, seen from above.</summary>
    public static bool PointInTriangle(this Vector3 p, Vector3 p0, Vector3 p1, Vector3 p2)
    {
        var (a, b, c) = (Side(p0, p1), Side(p1, p2), Side(p2, p0));
        return a >= 0 && b >= 0 && c >= 0 || a <= 0 && b <= 0 && c <= 0;

        float Side(Vector3 from, Vector3 to) => (to.X - from.X) * (p.Z - from.Z) - (to.Z - from.Z) * (p.X - from.X);
    }

    /// <summary>Returns whether a point lies inside a quadrangle or on its edge, seen from above.</summary>
    public static bool PointInQuad(this Vector3 p, Vector3 p0, Vector3 p1, Vector3 p2, Vector3 p3) =>
        p.PointInTriangle(p0, p1, p2) || p.PointInTriangle(p2, p3, p0);

    /// <summary>Returns on which side of the second object the first one is, seen from above.</summary>
    public static VehiclePromimityDirection GetProximityDirection(this Transform from, Transform to)
    {
        var way = (from.Position - to.Position) with { Y = 0 };
        var angle = way.IsZero() ? 0 : Angles.Difference(to.Forward.Yaw(), way.Yaw());
        return MathF.Abs(angle) <= 45 ? VehiclePromimityDirection.Front
            : angle is > 45 and <= 135 ? VehiclePromimityDirection.Right
            : angle is < -45 and >= -135 ? VehiclePromimityDirection.Left : VehiclePromimityDirection.Rear;
    }

    static bool IsSame(float a, float b) => MathF.Abs(b - a)
        < MathF.Max(0.000001f * MathF.Max(MathF.Abs(a), MathF.Abs(b)), float.Epsilon * 8);
}
