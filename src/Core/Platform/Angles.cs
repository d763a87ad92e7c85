using System.Numerics;

namespace Core;

/// Turns in degrees: pitch (x, positive looks down), yaw (y, positive turns right), roll (z), applied roll first.
public static class Angles
{
    public const float ToRadians = MathF.PI / 180;

    public const float ToDegrees = 180 / MathF.PI;

    public static Quaternion ToRotation(Vector3 degrees) =>
        Quaternion.CreateFromYawPitchRoll(degrees.Y * ToRadians, degrees.X * ToRadians, degrees.Z * ToRadians);

    /// Each angle lies in [0, 360).
    public static Vector3 FromRotation(Quaternion q)
    {
        var sinPitch = 2 * (q.W * q.X - q.Y * q.Z);
        if (MathF.Abs(sinPitch) > 0.99999f)
            return new Vector3(Wrap(MathF.CopySign(90, sinPitch)), Wrap(2 * MathF.Atan2(q.Y, q.W) * ToDegrees), 0);
        return new Vector3(
            Wrap(MathF.Asin(sinPitch) * ToDegrees),
            Wrap(MathF.Atan2(2 * (q.W * q.Y + q.X * q.Z), 1 - 2 * (q.X * q.X + q.Y * q.Y)) * ToDegrees),
            Wrap(MathF.Atan2(2 * (q.W * q.Z + q.X * q.Y), 1 - 2 * (q.X * q.X + q.Z * q.Z)) * ToDegrees));
    }

    /// The turn that looks along a direction. Without a direction, none.
    public static Quaternion Looking(Vector3 direction, Vector3 up)
    {
        var length = direction.Length();
        if (length < 1e-6f)
            return Quaternion.Identity;
        var forward = direction / length;
        var right = Vector3.Cross(up, forward);
        if (right.LengthSquared() < 1e-10f)
            right = Vector3.Cross(MathF.Abs(forward.Y) < 0.9f ? Vector3.UnitY : -Vector3.UnitZ * MathF.Sign(forward.Y), forward);
        right = Vector3.Normalize(right);
        var upright = Vector3.Cross(forward, right);
        return Quaternion.CreateFromRotationMatrix(new Matrix4x4(
            right.X, right.Y, right.Z, 0,
            upright.X, upright.Y, upright.Z, 0,
            forward.X, forward.Y, forward.Z, 0,
            0, 0, 0, 1));
    }

    /// Into [0, 360).
    public static float Wrap(float degrees)
    {
        var wrapped = degrees % 360;
        return wrapped < 0 ? wrapped + 360 : wrapped;
    }

    /// The shorter way from one angle to another, in (-180, 180].
    public static float Difference(float from, float to)
    {
        var turn = Wrap(to - from);
        return turn > 180 ? turn - 360 : turn;
    }
}
