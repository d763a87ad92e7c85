using Veyra.Protocol;
using Veyra.Server.Authored;

namespace Veyra.Server.World;

/// <summary>A copy of the city for a race or delivery match, with only its players in it. Each of them finds a car at the start.</summary>
sealed class RaceCity(Universe universe, SceneKey key, Match match, MissionFile mission, Terrain city) : MatchScene(universe, key, match)
{
    /// <summary>Distance in metres from a car at which its player is placed beside it.</summary>
    const float Beside = 2.2f;

    /// <summary>
    /// Maximum distance in metres between a parked car and the track, taken as straight lines between the mission's areas. Cars farther
    /// away are scenery that nobody can use.
    /// </summary>
    const float TrackSide = 60;

    internal override Terrain Terrain => city;

    internal MissionFile Mission => mission;

    /// <summary>Time at which the scene was created, in seconds on the server's clock.</summary>
    internal double MadeAt { get; } = universe.Now;

    /// <summary>The running mission of the race. Null before it begins, and if it can't begin.</summary>
    internal MissionRun? Run { get; set; }

    internal bool HasBegun { get; set; }

    /// <summary>Time at which the mission has ended, in seconds on the server's clock; null before that.</summary>
    internal double? OverSince { get; set; }

    /// <summary>The current car of each player, by role.</summary>
    internal Dictionary<ulong, Vehicle> Cars { get; } = [];

    /// <summary>Time since which a player can't drive on, by role, in seconds on the server's clock.</summary>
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

    internal override Vector3 FindFirstPlace() => mission.units.Select(static unit => unit.position + new Vector3(Beside, 0, 0))
        .FirstOrDefault(IsFree, mission.main.activatePos);
}
