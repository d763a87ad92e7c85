using CitySim.Roads;

namespace CitySim.Crowd;

/// Finds the shortest way on foot. It leads to a bench or a door, but never through one.
public sealed class PavementSearch(PedestrianGraph graph) : GraphSearch(graph.Count)
{
    int goal;

    /// Fills the list with all nodes from the start to the goal. False when there is no way.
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
