/*
 * Sends a car to a chosen path by writing a route onto the car itself. Find searches the road
 * graph and, on success, adds a buffer of path keys and a TrafficFixedRouteComponent;
 * GetPathPoints and HasArrived read these two, and Release removes them. While it waits at the
 * end, the car is held by the NoTarget flag, which HasArrived sets and Release clears. The
 * searches and the list of found paths are reused from one call of Find to the next.
 */
using CitySim.Core;
using CitySim.Navigation;
using CitySim.Roads;
using CitySim.Traffic.Lanes;
using CitySim.Traffic.Parking;
using CitySim.Transit;

namespace CitySim.Traffic;

/// <summary>Sends cars to the end of a given path, where they wait.</summary>
[UpdateIn<TrafficProcessNodeGroup>(Place.First), Before<TrafficFixedRouteSwitchTargetNodeSystem>]
public sealed class TrafficCustomPathService : EntityCustomPathServiceBase
{
    /// <summary>Distance in metres from the front of a standing car to the end of its path within which it has arrived.</summary>
    const float Arrived = 2;

    readonly Dictionary<TrafficGroupType, PathSearch> searches = [];
    readonly List<int> found = [];

    public override void ChangeIdleState(Entity agent, bool isIdle)
    {
        if (!World.Has<TrafficStateComponent>(agent))
            return;
        ref var state = ref World.Write<TrafficStateComponent>(agent).TrafficIdleState;
        // Touches only the NoTarget bit, so a car that also stands for another reason, such as
        // IdleNode, keeps that reason.
        state = isIdle ? state | TrafficIdleState.NoTarget : state & ~TrafficIdleState.NoTarget;
    }

    public override void GetPathPoints(Entity agent, List<Vector3> points)
    {
        points.Clear();
        if (!World.TryRead<Buffer<FixedRouteNodeElement>>(agent, out var way))
            return;
        var graph = World.Single<RoadMap>().Graph;
        points.Add(World.Read<LocalTransform>(agent).Position);
        // Starts at the route element the car has reached. The count is 1 only while the list
        // holds just the car's position, so the first path begins at the car's local node and
        // later paths at node 0.
        foreach (ref readonly var node in way.Span[World.Read<TrafficFixedRouteComponent>(agent).RouteNodeIndex..])
            foreach (ref readonly var point in graph.GetRouteNodes(node.PathKey)[(points.Count == 1
                ? World.Read<TrafficPathComponent>(agent).LocalPathNodeIndex : 0)..])
                points.Add(point.Position);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        Require<RoadMap>();
    }

    protected override Query FindCandidates() => Query().All<TrafficTag, LocalTransform>();

    protected override bool IsIdle(Entity agent) => World.Read<TrafficStateComponent>(agent).IsIdle;

    /// <summary>Returns whether the car can be sent anywhere. Buses, trams and parking cars can't.</summary>
    protected override bool CanFollow(Entity agent) => World.Has<TrafficTag>(agent) && World.IsOn<HasDriverTag>(agent)
        && !World.Has<TrafficPublicIdleComponent>(agent) && !World.Has<TrainComponent>(agent)
        && !World.IsOn<TrafficParkingComponent>(agent);

    protected override PathStatus Find(Entity agent, int target)
    {
        var graph = World.Single<RoadMap>().Graph;
        // The cast to uint rejects negative numbers in the same comparison, as -1 becomes
        // 4294967295. Paths with a Place are refused as targets too.
        if ((uint)target >= (uint)graph.Count || !graph.IsLoaded(target) || graph.GetPathData(target).Place >= 0)
            return PathStatus.TargetNotExist;
        // A car that is changing lanes has no definite path yet.
        if (World.IsOn<TrafficChangingLaneEventTag>(agent))
            return PathStatus.WaitingForPath;
        var group = World.Read<TrafficTypeComponent>(agent).TrafficGroup;
        if (!searches.TryGetValue(group, out var search))
            searches[group] = search = new PathSearch(graph, group, changesAsCarsDo: true);
        ref var path = ref World.Write<TrafficPathComponent>(agent);
        // A car with permission to enter the crossroad can no longer change its next path.
        var isEntering = World.Read<TrafficCrossingComponent>(agent).Allowed is var allowed
            && allowed >= 0 && allowed == path.NextGlobalPathIndex;
        // The lanes beside the target are equally good goals.
        Span<int> goals = [target, .. graph.GetParallelPaths(target)];
        // A car that is entering is bound to its next path, so the search starts at the beginning
        // of that path instead of at the car's present progress.
        var (start, progress) = isEntering ? (path.NextGlobalPathIndex, 0) : (path.CurrentGlobalPathIndex, path.Progress);
        if (!search.Find(start, goals, graph.GetRouteNodes(target)[^1].Position, found, progress))
            return PathStatus.NotFound;
        // The route must begin with the path the car is on, because RouteNodeIndex starts at 0.
        // With current path 4 and found paths 7 and 9, it becomes 4, 7, 9.
        if (isEntering)
            found.Insert(0, path.CurrentGlobalPathIndex);
        var way = new Buffer<FixedRouteNodeElement>();
        foreach (var next in found)
            way.Add(new FixedRouteNodeElement { PathKey = next, StopProgress = -1, StopNode = -1 });
        World.Add(agent, way);
        // The car is its own route entity, since the buffer lies on the car.
        World.Add(agent, new TrafficFixedRouteComponent { RouteEntity = agent, EndsThere = true });
        // Has the next path chosen again, as the one picked earlier may not be on the new route.
        World.Switch<TrafficNextTrafficNodeRequestTag>(agent, true);
        return PathStatus.Found;
    }

    protected override bool HasArrived(Entity agent)
    {
        var path = World.Read<TrafficPathComponent>(agent);
        var length = World.Single<RoadMap>().Distances.Of(path.CurrentGlobalPathIndex)[^1];
        var last = World.Read<Buffer<FixedRouteNodeElement>>(agent).Count - 1;
        // Adding half the car's length to its progress gives its front. With progress 95, half
        // length 2.5 and path length 99, the sum is 99.5, so the car is near enough, but it must
        // also be on the last element and almost standing.
        var isThere = World.Read<TrafficFixedRouteComponent>(agent).RouteNodeIndex == last
            && path.Progress + World.Read<BoundsComponent>(agent).Extents.Z + Arrived > length
            && World.Read<SpeedComponent>(agent).Value < 0.1f;
        if (isThere)
            ChangeIdleState(agent, true);
        return isThere;
    }

    protected override void Release(Entity agent)
    {
        World.Remove<TrafficFixedRouteComponent>(agent);
        World.Remove<Buffer<FixedRouteNodeElement>>(agent);
        ChangeIdleState(agent, false);
        // A car that already has a next path keeps it; only one without needs a new choice to
        // drive on.
        if (World.Read<TrafficPathComponent>(agent).NextGlobalPathIndex < 0)
            World.Switch<TrafficNextTrafficNodeRequestTag>(agent, true);
    }
}
