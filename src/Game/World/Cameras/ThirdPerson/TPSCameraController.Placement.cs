using Engine.Cameras;
using Engine.Physics;

namespace Veyra.World.Cameras;

/// <summary>Places the camera: it follows the player smoothly, and comes closer in front of walls.</summary>
public sealed partial class TPSCameraController
{
    /// <summary>Radius in metres of the sphere that must fit between player and camera.</summary>
    const float Radius = 0.18f;

    /// <summary>
    /// Radius in metres of the sphere that must fit between the player and the point beside the player's head. It is larger than <see
    /// cref="Radius"/>, because the sphere that continues from there to the camera must not touch a wall at its start.
    /// </summary>
    const float Room = 0.25f;

    /// <summary>Minimum width in metres of free-standing objects that stop the camera.</summary>
    const float Thinnest = 0.45f;

    /// <summary>
    /// Distance in metres between the camera and the line from the player's head to the hips, below which the player is hidden.
    /// </summary>
    const float FillsView = 0.52f;

    /// <summary>
    /// Distance in metres by which a diver's hips must be further from the camera than the head. A diver lies between camera and head.
    /// </summary>
    const float HipsFurther = 0.6f;

    /// <summary>Distance in metres between the camera and that line above which a hidden player is shown again.</summary>
    const float FarEnough = 0.62f;

    /// <summary>Seconds for which the camera must be far enough before a hidden player is shown again.</summary>
    const float Hides = 0.25f;

    /// <summary>Movement in metres per frame above which the player has been teleported.</summary>
    const float Leap = 15;

    /// <summary>Seconds by which the camera looks ahead of the player's movement.</summary>
    const float Foresight = 0.3f;

    /// <summary>Speed in metres per second from which the camera looks ahead of the player.</summary>
    const float SlowestCourse = 0.3f;

    /// <summary>Vertical speed in metres per second below which the player counts as falling.</summary>
    const float SlowestFall = -1;

    /// <summary>Maximum distance in metres that the camera looks ahead. Fast vehicles would otherwise look past the next corner.</summary>
    const float FurthestAhead = 2;

    /// <summary>
    /// Maximum predicted turn in degrees. A wider one would bring the camera closer for walls that it often never reaches.
    /// </summary>
    const float WidestAhead = 15;

    /// <summary>Height in metres of the followed point above the player's feet.</summary>
    const float Standing = 1.5f;

    /// <summary>Distance in metres from the point that the camera follows down to the middle of the body.</summary>
    const float BelowHead = 0.4f;

    /// <summary>Radius of the body in metres.</summary>
    const float BodyRadius = 0.75f;

    readonly CameraKit kit = CameraManager.CameraKit;
    readonly VirtualCamera lens = CameraManager.CameraKit.Camera;
    readonly Transform eye = CameraManager.CameraKit.CameraTrans;
    CameraShake? shake;

    /// <summary>The vibration component of the third-person mode, which is shared.</summary>
    CameraVibrateComp? vibration;
    Vector3 follow, followed;

    /// <summary>Velocity of the followed point in metres per second.</summary>
    Vector3 course;
    float outSpeed, inSpeed;
    float followSpeed;

    /// <summary>Share of the camera's usual distance by which walls have brought it closer to the player.</summary>
    float pulled;
    float blockedUntil;

    double hiddenUntil;
    bool isHidden;
    int walls, posts;

    internal void Shake(CameraShakerConfig shaker, Action? onComplete) =>
        shake = shaker.enabled ? new CameraShake(shaker, onComplete) : null;

    /// <summary>Sets the target. With <paramref name="isForce"/> the camera jumps there and takes over the target's direction.</summary>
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

