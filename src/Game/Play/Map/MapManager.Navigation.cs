using Veyra.Protocol;

namespace Veyra.Play.Map;

/// <summary>Destinations of the player and of his mission.</summary>
public sealed partial class MapManager
{
    public const int CustomIconType = 10;

    readonly Destination custom = new(MapEvents.UpdateCustomNavPath), mission = new(MapEvents.UpdateMissionNavPath);

    /// <summary>Distance in metres at which a destination counts as reached, and after which the way is updated.</summary>
    float navRefreshResolution;

    public static bool HasCustomDestination => p_instance!.custom.IsSet;

    public static Vector3 CustomNavTargetPos => p_instance!.custom.Place;

    public static List<Vector3> CustomNavPoints => p_instance!.custom.Points;

    public static List<Vector3> MissionNavPoints => p_instance!.mission.Points;

    public static void SetCustomDestination(Vector3 destinationPos) => p_instance!.custom.Set(destinationPos);

    public static void ClearCustomNavigation() => p_instance!.custom.Clear();

    public static void SetMissionDestination(Vector3 destinationPos)
    {
        if (p_instance!.mission.IsSet)
            EventManager.SendEvent(MapEvents.CancelMissionDestination);
        p_instance.mission.Set(destinationPos);
    }

    public static void ClearMissionNavigation() => p_instance!.mission.Clear();

    /// <summary>Sets the mission's first goal as its destination; null removes it.</summary>
    static void LeadTo(MapTagProto? goal)
    {
        if (goal == null)
        {
            if (p_instance!.mission.IsSet)
                ClearMissionNavigation();
        }
        else if (!p_instance!.mission.IsSet || p_instance.mission.Place != goal.Pos.ToVec3())
            SetMissionDestination(goal.Pos.ToVec3());
    }

    /// <summary>
    /// Updates the ways. The player's own destination is removed when he reaches it; a mission decides itself when its goal is reached.
    /// </summary>
    void UpdateNavigationPath(Vector3 player)
    {
        if (custom.IsSet && Vector3.DistanceSquared(custom.Place, player) < navRefreshResolution * navRefreshResolution)
            custom.Clear();
        if (streets == null)
            return;
        var isOnFoot = PlayerManager.Controller?.FsmComp.CurrentState is not VehicleStateBase;
        custom.Follow(player, streets, navRefreshResolution, isOnFoot);
        mission.Follow(player, streets, navRefreshResolution, isOnFoot);
    }
}
