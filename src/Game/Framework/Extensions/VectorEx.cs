/*
 * Carries vectors from one family of types to another and answers small questions of geometry. The
 * conversions copy component by component, and Euler angles go on through Angles.ToRotation. The
 * CopyFrom overloads fill an object that exists already, and the ZeroGC methods use them to spare
 * an allocation. Yaw and Side look only at x and z, so directions and the tests for triangles and
 * quads ignore height.
 */
using System.Numerics;
using Engine;
using Veyra.ClientDataModule;
using NetVector2 = Veyra.NetModule.Vector2;
using NetVector3 = Veyra.NetModule.Vector3;

namespace Veyra.Gameplay.Extension;

/// Between the vectors of messages, of their mirrors and of the engine: metres and degrees in all of them. A missing one is zero.
public static class VectorEx
{
    /// <summary>
    /// An absolute tolerance for each component, used by IsZero; IsSame has a relative one.
    /// </summary>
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

    /// Into a message that the caller keeps.
    public static NetVector3 ToNetVec3_ZeroGC(this Vector3 from, ref NetVector3 to)
    {
        // The message must exist already, as its fields are written one by one. What comes back is
        // the same object, not a copy.
        to.CopyFrom(from);
        return to;
    }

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

    /// The same but for the last bits; a missing message equals nothing.
    public static bool IsEqual(this Vector3 a, NetVector3? b) => b != null && IsSame(a.X, b.X) && IsSame(a.Y, b.Y) && IsSame(a.Z, b.Z);

    public static bool IsEqual(this Vector2 a, NetVector2? b) => b != null && IsSame(a.X, b.X) && IsSame(a.Y, b.Y);

    /// <summary>
    /// Stricter for large values than the overload for messages: 1000 and 1000.0005 differ here by
    /// more than Near, but count as the same there, where a millionth of the value, 0.001, is
    /// allowed.
    /// </summary>
    public static bool IsEqual(this Vector3 a, Vector3 b) => (a - b).IsZero();

    public static bool IsZero(this Vector2 v) => MathF.Abs(v.X) <= Near && MathF.Abs(v.Y) <= Near;

    public static bool IsZero(this Vector3 v) => MathF.Abs(v.X) <= Near && MathF.Abs(v.Y) <= Near && MathF.Abs(v.Z) <= Near;

    /// Nothing, where one would divide by nothing.
    public static Vector3 Div(this Vector3 v, float divNumber) => MathF.Abs(divNumber) <= 0.000001f ? Vector3.Zero : v / divNumber;

    /// In degrees: 0 along z, 90 along x.
    public static float Yaw(this Vector3 v) => MathF.Atan2(v.X, v.Z) * Angles.ToDegrees;

    /// Seen from above; the edges belong to it.
    public static bool PointInTriangle(this Vector3 p, Vector3 p0, Vector3 p1, Vector3 p2)
    {
        // Equal signs mean that p lies on the same side of all three edges, whichever way round
        // the corners go. For corners (0, 0), (4, 0), (0, 4) in x and z, the point (1, 1) gives 4,
        // 8 and 4; in reverse order all would be negative.
        var (a, b, c) = (Side(p, p0, p1), Side(p, p1, p2), Side(p, p2, p0));
        return a >= 0 && b >= 0 && c >= 0 || a <= 0 && b <= 0 && c <= 0;
    }

    /// <summary>
    /// Cut in two along the diagonal from p0 to p2, so the corners must follow the outline in order
    /// and that diagonal must lie inside it.
    /// </summary>
    public static bool PointInQuad(this Vector3 p, Vector3 p0, Vector3 p1, Vector3 p2, Vector3 p3) => p.PointInTriangle(p0, p1, p2) || p.PointInTriangle(p2, p3, p0);

    /// On which side of somebody something is.
    public static VehiclePromimityDirection GetProximityDirection(this Transform from, Transform to)
    {
        // The bearing is taken from `to`, against the way it faces: the answer says where `from`
        // stands as seen by `to`. Exactly 45 degrees still counts as front, and exactly 135 still
        // as a side.
        var angle = Angles.Difference(to.Forward.Yaw(), (from.Position - to.Position).Yaw());
        return MathF.Abs(angle) <= 45 ? VehiclePromimityDirection.Front
            : MathF.Abs(angle) > 135 ? VehiclePromimityDirection.Rear
            : angle > 0 ? VehiclePromimityDirection.Right : VehiclePromimityDirection.Left;
    }

    static float Side(Vector3 p, Vector3 from, Vector3 to) => (to.X - from.X) * (p.Z - from.Z) - (to.Z - from.Z) * (p.X - from.X);

    /// <summary>
    /// The tolerance grows with the larger value. The tiny lower bound is there for two zeros,
    /// whose difference of 0 would otherwise not be less than 0.
    /// </summary>
    static bool IsSame(float a, float b) => MathF.Abs(b - a) < MathF.Max(0.000001f * MathF.Max(MathF.Abs(a), MathF.Abs(b)), float.Epsilon * 8);
}
