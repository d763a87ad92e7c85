namespace CitySim.Roads;

/// Finds the shortest way over the lanes, for those who may use them. Some only want to know which lanes lead there; for those who have
/// to change lanes as cars do, also the lanes are in it that they leave.
public sealed class PathSearch(PathGraph graph, TrafficGroupType group = TrafficGroupType.Road, bool changesAsCarsDo = false)
    : GraphSearch(graph.Count)
{
    /// Metres that somebody rather drives than change lanes.
    const float ChangeOfLane = 6;

    int start;
    float progress;
    Vector3 goal;

    /// Fills the list with all paths from the start, on which he has come so many metres, to one of the goals, which lie around a place.
    /// False when there is no way.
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

    /// Nobody changes twice on one road.
    bool HasRoomForChange(int path) => graph.GetPathData(path).PathLength - (path == start ? progress : 0) > PathGraph.RoomForChange
        && !(Before(path) is var before and >= 0 && graph.IsBeside(before, path));

    protected override float LeastFrom(int path) => Vector3.Distance(graph.GetRouteNodes(path)[^1].Position, goal);
}
