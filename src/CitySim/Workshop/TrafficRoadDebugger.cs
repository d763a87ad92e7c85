using CitySim.Core;
using CitySim.Roads.Records;
using CitySim.Traffic;
using CitySim.Traffic.Lanes;

namespace CitySim.Workshop;

/// <summary>
/// Puts the test cars of a field onto its crossroads, and removes them. They appear among the other traffic and drive on like it.
/// </summary>
[UpdateIn<SpawnerGroup>, After<TrafficSpawnerSystem>]
public sealed class TrafficRoadDebugger : GameSystem
{
    readonly List<(RoadSegmentCreator Crossroad, TrafficSpawnTestInfo Car, Vector3 Lane, double Due)> waiting = [];
    readonly List<(RoadSegmentCreator Crossroad, Entity Car)> spawned = [];

    /// <summary>The test cars that are on the roads.</summary>
    public IReadOnlyList<Entity> SpawnedCars => [.. spawned.Where(one => World.Exists(one.Car)).Select(static one => one.Car)];

    /// <summary>
    /// Puts up the test cars of all crossroads, each after its delay. At the start of the simulation, crossroads can leave theirs out.
    /// </summary>
    public void Spawn(RoadField field, RoadNetwork network, bool isStart = false)
    {
        foreach (var segment in field.Segments)
            if (!segment.IsRoad && segment.HasTestCars && (segment.SpawnOnPlay || !isStart) && segment.FindFault() == null)
            {
                if (segment.AutoClearOnSpawn)
                    Clear(segment);
                var ends = SegmentShapes.JunctionOf(segment, 0).Ends;
                foreach (var car in segment.TrafficSpawnTestInfos)
                    if (car.IsSound && (uint)car.TrafficNodeIndex < (uint)ends.Count
                        && FindRoad(network, ends[car.TrafficNodeIndex]) is { } road
                        && (uint)car.PathLaneIndex < (uint)road.RightLanes)
                        waiting.Add((segment, car, road.LanePoint(LaneSide.Right, car.PathLaneIndex), Time.Now + car.SpawnDelay));
            }
    }

    /// <summary>Removes the test cars of a crossroad, or of all if it is null, also those that haven't appeared yet.</summary>
    public void Clear(RoadSegmentCreator? crossroad = null)
    {
        waiting.RemoveAll(one => IsMeant(one.Crossroad));
        foreach (var (from, car) in spawned)
            if (IsMeant(from) && World.Exists(car))
                World.Switch<PooledEventTag>(car, true);
        spawned.RemoveAll(one => IsMeant(one.Crossroad) || !World.Exists(one.Car));

        bool IsMeant(RoadSegmentCreator other) => crossroad == null || other == crossroad;
    }

    protected override void OnCreate()
    {
        Require<RoadMap>();
        Require<Config<TrafficCarSpawnerConfig>>();
    }

    protected override void OnUpdate()
    {
        for (var i = 0; i < waiting.Count; i++)
            if (Time.Now >= waiting[i].Due && Put(waiting[i].Crossroad, waiting[i].Car, waiting[i].Lane))
                waiting.RemoveAt(i--);
    }

    /// <summary>Returns false while another car stands at the place.</summary>
    bool Put(RoadSegmentCreator crossroad, TrafficSpawnTestInfo info, Vector3 lane)
    {
        var roads = World.Single<RoadMap>();
        if (FindWay(roads, lane, info.PathIndexInLane) is not (>= 0 and var way))
            return true;
        var place = roads.PlaceAt(way, info.NormalizedPathPosition * roads.Distances.Of(way)[^1]);
        var car = World.System<TrafficSpawnerSystem>().Put(info.SpawnCarModel, place);
        if (car.IsNone)
            return false;
        if (info.IdleCar)
            World.Write<TrafficStateComponent>(car).TrafficIdleState |= TrafficIdleState.NoTarget;
        if (crossroad.DisableLaneChanging)
            World.Write<TrafficChangeLaneComponent>(car).CheckTimeStamp = double.PositiveInfinity;
        spawned.Add((crossroad, car));
        return true;
    }

    /// <summary>Returns the node where a road begins. It lies a little aside if the road touches another crossroad.</summary>
    static TrafficNode? FindRoad(RoadNetwork network, End end) => network.Nodes
        .Where(node => MathF.Abs(Angles.Difference(node.Heading, JunctionBuilder.HeadingOf(end.Outward))) < 1)
        .MinBy(node => Vector3.DistanceSquared(node.Position, end.Position));

    /// <summary>Returns one of the ways that begin at this point, or -1 if there aren't so many.</summary>
    static int FindWay(in RoadMap roads, Vector3 start, int number)
    {
        const float near = 0.05f;
        for (var path = 0; path < roads.Graph.Count; path++)
            if (roads.Graph.GetRouteNodes(path) is { Length: > 0 } points && Vector3.Distance(points[0].Position, start) < near
                && number-- == 0)
                return path;
        return -1;
    }
}
