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

    static bool IsSame(float a, float b) => MathF.Abs(b - a)
        < MathF.Max(0.000001f * MathF.Max(MathF.Abs(a), MathF.Abs(b)), float.Epsilon * 8);
}
