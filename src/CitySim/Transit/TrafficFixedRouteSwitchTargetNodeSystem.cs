using CitySim.Traffic;

namespace CitySim.Transit;

/// <summary>Sets the next path of buses and of cars that were sent somewhere. Trams follow their rails instead.</summary>
[UpdateIn<TrafficProcessNodeGroup>(Place.First)]
public sealed class TrafficFixedRouteSwitchTargetNodeSystem : GameSystem
{
    Query vehicles = null!;

    protected override void OnCreate()
    {
        Require<RoadMap>();
        Require(vehicles = Query().All<TrafficFixedRouteComponent, TrafficPathComponent, TrafficNextTrafficNodeRequestTag>()
            .None<TrainComponent>());
    }

    protected override void OnUpdate()
    {
        var graph = World.Single<RoadMap>().Graph;
        foreach (var rows in vehicles)
        {
            var routes = rows.Write<TrafficFixedRouteComponent>();
            var paths = rows.Write<TrafficPathComponent>();
            foreach (var i in rows)
            {
                var way = World.Read<Buffer<FixedRouteNodeElement>>(routes[i].RouteEntity).Span;
                ref var node = ref routes[i].RouteNodeIndex;
                if (way[node].PathKey != paths[i].CurrentGlobalPathIndex)
                    node = (node + 1) % way.Length;
                var next = routes[i].Next(way);
                // The next road may not be loaded yet.
                var isThere = next < 0 || graph.IsLoaded(next);
                paths[i].NextGlobalPathIndex = !isThere || graph.IsBeside(paths[i].CurrentGlobalPathIndex, next) ? -1 : next;
                rows.Switch<TrafficNextTrafficNodeRequestTag>(i, !isThere);
            }
        }
    }
}
