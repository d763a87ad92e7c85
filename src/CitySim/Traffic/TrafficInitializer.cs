/*
 * Stores what the traffic systems look up in the world: one config per feature, the road map, a
 * cull point and a template per car kind. Call it once per world, as another call would create a
 * second road map entity and cull point.
 */
using CitySim.Core;
using CitySim.Roads.Streaming;
using CitySim.Traffic.Avoidance;
using CitySim.Traffic.Collisions;
using CitySim.Traffic.Lanes;
using CitySim.Traffic.Parking;

namespace CitySim.Traffic;

/// <summary>Adds everything to a world with roads that its traffic needs. Existing settings are kept.</summary>
public static class TrafficInitializer
{
    public static void Initialize(EntityWorld world, RoadMap roads, IReadOnlyList<CarKind> kinds)
    {
        world.AddConfig(new CullConfig());
        world.AddConfig(new TrafficCarSpawnerConfig());
        world.AddConfig(new TrafficCarSettingsConfig());
        world.AddConfig(new TrafficAntistuckConfig());
        world.AddConfig(new TrafficHornConfig());
        world.AddConfig(new TrafficCollisionConfig());
        world.AddConfig(new TrafficChangeLaneConfig());
        world.AddConfig(new TrafficParkingConfig());
        world.AddConfig(new RoadStreamingConfig());
        world.Add(world.Create(), roads);
        var point = world.Create();
        world.Add<CullPointTag>(point);
        world.Add<LocalTransform>(point);
        // The position in the list becomes the model number. Templates come last because they are
        // made from the car settings added above.
        for (var model = 0; model < kinds.Count; model++)
            TrafficTemplate.Make(world, kinds[model], model, world.Config<TrafficCarSettingsConfig>());
    }
}
