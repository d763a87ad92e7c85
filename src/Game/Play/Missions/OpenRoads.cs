using CitySim.Traffic;
using Engine.Entities;

namespace Veyra.Play.Missions;

/// Fewer cars are on the streets while the player is on a mission, so that nobody fails in a jam. Afterwards they fill up again.
sealed class OpenRoads
{
    /// Of the usual cars.
    const float Share = 0.3f;

    /// In seconds.
    const double Interval = 3;

    /// The city may be loaded anew meanwhile: then its cars are thinned again.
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
