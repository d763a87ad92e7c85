using CitySim.Core;
using CitySim.Roads;

namespace CitySim.Traffic;

/// <summary>Chooses at random the path that a car takes after its current one.</summary>
[UpdateIn<TrafficProcessNodeGroup>]
public sealed class TrafficFindNextTrafficNodeSystem : GameSystem
{
    /// <summary>Factor for the chance of a path that ends in a queue.</summary>
    const float QueueWeight = 0.1f;

    /// <summary>Distance in metres behind the crossroad within which a standing car counts as a queue.</summary>
    const float QueueEnd = 25;

    /// <summary>Half the length in metres from which a vehicle avoids tight bends.</summary>
    const float Long = 3.5f;

    readonly List<int> open = [];
    readonly List<float> weights = [];
    Query cars = null!;
    CarsOnPaths on = null!;
    RoadMap roads;

    protected override void OnCreate()
    {
        on = World.System<TrafficObstacleSystem>().Cars;
        Require<RoadMap>();
        Require(cars = Query().All<TrafficPathComponent, TrafficTypeComponent, TrafficNextTrafficNodeRequestTag>());
    }

    protected override void OnUpdate()
    {
        roads = World.Single<RoadMap>();
        foreach (var rows in cars)
        {
            var types = rows.Read<TrafficTypeComponent>();
            var bounds = rows.Read<BoundsComponent>();
            var paths = rows.Write<TrafficPathComponent>();
            foreach (var i in rows)
            {
                paths[i].NextGlobalPathIndex = Choose(roads.Graph, paths[i].CurrentGlobalPathIndex, types[i].TrafficGroup,
                    bounds[i].Extents.Z > Long);
                rows.Switch<TrafficNextTrafficNodeRequestTag>(i, false);
            }
        }
    }

    /// <summary>
    /// Returns the next path, or -1 if there is none or the car is on its way to a parking place. If all weights are 0, every path is
    /// equally likely.
    /// </summary>
    int Choose(PathGraph graph, int path, TrafficGroupType group, bool isLong)
    {
        if (graph.GetPathData(path).Place >= 0)
            return -1;
        open.Clear();
        weights.Clear();
        var sum = 0f;
        foreach (var next in graph.GetConnectedPaths(path))
            if ((graph.GetPathData(next).TrafficGroup & group) != 0)
            {
                var weight = graph.IsClosed(next) || isLong && roads.Distances.IsTight(next) ? 0
                    : graph.GetPathData(next).Weight * (EndsInQueue(graph, next) ? QueueWeight : 1);
                open.Add(next);
                weights.Add(weight);
                sum += weight;
            }
        if (open.Count == 0)
            return BesideOpenLane(graph, path, group) is var closed and >= 0 ? closed : graph.GetPathData(path).ConnectedPathIndex;
        if (sum <= 0)
            return open[World.Random.Next(open.Count)];
        var drawn = World.Random.NextSingle() * sum;
        var chosen = 0;
        while (chosen < open.Count - 1 && (drawn -= weights[chosen]) >= 0)
            chosen++;
        return open[chosen];
    }

    /// <summary>
    /// Returns a lane that is closed to the group but has an open one beside it, to which the car changes at once; -1 if there is none.
    /// </summary>
    static int BesideOpenLane(PathGraph graph, int path, TrafficGroupType group)
    {
        foreach (var next in graph.GetConnectedPaths(path))
            foreach (var beside in graph.GetParallelPaths(next))
                if ((graph.GetPathData(beside).TrafficGroup & group) != 0)
                    return next;
        return -1;
    }

    bool EndsInQueue(PathGraph graph, int path)
    {
        if (graph.GetPathData(path).EntersCrossroad)
            foreach (var beyond in graph.GetConnectedPaths(path))
                foreach (ref readonly var car in graph.GetPathData(beyond).Place < 0 ? on.On(beyond) : default)
                    if (car.Speed < 1 && car.Rear < QueueEnd)
                        return true;
        return false;
    }
}
