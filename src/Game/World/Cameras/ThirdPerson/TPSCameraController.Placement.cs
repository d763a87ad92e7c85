using Engine.Cameras;
using Engine.Physics;

namespace Veyra.World.Cameras;

/// Where the view is from: softly behind whom it follows, and closer where a wall is.
public sealed partial class TPSCameraController
{
    /// A ball of this size must fit between the player and the camera. It begins with room round it, since one that grazes a
    /// corner gets nowhere.
    const float Radius = 0.18f, Room = 0.25f;

    /// Things that stand about stop the camera from this width on. It looks past slimmer ones.
    const float Thinnest = 0.45f;

    const float OverHead = 0.4f, NearHead = 1.5f, HeadRadius = 0.14f;

    /// Metres to his head within which it fills the picture, and at which he is shown again.
    const float FillsView = 0.4f, FarEnough = 0.5f;

    /// Nobody gets so far in a frame: he was moved.
    const float Leap = 15;

    /// Seconds by which it looks ahead of somebody who is at least so fast, and who falls from this speed on.
    const float Foresight = 0.3f, SlowestCourse = 0.3f, SlowestFall = -1;

    /// Vehicles would look past the next corner, and quick hands right round.
    const float FurthestAhead = 2, WidestAhead = 50;

    /// How high the view hangs over his feet.
    const float Standing = 1.5f;

    readonly CameraKit kit = CameraManager.CameraKit;
    readonly VirtualCamera lens = CameraManager.CameraKit.Camera;
    readonly Transform eye = CameraManager.CameraKit.CameraTrans;
    CameraShake? shake;

    /// The same as in the mode on foot.
    CameraVibrateComp? vibration;
    Vector3 follow, followed;

    /// Metres a second.
    Vector3 course;
    float outSpeed;
    float followSpeed;

    /// The share of its distance that walls take from the camera.
    float pulled;
    float blockedUntil;
    bool isHidden;
    int walls, posts;

    internal void Shake(CameraShakerConfig shaker, Action? onComplete) =>
        shake = shaker.enabled ? new CameraShake(shaker, onComplete) : null;

    /// Forced, the view is there at once and looks the way the target does.
    internal void ChangeTarget(Transform target, bool isForce)
    {
        followSpeed = current.ChangeTargetSpeed;
        if (!isForce)
            return;
        follow = followed = CameraControlBridge.GetFollowTargetPos();
        (shownYaw, shownPitch) = (Yaw, Pitch) = (target.WorldAngles.Y, 8);
        pulled = 0;
    }

    protected override void LateUpdate()
    {
        if (CameraControlBridge.BindPart.Alive() is null)
            return;
        Follow(CameraControlBridge.GetFollowTargetPos());
        FollowIntoWater();

        Tilt();
        var turn = Angles.ToRotation(new Vector3(shownPitch + tilt, shownYaw, 0));
        var forward = Vector3.Transform(Vector3.UnitZ, Angles.ToRotation(new Vector3(0, shownYaw, 0)));
        var right = Vector3.Transform(Vector3.UnitX, turn);
        // Pressed against a wall, the camera must not lag behind, or he would run past it.
        var lag = (follow - followed) * (1 - pulled);
        right *= 1 - Math.Min(tilt / SteepTilt, 1);
        var pivot = OnHisSideOfWater(PivotAt(lag + right * current.RightTargetOffset + forward * current.ForwardTargetOffset
            + Vector3.UnitY * current.UpTargetOffset));
        var arm = ArmAt(turn);
        arm.Y *= float.Lerp(HeadRoomAt(pivot, arm), 1, Math.Min(tilt / FirstTilt, 1));
        (pivot, var outlook) = Sidestep(pivot, arm, right * -current.RightTargetOffset);
        kit.OriginalArmLength = Reach(arm.Length(), outlook);
        eye.SetPose(pivot + CameraMath.Direction(arm) * kit.OriginalArmLength, turn);
        eye.Position = LeanPastPosts(eye.Position, right);
        // Where walls press it so near that his head would fill the picture, it looks over him.
        var above = Vector3.UnitY * (OverHead * Math.Min(2 * pulled, 1) * Math.Clamp(1 - kit.OriginalArmLength / NearHead, 0, 1));
        eye.Position = OnHisSideOfWater(eye.Position + above * FreeShare(eye.Position, above) + Vector3.UnitY * (vibration?.Height ?? 0));
        KeepInPicture();
        ApplyShake();
        HideHimFromNear();
        lens.Subject = FilmedPlayer.Vehicle == null && !isHidden ? new Vector4(followed - Vector3.UnitY * BelowHead, BodyRadius) : default;
    }

