/*
 * Supplies the turning rules for a target on foot: an optional return to the target's own angles
 * and an optional limit on yaw around it. Both are off by default.
 */
namespace Veyra.World.Cameras;

/// <summary>Follows a character on foot.</summary>
public sealed class CameraFollowTargetComp(CameraKit cameraKit, CameraFollowTargetConfig config) : CameraFollowComp(cameraKit, config)
{
    /// <summary>
    /// Turning waits until a camera transition is done.
    /// </summary>
    protected override bool CanTurn => cameraKit.CanCameraInput && cameraKit.TransitionDone;

    protected override void RotateCameraAutomatically(Transform target)
    {
        if (!config.enableAutoReturn)
            return;
        var from = cameraKit.CameraTrans.WorldAngles;
        var to = target.WorldAngles;
        var share = Smooth.Share(config.autoReturnSpeed, Time.Delta);
        Turn(Angles.Difference(from.Y, to.Y) * share, Angles.Difference(from.X, to.X) * share);
    }

    protected override float LimitYaw(Transform target, float turn)
    {
        if (!config.enableHorizontalClamp)
            return turn;
        var side = Angles.Difference(target.WorldAngles.Y, cameraKit.CameraTrans.WorldAngles.Y);
        // Clamps the resulting angle, then returns the turn that leads there: at 80 degrees to the
        // side, a turn of 20 with a limit of 90 becomes 10. At 100, even a turn of 0 becomes -10.
        return Math.Clamp(side + turn, config.minHorizontalAngle, config.maxHorizontalAngle) - side;
    }
}
