using System.Numerics;
using Engine;

namespace Veyra.Gameplay.Extension;

/// Takes vectors over between messages, their mirrors and the world: metres, and Euler angles in degrees.
public static class VectorEx
{
    const float Tolerance = 0.0001f;

    public static Vector3 ToVec3(this NetModule.Vector3? from) => from == null ? default : new Vector3(from.X, from.Y, from.Z);

    public static Vector2 ToVec2(this NetModule.Vector2? from) => from == null ? default : new Vector2(from.X, from.Y);

    public static Quaternion ToQuaternion(this NetModule.Vector3? fromEuler) => Angles.ToRotation(fromEuler.ToVec3());

    public static NetModule.Vector3 ToNetVec3(this Vector3 from) => new() { X = from.X, Y = from.Y, Z = from.Z };

    public static NetModule.Vector2 ToNetVec2(this Vector2 from) => new() { X = from.X, Y = from.Y };

    public static void CopyFrom(this NetModule.Vector3 to, Vector3 from) => (to.X, to.Y, to.Z) = (from.X, from.Y, from.Z);

    public static void CopyFrom(this NetModule.Vector2 to, Vector2 from) => (to.X, to.Y) = (from.X, from.Y);

    /// Up to the last digits of a float. What the message hasn't got is never equal.
    public static bool IsEqual(this Vector3 self, NetModule.Vector3? other) =>
        other != null && IsClose(self.X, other.X) && IsClose(self.Y, other.Y) && IsClose(self.Z, other.Z);

    public static bool IsEqual(this Vector2 self, NetModule.Vector2? other) => other != null && IsClose(self.X, other.X) && IsClose(self.Y, other.Y);

    /// To a tenth of a millimetre.
    public static bool IsEqual(this Vector3 self, Vector3 other) => (self - other).IsZero();

    public static bool IsZero(this Vector2 self) => Math.Abs(self.X) <= Tolerance && Math.Abs(self.Y) <= Tolerance;

    public static bool IsZero(this Vector3 self) => Math.Abs(self.X) <= Tolerance && Math.Abs(self.Y) <= Tolerance && Math.Abs(self.Z) <= Tolerance;

    static bool IsClose(float a, float b) => Math.Abs(b - a) < Math.Max(1e-6f * Math.Max(Math.Abs(a), Math.Abs(b)), 8 * float.Epsilon);
}
