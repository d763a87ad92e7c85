using CitySim.Roads;

namespace CitySim.Crowd;

/// <summary>
/// Finds the shortest way on foot. Benches, doors and other places to stay can be the goal, but are never passed through.
/// </summary>
public sealed class PavementSearch(PedestrianGraph graph) : GraphSearch(graph.Count)
{
    int goal;

    /// <summary>Fills the list with all nodes from the start to the goal. Returns false if there is no way.</summary>
    public bool Find(int start, int end, List<int> way)
    {
        goal = end;
        return Find(start, [end], way);
    }

    protected override void Visit(int from)
    {
        foreach (var next in graph.GetConnected(from))
            if (next == goal || graph[next].IsOnTheWay)
                Reach(next, from, Vector3.Distance(graph[from].Position, graph[next].Position));
    }

    protected override float LeastFrom(int node) => Vector3.Distance(graph[node].Position, graph[goal].Position);
}
