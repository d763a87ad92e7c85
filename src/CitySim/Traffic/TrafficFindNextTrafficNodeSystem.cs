using CitySim.Core;
using CitySim.Roads;

namespace CitySim.Traffic;

/// Chooses by chance how a car goes on after its present path, among the ways that are open to it.
[UpdateIn<TrafficProcessNodeGroup>]
public sealed class TrafficFindNextTrafficNodeSystem : GameSystem
{
    readonly List<int> open = [];
    Query cars = null!;

    protected override void OnCreate()
    {
        Require<RoadMap>();
        Require(cars = Query().All<TrafficPathComponent, TrafficTypeComponent, TrafficNextTrafficNodeRequestTag>());
    }

    protected override void OnUpdate()
    {
        var graph = World.Single<RoadMap>().Graph;
        foreach (var rows in cars)
        {
            var types = rows.Read<TrafficTypeComponent>();
            var paths = rows.Write<TrafficPathComponent>();
            foreach (var i in rows)
            {
                paths[i].NextGlobalPathIndex = Choose(graph, paths[i].CurrentGlobalPathIndex, types[i].TrafficGroup);
                rows.Switch<TrafficNextTrafficNodeRequestTag>(i, false);
            }
        }
    }

    /// -1 when no way is open, and on the way to a place. When nobody is drawn to any of them, each is as good.
    int Choose(PathGraph graph, int path, TrafficGroupType group)
    {
        if (graph.GetPathData(path).Place >= 0)
            return -1;
        open.Clear();
        var sum = 0f;
        foreach (var next in graph.GetConnectedPaths(path))
            if ((graph.GetPathData(next).TrafficGroup & group) != 0)
            {
                open.Add(next);
                sum += graph.GetPathData(next).Weight;
            }
        if (open.Count == 0)
            return graph.GetPathData(path).ConnectedPathIndex;
        if (sum <= 0)
            return open[World.Random.Next(open.Count)];
        var drawn = World.Random.NextSingle() * sum;
        var chosen = 0;
        while (chosen < open.Count - 1 && (drawn -= graph.GetPathData(open[chosen]).Weight) >= 0)
            chosen++;
        return open[chosen];
    }
}
