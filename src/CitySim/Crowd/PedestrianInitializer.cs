using CitySim.Crowd.Fear;
using CitySim.Roads;

namespace CitySim.Crowd;

/// Puts into a world with pavements what their people need. Settings that are there already stay.
public static class PedestrianInitializer
{
    public static void Initialize(EntityWorld world, CrowdCatalogue catalogue)
    {
        world.AddConfig(new PedestrianSpawnerConfig());
        world.AddConfig(new PedestrianSettingsConfig());
        world.AddConfig(new ScaryTriggerConfig());
        world.AddConfig(catalogue);
        world.Add(world.Create(), new PavementsReference(
            new Pavements(world.Single<PedestrianGraphReference>().Graph, world.Single<PathGraphReference>().Graph)));
    }
}
