using Engine;
using Engine.Cameras;

namespace Veyra.Gameplay.Modules.BigWorld;

/// Where the view is from: softly behind whom it follows, and closer where a wall is.
public sealed partial class TPSCameraController
{
    /// A ball of this size must fit between the player and the camera.
    const float Radius = 0.18f;

    /// Nobody gets so far in a frame: he was moved.
    const float Leap = 15;

    readonly CameraKit kit = CameraManager.CameraKit;
    readonly VirtualCamera lens = CameraManager.CameraKit.Camera;
    readonly Transform eye = CameraManager.CameraKit.CameraTrans;
    CameraShake? shake;

    /// The same as in the mode on foot.
    CameraVibrateComp? vibration;
    Vector3 follow, followed;
    float followSpeed;
    float length;
    float blockedUntil;
    int walls;

    internal void Shake(CameraShakerConfig shaker, Action? onComplete) => shake = shaker.enabled ? new CameraShake(shaker, onComplete) : null;

    /// Forced, the view is there at once and looks the way the target does.
    internal void ChangeTarget(Transform target, bool isForce)
    {
        followSpeed = current.ChangeTargetSpeed;
        if (!isForce)
            return;
        follow = followed = CameraControlBridge.GetFollowTargetPos();
        (shownYaw, shownPitch) = (Yaw, Pitch) = (target.WorldAngles.Y, 8);
        length = current.Distance * distanceFactor;
    }

    protected override void LateUpdate()
    {
        if (CameraControlBridge.BindPart.Alive() is null)
            return;
        Follow(CameraControlBridge.GetFollowTargetPos());

        var turn = Angles.ToRotation(new Vector3(shownPitch, shownYaw, 0));
        var forward = Vector3.Transform(Vector3.UnitZ, Angles.ToRotation(new Vector3(0, shownYaw, 0)));
        var right = Vector3.Transform(Vector3.UnitX, turn);
        // Pressed against a wall, the camera must not lag behind, or he would run past it.
        var lag = (follow - followed) * Math.Min(length / current.Distance, 1);
        // Neither that place nor the one beside him may lie in a wall.
        var side = lag + right * current.RightTargetOffset + forward * current.ForwardTargetOffset + Vector3.UnitY * current.UpTargetOffset;
        var pivot = followed + side * FreeShare(followed, side);
        var arm = Vector3.Transform(new Vector3(current.RightCameraOffset, current.UpCameraOffset, current.ForwardCameraOffset - current.Distance * distanceFactor), turn);
        kit.OriginalArmLength = Reach(pivot, arm);
        eye.SetPose(pivot + CameraMath.Direction(arm) * kit.OriginalArmLength, turn);
        eye.Position += Vector3.UnitY * (vibration?.Height ?? 0);
        ApplyShake();
    }

    void Follow(Vector3 now)
    {
        followSpeed += (cameraParamComp.GetCurMoveSpeed(current.MovementSpeed) - followSpeed) * Smooth.Share(1, Time.Delta);
        follow = Vector3.Distance(now, followed) > Leap ? now : Smooth.Follow(follow, followed, now, followSpeed, Time.Delta);
        followed = now;
    }

    /// Closer at a wall at once, so that it is never inside; back out only when the way has been free for a while.
    float Reach(Vector3 pivot, Vector3 arm)
    {
        var whole = arm.Length();
        var free = whole * FreeShare(pivot, arm);
        if (free < length)
        {
            if (free < whole - 0.01f)
                blockedUntil = (float)Time.Now + config.CameraEnterCollisionWaitTime;
            length = free;
        }
        else if (Time.Now >= blockedUntil)
            length = Math.Min(length + config.CameraExitCollisionSpeed * Time.Delta, free);
        return length;
    }

    float FreeShare(Vector3 from, Vector3 way)
    {
        var whole = way.Length();
        if (whole < 0.001f || !CameraPhysics.SphereCastWithExclusionCollider(from, Radius, way, whole, out var hit, walls, FilmedPlayer.Vehicle?.CoverCollider))
            return 1;
        return Math.Max(hit.Distance - config.ColliderDistanceOffest, 0) / whole;
    }

    void ApplyShake()
    {
        if (shake == null)
            return;
        if (!shake.Update())
            shake = null;
        else
        {
            eye.Position += eye.Right * shake.Offset.X + eye.Up * shake.Offset.Y;
            eye.Turn(0, 0, shake.Offset.Z);
        }
    }
}
