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
    const float SteepestOnFoot = 58;

    /// <summary>Tilt in degrees from which the camera is behind the middle of the player instead of the shoulder.</summary>
    const float SteepTilt = 36;

    /// <summary>Angle in degrees between the player's body and the lower edge of the picture.</summary>
    const float EdgeGap = 10;

    /// <summary>Metres by which a steeper view must increase the camera's distance to be used.</summary>
    const float Worthwhile = 0.08f;

    /// <summary>Distance in metres from the point that the camera follows down to the middle of the body.</summary>
    const float BelowHead = 0.4f;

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

    /// <summary>Turns the view down as far as is needed to see the body.</summary>
    void KeepInPicture()
    {
        if (FilmedPlayer.Vehicle != null || IsAiming)
            return;
        var way = followed - Vector3.UnitY * BelowHead / 2 - eye.Position;
        var (sin, cos) = MathF.SinCos(shownYaw * Angles.ToRadians);
        var down = MathF.Atan2(-way.Y, Math.Max(way.X * sin + way.Z * cos, 0.01f)) * Angles.ToDegrees;
        var least = Math.Min(down - lens.FieldOfView / 2 + EdgeGap, Math.Max(SteepestOnFoot, shownPitch));
        if (least > shownPitch + tilt)
            eye.Rotation = Angles.ToRotation(new Vector3(least, shownYaw, 0));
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
            var arm = ArmAt(Angles.ToRotation(new Vector3(shownPitch + more, shownYaw, 0)));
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
            var arm = ArmAt(Angles.ToRotation(new Vector3(shownPitch + more, shownYaw, 0)));
            var reach = arm.Length() * FreeShare(head, arm);
            if (reach > furthest + Worthwhile)
                (best, furthest) = (more, reach);
            if (reach >= Enough)
                break;
        }
        return best;
    }
}
