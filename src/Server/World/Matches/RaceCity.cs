using Veyra.Protocol;
using Veyra.Server.Authored;

namespace Veyra.Server.World;

/// The city again, for those who race or deliver against each other. Nobody else is in it, and each finds his car at the start.
sealed class RaceCity(Universe universe, SceneKey key, Match match, MissionFile mission, Terrain city) : MatchScene(universe, key, match)
{
    /// Metres from a car to who stands beside it.
    const float Beside = 2.2f;

    /// <summary>Metres from the straight lines between the areas of the mission. Farther away, parked cars are scenery.</summary>
    const float TrackSide = 60;

    internal override Terrain Terrain => city;

    internal MissionFile Mission => mission;

    internal double MadeAt { get; } = universe.Now;

    /// Null before it begins, and when it can't.
    internal MissionRun? Run { get; set; }

    internal bool HasBegun { get; set; }

    /// Universe time; null while it is driven.
    internal double? OverSince { get; set; }

    /// By role.
    internal Dictionary<ulong, Vehicle> Cars { get; } = [];

    /// Since when somebody can't drive on.
    internal Dictionary<ulong, double> Stranded { get; } = [];

    internal bool IsNearTrack(Vector3 place)
    {
        for (var i = 0; i < mission.areas.Length; i++)
        {
            var (from, to) = (mission.areas[i].position, mission.areas[(i + 1) % mission.areas.Length].position);
            var (way, there) = ((to - from) with { Y = 0 }, (place - from) with { Y = 0 });
            var share = way == default ? 0 : Math.Clamp(Vector3.Dot(there, way) / way.LengthSquared(), 0, 1);
            if (Vector3.DistanceSquared(there, way * share) < TrackSide * TrackSide)
                return true;
        }
        return false;
    }

    internal override Vector3 FindFirstPlace() => mission.units.Select(static unit => unit.position + new Vector3(Beside, 0, 0)).FirstOrDefault(IsFree, mission.main.activatePos);
}