    /// <summary>The way from the point beside the player's head to the camera, if nothing is in between.</summary>
    Vector3 ArmAt(System.Numerics.Quaternion turn) => Vector3.Transform(new Vector3(current.RightCameraOffset, current.UpCameraOffset,
        current.ForwardCameraOffset - current.Distance * distanceFactor), turn);

    /// Where there is hardly any room, or through a scope, one would see nothing but his head.
    void HideHimFromNear()
    {
        if (PlayerManager.Controller.Alive() is not { } player || player.AnimationComp?.LayerPlayer.Bone("Head") is not { } head)
            return;
        var away = Vector3.Distance(eye.Position, head.Position + Vector3.UnitY * HeadRadius);
        isHidden = away < (isHidden ? FarEnough : FillsView);
        player.SetHidden(this, isHidden || State == PlayerCameraStateEnums.Ads);
    }

    void Follow(Vector3 now)
    {
        followSpeed += (cameraParamComp.GetCurMoveSpeed(current.MovementSpeed) - followSpeed) * Smooth.Share(1, Time.Delta);
        var isLeap = Vector3.Distance(now, followed) > Leap;
        course = isLeap || Time.Delta <= 0 ? default : (now - followed) / Time.Delta;
        follow = isLeap ? now : Smooth.Follow(follow, followed, now, followSpeed, Time.Delta);
        followed = now;
    }

    /// As he goes on, and as the view turns.
    Outlook Look(Vector3 pivot, Vector3 arm)
    {
        var now = 1 - FreeShare(pivot, arm);
        var soon = course.Length() < SlowestCourse ? now : Math.Max(now, 1 - FreeShare(pivot + WayAhead(pivot), arm));
        var turn = Math.Clamp(spin * Foresight, -WidestAhead, WidestAhead);
        return new Outlook(now, Math.Abs(turn) < 1 ? soon
            : Math.Max(soon, 1 - FreeShare(pivot, Vector3.Transform(arm, Angles.ToRotation(new Vector3(0, turn, 0))))));
    }

    /// Closer at a wall at once, so that it is never inside, but on the way there before one comes between.
    /// Back out only when the way has been free for a while.
    float Reach(float whole, Outlook outlook)
    {
        var ((now, soon), seconds) = (outlook, Time.Delta / Math.Max(whole, 0.1f));
        if (soon > pulled)
        {
            blockedUntil = (float)Time.Now + config.CameraEnterCollisionWaitTime;
            outSpeed = 0;
            pulled = Math.Max(Math.Min(pulled + config.CameraEnterCollisionSpeed * seconds, soon), now);
        }
        else if (Time.Now >= blockedUntil)
        {
            // Neither sets off nor arrives with a jerk.
            outSpeed = Math.Min(outSpeed + config.CameraExitCollisionSpeed * 3 * Time.Delta, config.CameraExitCollisionSpeed);
            pulled = Math.Max(pulled - Math.Min(outSpeed, (pulled - soon) * whole * 8 + 0.1f) * seconds, soon);
        }
        return whole * (1 - pulled);
    }

    Vector3 WayAhead(Vector3 pivot)
    {
        var way = course * Math.Min(Foresight, FurthestAhead / course.Length());
        if (course.Y > SlowestFall)
            return way * FreeShare(pivot, way, Room);
        // Who falls gets faster, comes no further forward, and stops with his feet on the ground.
        way = Vector3.UnitY * (way.Y * 2.5f - Standing);
        return Vector3.UnitY * Math.Min(way.Y * FreeShare(pivot, way) + Standing, 0);
    }

    /// <summary>Returns the share of the way that a camera can go before it meets a wall.</summary>
    internal float FreeShare(Vector3 from, Vector3 way, float radius = Radius) =>
        way.Length() is >= 0.001f and var whole && IsBlocked(from, way, radius, out var hit)
        ? Math.Max(hit.Distance - config.ColliderDistanceOffset, 0) / whole : 1;

    bool IsBlocked(Vector3 from, Vector3 way, float radius, out Hit hit) =>
        CameraPhysics.SphereCastWithExclusionCollider(from, radius, way, way.Length(), out hit,
            FilmedPlayer.Vehicle == null ? walls | posts : walls, FilmedPlayer.Vehicle?.CoverCollider, thinnest: Thinnest);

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
