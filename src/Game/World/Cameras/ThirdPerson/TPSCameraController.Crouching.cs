namespace Veyra.World.Cameras;

/// <summary>
/// Keeps the view below low ceilings. The camera is low and level while the player crouches, and stays so until the camera itself has left
/// the low place. Awnings push it down, so that it doesn't pass through them.
/// </summary>
public sealed partial class TPSCameraController
{
    /// <summary>Height in metres above the feet that is always free while the player crouches.</summary>
    const float Crouching = 0.6f;

    /// <summary>True while the player crouches, and for a moment after.</summary>
    bool isLow;

    /// <summary>True while the camera itself is below a low ceiling.</summary>
    bool isCovered;

    /// <summary>Height in metres of the point beside the player's head, above the crouching player's body.</summary>
    float rise;

    /// <summary>Share of the way from the player's head to the point beside it that walls leave free.</summary>
    float sideRoom = 1;

    /// <summary>Share of the camera's height above the point beside the player's head that ceilings leave free.</summary>
    float headRoom = 1;

    /// <summary>Returns the point beside the player's head that the camera looks past. Obstacles move it closer to the player.</summary>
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

    /// <summary>Returns the point above the player's head, limited by obstacles overhead during a jump.</summary>
    Vector3 BelowRoof(float height)
    {
        if (PlayerManager.Controller.Alive()?.FsmComp.CurrentState is not ActionJumpState)
            return followed + Vector3.UnitY * height;
        var foot = followed - Vector3.UnitY * Standing / 2;
        var up = Vector3.UnitY * (Standing / 2 + height);
        return foot + up * FreeShare(foot, up, Room);
    }

    /// <summary>Returns the point beside the head. It moves inwards before a wall reaches it.</summary>
    Vector3 Beside(Vector3 middle, Vector3 aside)
    {
        var now = FreeShare(middle, aside, Room);
        var soon = Math.Min(now, FreeShare(middle + WayAhead(middle), aside, Room));
        sideRoom = Math.Min(now, sideRoom + (soon - sideRoom) * Smooth.Share(soon < sideRoom ? 15 : 4, Time.Delta));
        return middle + aside * sideRoom;
    }

    float HeadRoomAt(Vector3 pivot, Vector3 arm)
    {
        var up = Vector3.UnitY * Math.Max(arm.Y, 0);
        var ahead = pivot + WayAhead(pivot);
        var free = isLow ? isCovered ? headRoom : Math.Min(FreeShare(pivot, up), FreeShare(ahead, up))
            : Math.Min(RoomBelow(pivot, arm), RoomBelow(ahead, arm));
        return headRoom += (free - headRoom) * Smooth.Share(free < headRoom ? 15 : 4, Time.Delta);
    }

    /// <summary>Returns the share of the camera's height that obstacles above the way to the camera leave free.</summary>
    float RoomBelow(Vector3 pivot, Vector3 arm) =>
        arm.Y > 0 && IsBlocked(pivot, arm, Radius, out var hit) && hit.Collider.Bounds.Min.Y - Radius - TopGap - pivot.Y is > 0 and var room
            ? Math.Min(room / arm.Y, 1) : 1;
}
