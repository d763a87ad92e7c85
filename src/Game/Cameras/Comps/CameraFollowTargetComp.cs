/*
 * Turns the view back behind a walking target after a rest, if configured, and can keep the yaw
 * within limits relative to him.
 */
using Engine;

namespace Veyra.Gameplay.Modules.BigWorld;

/// Follows somebody on foot.
public sealed class CameraFollowTargetComp(CameraKit cameraKit, CameraFollowTargetConfig config) : CameraFollowComp(cameraKit, config)
{
    protected override bool CanTurn => _cameraKit.CanCameraInput && _cameraKit.TransitionDone;

    protected override void RotateCameraAutomatically(Transform target)
    {
        if (!config.enableAutoReturn)
            return;
        var (from, to) = (_cameraKit.CameraTrans.WorldAngles, target.WorldAngles);
        var share = Smooth.Share(config.autoReturnSpeed, Time.Delta);
        Turn(Angles.Difference(from.Y, to.Y) * share, Angles.Difference(from.X, to.X) * share);
    }

    protected override float LimitYaw(Transform target, float turn)
    {
        if (!config.enableHorizontalClamp)
            return turn;
        // The limits hold for the angle to the target, not for the turn: at 50 degrees aside with
        // a maximum of 60, a turn of 20 is cut to 10.
        var side = Angles.Difference(target.WorldAngles.Y, _cameraKit.CameraTrans.WorldAngles.Y);
        return Math.Clamp(side + turn, config.minHorizontalAngle, config.maxHorizontalAngle) - side;
    }
}
