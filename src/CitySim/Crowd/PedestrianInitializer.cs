using CitySim.Crowd.Fear;
using CitySim.Traffic;

namespace CitySim.Crowd;

/// <summary>Adds everything to a world with pavements that its people need. Existing settings are kept.</summary>
public static class PedestrianInitializer
{
    public static void Initialize(EntityWorld world, CrowdCatalogue catalogue)
    {
        world.AddConfig(new PedestrianSpawnerConfig());
        world.AddConfig(new PedestrianSettingsConfig());
        world.AddConfig(new ScaryTriggerConfig());
        world.AddConfig(catalogue);
        world.Add(world.Create(), new PavementsReference(
            new Pavements(world.Single<PedestrianGraphReference>().Graph, world.Single<RoadMap>())));
    }
}