        Swing();
        Tilt();
        var turn = Angles.ToRotation(new Vector3(shownPitch + tilt, shownYaw, 0));
        var forward = Vector3.Transform(Vector3.UnitZ, Angles.ToRotation(new Vector3(0, shownYaw, 0)));
        var right = Vector3.Transform(Vector3.UnitX, turn);
        // The smoothing is reduced in front of walls, so that the player can't run past the camera.
        var lag = (follow - followed) * (1 - pulled);
        right *= 1 - Math.Abs(swing) / FurthestSwing;
        var pivot = OnPlayersSideOfWater(PivotAt(lag + right * current.RightTargetOffset + forward * current.ForwardTargetOffset
            + Vector3.UnitY * current.UpTargetOffset));
        var arm = ArmAt(tilt, swing);
        arm.Y *= float.Lerp(HeadRoomAt(pivot, arm), 1, Math.Min(tilt / FirstTilt, 1));
        (pivot, var outlook) = Sidestep(pivot, arm, right * -current.RightTargetOffset);
        kit.OriginalArmLength = Reach(arm.Length(), outlook);
        eye.SetPose(pivot + CameraMath.Direction(arm) * kit.OriginalArmLength, turn);
        eye.Position = LeanPastPosts(eye.Position, right);
        eye.Position = OnPlayersSideOfWater(eye.Position + Vector3.UnitY * (vibration?.Height ?? 0));
        ApplyShake();
        HidePlayerWhenNear();
        lens.Subject = FilmedPlayer.Vehicle == null && !isHidden && !HasFallen
            ? new Vector4(followed - Vector3.UnitY * BelowHead, BodyRadius) : default;
    }

    /// <summary>
    /// True while the player is thrown to the ground. Objects then aren't cut open to show the body: it often lies on the car that hit it.
    /// </summary>
    static bool HasFallen => PlayerManager.Controller.Alive()?.FsmComp.CurrentState is CrashState or RagdollState;

    /// <summary>
    /// Returns the vector from the point beside the player's head to the camera, without obstacles. The camera is this many degrees further
    /// up and to the side than the view requires.
    /// </summary>
    Vector3 ArmAt(float up, float aside)
    {
        var turn = Angles.ToRotation(new Vector3(shownPitch + up, shownYaw + aside, 0));
        return Vector3.Transform(new Vector3(current.RightCameraOffset, current.UpCameraOffset,
            current.ForwardCameraOffset - current.Distance * distanceFactor), turn);
    }

    /// <summary>Hides the player if the camera is too close or looks through a scope.</summary>
    void HidePlayerWhenNear()
    {
        if (PlayerManager.Controller.Alive() is not { } player || player.AnimationComp?.LayerPlayer is not { } body
            || body.FindHead() is not { } head || body.Bone("Hips")?.Position is not { } hips)
            return;
        var spine = hips - head;
        var share = Math.Clamp(Vector3.Dot(eye.Position - head, spine) / Math.Max(spine.LengthSquared(), 1e-6f), 0, 1);
        var away = Vector3.Distance(eye.Position, head + spine * share);
        if (CameraManager.IsUnderWater)
            away = Math.Min(away, Vector3.Distance(eye.Position, hips) - HipsFurther);
        if (away < (isHidden ? FarEnough : FillsView))
            hiddenUntil = Time.Now + Hides;
        isHidden = Time.Now < hiddenUntil;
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

    /// <summary>Returns how much obstacles shorten the distance now, and soon if player and view keep moving.</summary>
    Outlook Look(Vector3 pivot, Vector3 arm)
    {
        var now = 1 - FreeShare(pivot, arm);
        var soon = now;
        if (course.Length() >= SlowestCourse)
        {
            // A pillar may stand between here and the end of the way.
            var ahead = WayAhead(pivot);
            soon = Math.Max(soon, 1 - Math.Min(FreeShare(pivot + ahead / 2, arm), FreeShare(pivot + ahead, arm)));
        }
        var turn = Math.Clamp(spin * Foresight, -WidestAhead, WidestAhead);
        return new Outlook(now, Math.Abs(turn) < 1 ? soon
            : Math.Max(soon, 1 - FreeShare(pivot, Vector3.Transform(arm, Angles.ToRotation(new Vector3(0, turn, 0))))));
    }

    /// <summary>
    /// Returns the distance to the camera. Walls shorten it at once, approaching ones in advance. It grows again after the way has been
    /// free for a while.
    /// </summary>
    float Reach(float whole, Outlook outlook)
    {
        var ((now, soon), seconds) = (outlook, Time.Delta / Math.Max(whole, 0.1f));
        if (soon > pulled)
        {
            blockedUntil = (float)Time.Now + config.CameraEnterCollisionWaitTime;
            outSpeed = 0;
            inSpeed = Math.Min(inSpeed + config.CameraEnterCollisionSpeed * 8 * Time.Delta, config.CameraEnterCollisionSpeed);
            pulled = Math.Max(Math.Min(pulled + inSpeed * seconds, soon), now);
            return whole * (1 - pulled);
        }
        inSpeed = 0;
        if (Time.Now >= blockedUntil)
        {
            // The camera accelerates and slows down smoothly on its way back from the player.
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
        // A falling player gets faster and hardly moves forward, so the predicted movement leads straight down. It ends where the feet
        // reach the ground.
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
