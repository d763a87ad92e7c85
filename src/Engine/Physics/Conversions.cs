/*
 * Converts vectors and quaternions between System.Numerics and Jitter by copying components in the
 * same order, without normalizing or changing axes.
 */
using Jitter2.LinearMath;

namespace Engine.Physics;

static class Conversions
{
    internal static JVector ToJitter(this Vector3 v) => new(v.X, v.Y, v.Z);

    internal static JQuaternion ToJitter(this Quaternion q) => new(q.X, q.Y, q.Z, q.W);

    internal static Vector3 ToNumerics(this JVector v) => new(v.X, v.Y, v.Z);

    internal static Quaternion ToNumerics(this JQuaternion q) => new(q.X, q.Y, q.Z, q.W);
}
