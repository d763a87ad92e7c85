namespace Veyra.World.Cameras;

/// Under something low the view follows him low and level, until it has come out behind him. Awnings press it down behind him, on
/// foot and at the wheel, instead of into them; who jumps below one leaves the picture at its top.
public sealed partial class TPSCameraController
{
    /// So much room is sure to be above his feet while he crouches.
    const float Crouching = 0.6f;

    /// He crouches, or has only just come out.
    bool isLow;

    /// The view itself is still under something.
    bool isCovered;

    /// Metres from his body up to where the view looks from.
    float rise;

    /// Of the height that the camera would have above that, the free share.
    float headRoom = 1;

    /// Beside his head, if neither that place nor the way there lies in something.
    Vector3 PivotAt(Vector3 offset)
    {
        isLow = State is PlayerCameraStateEnums.Crouch or PlayerCameraStateEnums.CrouchFire or PlayerCameraStateEnums.CrouchAim || isLow
            && rise < Standing - Crouching + offset.Y - 0.01f;
        var aside = offset with { Y = 0 };
        if (!isLow)
        {
            isCovered = false;
            rise = 2 * Standing;
            return Beside(BelowRoof(offset.Y), aside);
        }
        var body = followed - Vector3.UnitY * (Standing - Crouching);
        var height = offset.Y + Standing - Crouching;
        isCovered = rise < height - 0.01f && FreeShare(eye.Position, Vector3.UnitY * Crouching) < 1;
        rise = Math.Min(height * FreeShare(body, Vector3.UnitY * height, Room), isCovered ? rise : rise
            + (height + 0.02f - rise) * Smooth.Share(6, Time.Delta));
        return Beside(body + Vector3.UnitY * rise, aside);
    }

    /// Over his head, but not in what hangs there while he jumps.
    Vector3 BelowRoof(float height)
    {
        if (PlayerManager.Controller.Alive()?.FsmComp.CurrentState is not ActionJumpState)
            return followed + Vector3.UnitY * height;
        var foot = followed - Vector3.UnitY * Standing / 2;
        var up = Vector3.UnitY * (Standing / 2 + height);
        return foot + up * FreeShare(foot, up, Room);
    }

    Vector3 Beside(Vector3 middle, Vector3 aside) => middle + aside * FreeShare(middle, aside, Room);

    float HeadRoomAt(Vector3 pivot, Vector3 arm)
    {
        var up = Vector3.UnitY * Math.Max(arm.Y, 0);
        var ahead = pivot + WayAhead(pivot);
        var free = isLow ? isCovered ? headRoom : Math.Min(FreeShare(pivot, up), FreeShare(ahead, up))
            : Math.Min(RoomBelow(pivot, arm), RoomBelow(ahead, arm));
        return headRoom += (free - headRoom) * Smooth.Share(free < headRoom ? 15 : 4, Time.Delta);
    }

    /// What hangs over the way to the camera leaves this share of its height.
    float RoomBelow(Vector3 pivot, Vector3 arm) =>
        arm.Y > 0 && IsBlocked(pivot, arm, Radius, out var hit) && hit.Collider.Bounds.Min.Y - Radius - TopGap - pivot.Y is > 0 and var room
            ? Math.Min(room / arm.Y, 1) : 1;
}
