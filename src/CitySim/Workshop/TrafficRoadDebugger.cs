using CitySim.Core;
using CitySim.Roads.Records;
using CitySim.Traffic;

namespace CitySim.Workshop;

/// <summary>
/// Puts the test cars of a field onto its crossroads, and removes them. They appear among the other traffic and drive on like it.
/// </summary>
[UpdateIn<SpawnerGroup>, After<TrafficSpawnerSystem>]
public sealed class TrafficRoadDebugger : GameSystem
{
    readonly List<(TrafficSpawnTestInfo Car, Vector3 Lane, double Due)> waiting = [];
    readonly List<Entity> spawned = [];

    /// <summary>The test cars that are on the roads.</summary>
    public IReadOnlyList<Entity> SpawnedCars
    {
        get
        {
            spawned.RemoveAll(car => !World.Exists(car));
            return spawned;
        }
    }

    /// <summary>Removes earlier test cars and puts up all those of the field, each after its delay.</summary>
    public void Spawn(RoadField field, RoadNetwork network)
    {
        Clear();
        foreach (var segment in field.Segments)
            if (!segment.IsRoad && segment.TrafficSpawnTestInfos.Count > 0 && segment.FindFault() == null)
            {
                var ends = SegmentShapes.JunctionOf(segment, 0).Ends;
                foreach (var car in segment.TrafficSpawnTestInfos)
                    if (car.IsSound && (uint)car.TrafficNodeIndex < (uint)ends.Count
                        && network.Nodes.Find(node => node.Position == ends[car.TrafficNodeIndex].Position) is { } road
                        && (uint)car.PathLaneIndex < (uint)road.RightLanes)
                        waiting.Add((car, road.LanePoint(LaneSide.Right, car.PathLaneIndex), Time.Now + car.SpawnDelay));
            }
    }

    /// <summary>Removes all test cars, also those that haven't appeared yet.</summary>
    public void Clear()
    {
        waiting.Clear();
        foreach (var car in SpawnedCars)
            World.Switch<PooledEventTag>(car, true);
        spawned.Clear();
    }

    protected override void OnCreate()
    {
        Require<RoadMap>();
        Require<Config<TrafficCarSpawnerConfig>>();
    }

    protected override void OnUpdate()
    {
        for (var i = 0; i < waiting.Count; i++)
            if (Time.Now >= waiting[i].Due && Put(waiting[i].Car, waiting[i].Lane))
                waiting.RemoveAt(i--);
    }

    /// <summary>Returns false while another car stands at the place.</summary>
    bool Put(TrafficSpawnTestInfo info, Vector3 lane)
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
        spawned.Add(car);
        return true;
    }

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
