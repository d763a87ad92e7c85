using CitySim.Core;
using CitySim.Roads;

namespace CitySim.Traffic.Areas;

/// Opens the gate of an area while nobody drives about in it, and closes the way there while its queue is full.
[UpdateIn<TrafficSimulationGroup>, After<TrafficObstacleSystem>, Before<TrafficCrossingSystem>]
public sealed class TrafficAreaSystem : GameSystem
{
    Query areas = null!;
    CarsOnPaths on = null!;

    protected override void OnCreate()
    {
        on = World.System<TrafficObstacleSystem>().Cars;
        Require<RoadMap>();
        Require(areas = Query().All<TrafficAreaComponent>());
    }

    protected override void OnUpdate()
    {
        var graph = World.Single<RoadMap>().Graph;
        foreach (var rows in areas)
            foreach (var i in rows)
            {
                ref readonly var area = ref rows.Read<TrafficAreaComponent>()[i];
                graph.GetLight(area.Gate).Held = Count(area.Inside, isInside: true) > 0 ? LightState.Red : LightState.Green;
                var isFull = Count(area.Waiting, isInside: false) >= area.MostInQueue;
                foreach (var path in area.Entering)
                    graph.Close(path, isFull);
            }
    }

    /// Who has parked is in nobody's way.
    int Count(int[] paths, bool isInside)
    {
        var count = 0;
        foreach (var path in paths)
            foreach (ref readonly var car in on.On(path))
                count += !isInside || World.IsOn<HasDriverTag>(car.Entity) ? 1 : 0;
        return count;
    }
}
