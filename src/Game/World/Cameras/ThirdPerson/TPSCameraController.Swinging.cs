namespace Veyra.World.Cameras;

/// <summary>
/// If the player runs along a wall and looks away from it at an angle, the camera moves along the wall instead of up to the player's head,
/// so that the player stays in the picture. It returns when the player stands still. The direction of the view doesn't change.
/// </summary>
public sealed partial class TPSCameraController
{
    /// <summary>Largest angle in degrees between the view and the way from the camera to the player, who is then near a side.</summary>
    const float FurthestSwing = 28;

    /// <summary>Angle in degrees between wall and view from which the camera begins to return to the middle.</summary>
    const float SteepWall = 55;

    /// <summary>Angle in degrees between wall and view from which the camera is in the middle, as neither side is better.</summary>
    const float Facing = 75;

    /// <summary>Distance in metres that the camera must reach along the wall. A nearer one looks past the player's shoulder.</summary>
    const float Worthwhile = 1.5f;

    /// <summary>Speed limit of the movement round the player in degrees per second.</summary>
    const float FastestSwing = 25;

    /// <summary>Angle in degrees by which the camera stands beside its usual place behind the player.</summary>
    float swing;

    void Swing()
    {
        var staysBehind = FilmedPlayer.Vehicle != null || IsAiming || isLow || wet > 0 || course.Length() < SlowestCourse;
        var goal = staysBehind ? 0 : FindSwing();
        var step = (goal - swing) * Smooth.Share(Math.Abs(goal) > Math.Abs(swing) ? 10 : 3, Time.Delta);
        swing += Math.Clamp(step, -FastestSwing * Time.Delta, FastestSwing * Time.Delta);
        if (Math.Abs(swing) < 0.01f)
            swing = 0;
    }

    /// <summary>Returns the angle that leads the camera along the wall, or 0 if it wouldn't be further from the player there.</summary>
    float FindSwing()
    {
        var head = followed + Vector3.UnitY * current.UpTargetOffset;
        var arm = ArmAt(0, 0);
        if (!IsBlocked(head, arm, Radius, out var hit) || (hit.Normal with { Y = 0 }).Length() < 0.5f)
            return 0;
        var wall = Vector3.Normalize(hit.Normal with { Y = 0 });
        var toWall = Angles.Difference(YawOf(arm), YawOf(arm - wall * Vector3.Dot(arm, wall)));
        var angle = Math.Clamp(toWall, -FurthestSwing, FurthestSwing)
            * Math.Clamp((Facing - Math.Abs(toWall)) / (Facing - SteepWall), 0, 1);
        var beside = ArmAt(0, angle);
        return beside.Length() * FreeShare(head, beside) > Math.Max(hit.Distance, Worthwhile) ? angle : 0;
    }

    static float YawOf(Vector3 way) => MathF.Atan2(way.X, way.Z) * Angles.ToDegrees;
}
