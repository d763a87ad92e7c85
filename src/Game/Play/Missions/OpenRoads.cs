using CitySim.Traffic;
using Engine.Entities;

namespace Veyra.Play.Missions;

/// Fewer cars come while the player is on a mission, so that nobody fails in a jam. Afterwards the streets fill up again.
sealed class OpenRoads
{
    /// Of the usual cars.
    const float Share = 0.45f;

    EntityWorld? world;
    TrafficCarSpawnerConfig? usual;

    internal void Update()
    {
        if (MissionManager.curMissionCfg != null == (usual != null))
            return;
        if (usual == null)
        {
            world = DefaultWorldUtils.DefaultWorld;
            if (world == null || world.CountOf<Config<TrafficCarSpawnerConfig>>() == 0)
                return;
            usual = world.Config<TrafficCarSpawnerConfig>();
            world.SetConfig(usual with { PreferableCount = (int)(usual.PreferableCount * Share) });
            return;
        }
        if (world == DefaultWorldUtils.DefaultWorld)
            world!.SetConfig(usual);
        (world, usual) = (null, null);
    }
}
