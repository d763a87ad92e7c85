using Veyra.Config;

namespace Veyra.World.Cameras;

/// <summary>The camera rises where the edge of a quay would hide a boat that lies below.</summary>
public sealed partial class TPSCameraController
{
    /// <summary>Degrees between two tested tilts.</summary>
    const float FirstTilt = 12;

    /// <summary>Steepest view downwards in degrees into a boat.</summary>
    const float Steepest = 88;

    /// <summary>Degrees by which the camera looks further down into a boat than the player has chosen.</summary>
    float tilt;

    void Tilt()
    {
        var goal = FilmedPlayer.Vehicle is { } vehicle && IsBoat(vehicle) ? FindTiltInto(vehicle) : 0;
        tilt += (goal - tilt) * Smooth.Share(goal > tilt ? 10 : 3, Time.Delta);
        if (tilt < 0.01f)
            tilt = 0;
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
}
