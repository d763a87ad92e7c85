/*
 * Gives each traffic area a gate light of its own and collects the paths inside the area. AddGates
 * has to run before Bake, which looks up the gate of the first queue node. In between, RoadBaker
 * reads Gates to put the light on paths that leave a queue node.
 */
using CitySim.Roads.Records;
using CitySim.Traffic.Areas;

namespace CitySim.Roads.Baking;

/// <summary>Finds the paths that belong to each traffic area, which only one car at a time may enter.</summary>
sealed class AreaBaker(UsableRoads roads, Action<string> report)
{
    /// <summary>Number of the light at each queue node, by the node's id.</summary>
    internal Dictionary<int, int> Gates { get; } = [];

    internal void AddGates(RoadNetwork network, List<LightCycle> lights)
    {
        foreach (var area in network.Areas)
        {
            // The index in the list is the light's number: if it holds 4 lights, this one becomes
            // number 4.
            lights.Add(new LightCycle([new LightPhase(LightState.Green, 1)], area.Id));
            foreach (var node in area.Queue)
                Gates[node] = lights.Count - 1;
        }
    }

    internal void Bake(RoadNetwork network, PathGraph graph, EntityWorld world)
    {
        foreach (var area in network.Areas)
        {
            var waiting = PathsTo(area.Queue);
            var inside = new HashSet<int>(roads.Paths.Index()
                .Where(path => path.Item.SourceSide == LaneSide.Right && area.Queue.Contains(path.Item.SourceNode))
                .Select(static path => path.Index));
            // Also ensures that Queue has an entry, which Queue[0] below needs.
            if (waiting.Length == 0 || inside.Count == 0 || area.MostInQueue < 1)
            {
                report($"The area {area.Id} has no place to queue or no road behind it, so it admits every car.");
                continue;
            }
            // Follows the graph from the queue. A path that ends at an exit node is kept but not
            // followed further. Known paths aren't queued again, so loops end.
            var open = new Queue<int>(inside);
            while (open.TryDequeue(out var path))
                if (!area.Exit.Contains(roads.Paths[path].TargetNode))
                    foreach (var next in graph.GetConnectedPaths(path))
                        if (inside.Add(next))
                            open.Enqueue(next);
            world.Add(world.Create(), new TrafficAreaComponent(PathsTo(area.Enter), waiting, [.. inside], Gates[area.Queue[0]], area));
        }
    }

    int[] PathsTo(List<int> nodes) =>
        [.. roads.Paths.Index().Where(path => nodes.Contains(path.Item.TargetNode)).Select(static path => path.Index)];
}
