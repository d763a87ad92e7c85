using CitySim.Traffic;

namespace CitySim.Transit;

/// Tells buses the next path of their line. Trams find it on their rails.
[UpdateIn<TrafficProcessNodeGroup>(Place.First)]
public sealed class TrafficFixedRouteSwitchTargetNodeSystem : GameSystem
{
    Query vehicles = null!;

    protected override void OnCreate() =>
        Require(vehicles = Query().All<TrafficFixedRouteComponent, TrafficPathComponent, TrafficNextTrafficNodeRequestTag>()
            .None<TrainComponent>());

    protected override void OnUpdate()
    {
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
                paths[i].NextGlobalPathIndex = way[(node + 1) % way.Length].PathKey;
                rows.Switch<TrafficNextTrafficNodeRequestTag>(i, false);
            }
        }
    }
}
