using System.Numerics;

namespace Core;

/// <summary>
/// Converts rotations to and from angles in degrees: pitch (x, positive looks down), yaw (y, positive turns right) and roll (z). Roll is
/// applied first.
/// </summary>
public static class Angles
{
    public const float ToRadians = MathF.PI / 180;

    public const float ToDegrees = 180 / MathF.PI;

    public static Quaternion ToRotation(Vector3 degrees) =>
        Quaternion.CreateFromYawPitchRoll(degrees.Y * ToRadians, degrees.X * ToRadians, degrees.Z * ToRadians);

    /// <summary>Returns the angles of a rotation, each in the range [0, 360).</summary>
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

    /// <summary>Returns the rotation that looks in a direction, or no rotation if the direction is zero.</summary>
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

    /// <summary>Returns the same angle in the range [0, 360).</summary>
    public static float Wrap(float degrees)
    {
        var wrapped = degrees % 360;
        return wrapped < 0 ? wrapped + 360 : wrapped;
    }

    /// <summary>Returns the shorter turn from one angle to another, in the range (-180, 180].</summary>
    public static float Difference(float from, float to)
    {
        var turn = Wrap(to - from);
        return turn > 180 ? turn - 360 : turn;
    }
}
