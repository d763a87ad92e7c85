using CitySim.Traffic;
using Engine.Entities;

namespace Veyra.Play.Missions;

/// <summary>Reduces the traffic while the player is on a mission, so that he doesn't fail because of a traffic jam.</summary>
sealed class OpenRoads
{
    /// <summary>Fraction of the usual traffic that remains.</summary>
    const float Share = 0.3f;

    /// <summary>Seconds between two checks of the number of cars.</summary>
    const double Interval = 3;

    /// <summary>The city whose traffic was reduced. If it is loaded again, its traffic must be reduced again.</summary>
    EntityWorld? world;
    TrafficCarSpawnerConfig? usual;
    double looksAt;

    internal void Update()
    {
        var now = DefaultWorldUtils.DefaultWorld;
        if (now != world)
            (world, usual) = (now, null);
        if (now == null || now.CountOf<Config<TrafficCarSpawnerConfig>>() == 0)
            return;
        var isOpen = MissionManager.curMissionCfg != null;
        if (isOpen && usual == null)
        {
            usual = now.Config<TrafficCarSpawnerConfig>();
            now.SetConfig(usual with { PreferableCount = (int)(usual.PreferableCount * Share) });
        }
        else if (!isOpen && usual != null)
        {
            now.SetConfig(usual);
            usual = null;
        }
        if (usual == null || Timer.Time < looksAt)
            return;
        looksAt = Timer.Time + Interval;
        now.System<TrafficSpawnerSystem>().Thin((int)(usual.PreferableCount * Share));
    }
}
