namespace CitySim.Roads;

/// <summary>
/// Finds the shortest way over the lanes for vehicles of a traffic group. With <c>changesAsCarsDo</c>, lane changes need enough road and
/// the result contains the lanes that are left; otherwise only the lanes that lead to the goal.
/// </summary>
public sealed class PathSearch(PathGraph graph, TrafficGroupType group = TrafficGroupType.Road, bool changesAsCarsDo = false)
    : GraphSearch(graph.Count)
{
    /// <summary>Extra cost of a lane change, in metres.</summary>
    const float ChangeOfLane = 6;

    int start;
    float progress;
    Vector3 goal;

    /// <summary>
    /// Fills the list with the paths from <paramref name="from"/> to one of the goals, which all lie near <paramref name="place"/>. The
    /// vehicle has already driven <paramref name="after"/> metres on the first path. Returns false if there is no way.
    /// </summary>
    public bool Find(int from, ReadOnlySpan<int> goals, Vector3 place, List<int> way, float after = 0)
    {
        (start, progress, goal) = (from, after, place);
        if (!Find(from, goals, way))
            return false;
        for (var i = way.Count - 2; i >= 0 && !changesAsCarsDo; i--)
            if (graph.IsBeside(way[i], way[i + 1]))
                way.RemoveAt(i);
        return true;
    }

    protected override void Visit(int from)
    {
        if (!changesAsCarsDo || HasRoomForChange(from))
            foreach (var beside in graph.GetParallelPaths(from))
                if ((graph.GetPathData(beside).TrafficGroup & group) != 0)
                    Reach(beside, from, ChangeOfLane);
        foreach (var next in graph.GetConnectedPaths(from))
            if (graph.GetPathData(next).Place < 0 && (graph.GetPathData(next).TrafficGroup & group) != 0)
                Reach(next, from, graph.GetPathData(next).PathLength);
    }

    /// <summary>Returns whether enough road is left on the path for a lane change. A car changes lanes only once per road.</summary>
    bool HasRoomForChange(int path) => graph.GetPathData(path).PathLength - (path == start ? progress : 0) > PathGraph.RoomForChange
        && !(Before(path) is var before and >= 0 && graph.IsBeside(before, path));

    protected override float LeastFrom(int path) => Vector3.Distance(graph.GetRouteNodes(path)[^1].Position, goal);
}
