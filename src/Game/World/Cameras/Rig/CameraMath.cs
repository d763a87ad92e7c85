namespace Veyra.World.Cameras;

public static class CameraMath
{
    /// <summary>Converts an angle to the range from -180 to 180 degrees.</summary>
    public static float NormalizeAngle(float angle) => MathF.Abs(angle) <= 180 ? angle : Angles.Difference(0, angle);

    /// <summary>Converts an angle to the range from 0 to 360 degrees, without 360 itself.</summary>
    public static float NormalizeAngleTo360(float angle) => angle % 360 is var rest && rest < 0 ? rest + 360 : rest;

    public static Vector3 NormalizeAnglesTo360(Vector3 angles) =>
        new(NormalizeAngleTo360(angles.X), NormalizeAngleTo360(angles.Y), NormalizeAngleTo360(angles.Z));

    public static Vector3 RotatePointAroundPivot(Vector3 point, Vector3 pivot, System.Numerics.Quaternion turn) =>
        pivot + Vector3.Transform(point - pivot, turn);

    /// <summary>Returns a point beside, above and ahead of the target, seen from the camera. The camera's pitch is ignored.</summary>
    public static Vector3 CalcPivotPosition(Vector3 target, Vector3 offset, Vector3 forward, Vector3 up)
    {
        var flat = Direction(forward - up * (Vector3.Dot(forward, up) / up.LengthSquared()));
        return target + Direction(Vector3.Cross(up, flat)) * offset.X + up * offset.Y + flat * offset.Z;
    }

    /// <summary>Returns the direction with length 1, or zero if the vector is too short.</summary>
    public static Vector3 Direction(Vector3 way) => way.Length() is > 1e-5f and var length ? way / length : Vector3.Zero;
}
