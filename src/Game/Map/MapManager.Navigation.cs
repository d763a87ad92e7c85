using Engine;
using Veyra.Framework.Manager;

namespace Veyra.Gameplay.Modules.UI;

/// Where the player wants to go, and where his mission sends him.
public sealed partial class MapManager
{
    public const int CustomIconType = 10;

    readonly Destination _custom = new(EventId.UpdateCustomNavPath), _mission = new(EventId.UpdateMissionNavPath);

    /// Metres: so near a goal is reached, and after so many the way begins anew.
    float _navRefreshResolution;

    public static bool HasCustomDestination => p_instance!._custom.IsSet;

    public static Vector3 CustomNavTargetPos => p_instance!._custom.Place;

    public static List<Vector3> CustomNavPoints => p_instance!._custom.Points;

    public static List<Vector3> MissionNavPoints => p_instance!._mission.Points;

    public static void SetCustomDestination(Vector3 destinationPos) => p_instance!._custom.Set(destinationPos);

    public static void ClearCustomNavigation() => p_instance!._custom.Clear();

    public static void SetMissionDestination(Vector3 destinationPos)
    {
        if (p_instance!._mission.IsSet)
            EventManager.SendEvent(EventId.CancelMissionDestination);
        p_instance._mission.Set(destinationPos);
    }

    public static void ClearMissionNavigation() => p_instance!._mission.Clear();

    /// The mission itself says when its goal is reached.
    void UpdateNavigationPath(Vector3 player)
    {
        if (_custom.IsSet && Vector3.DistanceSquared(_custom.Place, player) < _navRefreshResolution * _navRefreshResolution)
            _custom.Clear();
        if (_streets == null)
            return;
        _custom.Follow(player, _streets, _navRefreshResolution);
        _mission.Follow(player, _streets, _navRefreshResolution);
    }
}
