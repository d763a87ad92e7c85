using CitySim.Crowd;
using CitySim.Traffic;

namespace CitySim.Navigation;

/// <summary>Tells listeners when a person reaches a pavement node or a car enters a path. Main thread only.</summary>
[UpdateIn<FrameStartGroup>, After<PedestrianNodeSystem>]
public sealed class TriggerNodeService : GameSystem
{
    readonly Dictionary<int, Action<Entity>> nodes = [], paths = [];
    readonly List<(Action<Entity> Listener, Entity Who)> arrived = [];
    HashSet<(Entity Car, int Path)> on = [], before = [];
    CarsOnPaths cars = null!;

    /// <summary>Adds a listener for a node of the pedestrian graph.</summary>
    public void ListenToNode(int node, Action<Entity> listener) => nodes[node] = nodes.GetValueOrDefault(node) + listener;

    /// <summary>Adds a listener for a path of the road graph.</summary>
    public void ListenToPath(int path, Action<Entity> listener) => paths[path] = paths.GetValueOrDefault(path) + listener;

    public void StopNode(int node, Action<Entity> listener) => Stop(nodes, node, listener);

    public void StopPath(int path, Action<Entity> listener) => Stop(paths, path, listener);

    internal void Reach(Entity person, int node)
    {
        if (nodes.TryGetValue(node, out var listener))
            arrived.Add((listener, person));
    }

    protected override void OnCreate() => cars = World.System<TrafficObstacleSystem>().Cars;

    protected override void OnUpdate()
    {
        (on, before) = (before, on);
        on.Clear();
        foreach (var (path, listener) in paths)
            foreach (ref readonly var car in cars.On(path))
                if (on.Add((car.Entity, path)) && !before.Contains((car.Entity, path)))
                    arrived.Add((listener, car.Entity));
        // Listeners may change the world, so a person or car may no longer exist.
        for (var i = 0; i < arrived.Count; i++)
            if (World.Exists(arrived[i].Who))
                arrived[i].Listener(arrived[i].Who);
        arrived.Clear();
    }

    static void Stop(Dictionary<int, Action<Entity>> all, int place, Action<Entity> listener)
    {
        if (all.GetValueOrDefault(place) - listener is { } others)
            all[place] = others;
        else
            all.Remove(place);
    }
}
