using Veyra.Config;

namespace Veyra.World.Cameras;

/// <summary>
/// With a wall close behind the player, the camera rises and looks down at the player instead of at the back of a head. It also rises
/// where the edge of a quay would hide a boat that lies below.
/// </summary>
public sealed partial class TPSCameraController
{
    /// <summary>
    /// Minimum distance in metres between the camera and the player's head at which both head and chest are in the picture.
    /// </summary>
    const float Enough = 1.4f;

    /// <summary>Degrees between two tested tilts.</summary>
    const float FirstTilt = 12;

    /// <summary>Steepest view downwards in degrees into a boat.</summary>
    const float Steepest = 88;

    /// <summary>Steepest view downwards in degrees on foot. It still shows who stands before the player.</summary>
    const float SteepestOnFoot = 52;

    /// <summary>Tilt in degrees from which the camera is behind the middle of the player instead of the shoulder.</summary>
    const float SteepTilt = 36;

    /// <summary>Angle in degrees between the player's body and the lower edge of the picture.</summary>
    const float EdgeGap = 10;

    /// <summary>Metres by which a steeper view must increase the camera's distance to be used.</summary>
    const float Worthwhile = 0.08f;

    /// <summary>Distance in metres from the point that the camera follows down to the middle of the body.</summary>
    const float BelowHead = 0.4f;

    /// <summary>Distance in metres from the point that the camera follows up to the top of the player's hair.</summary>
    const float AboveFollowed = 0.35f;

    /// <summary>Radius of the body in metres.</summary>
    const float BodyRadius = 0.75f;

    /// <summary>Degrees by which the camera looks further down than the player has chosen.</summary>
    float tilt;

    void Tilt()
    {
        var goal = FilmedPlayer.Vehicle is { } vehicle ? IsBoat(vehicle) ? FindTiltInto(vehicle) : 0
            : IsAiming || isLow || wet > 0 ? 0 : FindTilt();
        tilt += (goal - tilt) * Smooth.Share(goal > tilt ? 10 : 3, Time.Delta);
        if (tilt < 0.01f)
            tilt = 0;
    }

    /// <summary>
    /// Turns the view down or up as far as is needed to see body and head. A low ceiling can keep the camera below the place from which a
    /// steep view would show the player.
    /// </summary>
    void KeepInPicture()
    {
        if (FilmedPlayer.Vehicle != null || IsAiming)
            return;
        var least = Math.Min(DownTo(-BelowHead / 2) - lens.FieldOfView / 2 + EdgeGap, Math.Max(SteepestOnFoot, shownPitch));
        var most = DownTo(AboveFollowed) + lens.FieldOfView / 2 - EdgeGap / 2;
        eye.Rotation = Angles.ToRotation(new Vector3(Math.Max(Math.Min(shownPitch, most), least), shownYaw, 0));
    }

    /// <summary>Returns how many degrees below the horizon the camera sees a place this far above the followed point.</summary>
    float DownTo(float height)
    {
        var way = followed + Vector3.UnitY * height - eye.Position;
        var (sin, cos) = MathF.SinCos(shownYaw * Angles.ToRadians);
        return MathF.Atan2(-way.Y, Math.Max(way.X * sin + way.Z * cos, 0.01f)) * Angles.ToDegrees;
    }

    static bool IsBoat(IFilmedVehicle vehicle) =>
        ConfigLoader.VehicleBaseMap.GetValueOrDefault(vehicle.ConfigId)?.vechicleType == ConfigEnum.VehicleType.Boat;

    /// <summary>Returns the smallest tilt in degrees at which nothing hides the people in the boat from the camera.</summary>
    float FindTiltInto(IFilmedVehicle boat)
    {
        const float aboveDeck = 0.6f, toSeats = 0.45f;
        var crew = boat.Transform.Position + Vector3.UnitY * aboveDeck;
        var more = 0f;
        for (; shownPitch + more < Steepest; more += FirstTilt)
        {
            var arm = ArmAt(more, swing);
            if (FreeShare(followed, arm) >= 1 && !IsBlocked(crew, followed + arm - crew, toSeats, out _))
                break;
        }
        return more;
    }

    /// <summary>Returns the smallest tilt in degrees that shows head and chest, or the one with the furthest camera.</summary>
    float FindTilt()
    {
        var head = followed + Vector3.UnitY * current.UpTargetOffset;
        var (best, furthest) = (0f, 0f);
        for (var more = 0f; more == 0 || shownPitch + more <= SteepestOnFoot; more += FirstTilt)
        {
            var arm = ArmAt(more, swing);
            var reach = arm.Length() * FreeShare(head, arm);
            if (reach > furthest + Worthwhile)
                (best, furthest) = (more, reach);
            if (reach >= Enough)
                break;
        }
        return best;
    }
}
