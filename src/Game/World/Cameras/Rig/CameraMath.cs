using System.Diagnostics;
using Engine.Drawing;

namespace Veyra.World.Cameras;

/// <summary>Geometry that the cameras share. Angles are in degrees.</summary>
public static class CameraMath
{
    /// <summary>Length below which a vector counts as zero.</summary>
    const float Epsilon = 1e-4f;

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

    /// <summary>
    /// Returns the point to look at so that the target appears beside the middle of the picture, seen from a camera that stays in its
    /// place. The point is <c>offset.X</c> metres to the right of the target, <c>offset.Y</c> above it and <c>offset.Z</c> behind it. A
    /// target that is nearer to the camera than <c>offset.X</c> stays in the middle.
    /// </summary>
    public static Vector3 CalcPivotPosition(Vector3 target, Vector3 offset, Vector3 camera)
    {
        var raised = target + Vector3.UnitY * offset.Y;
        var way = (raised - camera) with { Y = 0 };
        var angle = MathF.Asin(offset.X / way.Length());
        if (IsNaN(angle))
            return raised;
        var direction = Direction(Vector3.Transform(way, System.Numerics.Quaternion.CreateFromAxisAngle(Vector3.UnitY, angle)));
        var pivot = (camera + direction * (offset.Z + MathF.Sqrt(way.LengthSquared() - offset.X * offset.X))) with { Y = raised.Y };
        DrawTriangle(camera, pivot, raised, Color32.Rgb(0x00FF00));
        return pivot;
    }

    public static bool IsZero(Vector3 vector) => vector.Length() < Epsilon;

    public static bool IsNaN(Vector3 vector) => IsNaN(vector.X) || IsNaN(vector.Y) || IsNaN(vector.Z);

    public static bool IsNaN(float value) => float.IsNaN(value);

    /// <summary>Draws a triangle for one frame. Only programs built for debugging do so.</summary>
    [Conditional("DEBUG")]
    public static void DrawTriangle(Vector3 a, Vector3 b, Vector3 c, Color32 color)
    {
        DebugLines.Draw(a, b, color);
        DebugLines.Draw(b, c, color);
        DebugLines.Draw(c, a, color);
    }

    /// <summary>Returns the direction with length 1, or zero if the vector is too short.</summary>
    public static Vector3 Direction(Vector3 way) => way.Length() is > 1e-5f and var length ? way / length : Vector3.Zero;
}
