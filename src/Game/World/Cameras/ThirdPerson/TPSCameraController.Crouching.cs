namespace Veyra.World.Cameras;

/// Under something low the view follows him low and level, until it has come out behind him.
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
            return Beside(followed + Vector3.UnitY * offset.Y, aside);
        }
        var body = followed - Vector3.UnitY * (Standing - Crouching);
        var height = offset.Y + Standing - Crouching;
        isCovered = rise < height - 0.01f && FreeShare(eye.Position, Vector3.UnitY * Crouching) < 1;
        rise = Math.Min(height * FreeShare(body, Vector3.UnitY * height, Room), isCovered ? rise : rise
            + (height + 0.02f - rise) * Smooth.Share(6, Time.Delta));
        return Beside(body + Vector3.UnitY * rise, aside);
    }

    Vector3 Beside(Vector3 middle, Vector3 aside) => middle + aside * FreeShare(middle, aside, Room);

    float HeadRoomAt(Vector3 pivot, float height)
    {
        var up = Vector3.UnitY * height;
        var free = !isLow ? 1 : isCovered ? headRoom : Math.Min(FreeShare(pivot, up), FreeShare(pivot + WayAhead(pivot), up));
        return headRoom += (free - headRoom) * Smooth.Share(free < headRoom ? 15 : 4, Time.Delta);
    }
}
