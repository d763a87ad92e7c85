namespace CitySim.Roads;

/// Finds the shortest way over the lanes. It keeps what one search needs for the next.
public sealed class PathSearch(PathGraph graph)
{
    /// Metres that somebody rather drives than change lanes.
    const float ChangeOfLane = 6;

    readonly float[] lengths = new float[graph.Count];
    readonly int[] cameFrom = new int[graph.Count];
    readonly PriorityQueue<int, float> openSet = new();

    /// Fills the list with all paths from the start to one of the goals, which lie around a place. Where one has to change lanes, only
    /// the lane is in it that leads on. False when there is no way.
    public bool Find(int start, ReadOnlySpan<int> goals, Vector3 place, List<int> way)
    {
        way.Clear();
        Array.Fill(lengths, float.MaxValue);
        openSet.Clear();
        lengths[start] = 0;
        cameFrom[start] = -1;
        openSet.Enqueue(start, 0);
        while (openSet.TryDequeue(out var path, out _))
        {
            if (goals.Contains(path))
            {
                for (; path >= 0; path = cameFrom[path])
                    way.Add(path);
                way.Reverse();
                for (var i = way.Count - 2; i >= 0; i--)
                    if (graph.GetParallelPaths(way[i]).Contains(way[i + 1]))
                        way.RemoveAt(i);
                return true;
            }
            foreach (var beside in graph.GetParallelPaths(path))
                Reach(beside, path, lengths[path] + ChangeOfLane, place);
            foreach (var next in graph.GetConnectedPaths(path))
                if (graph.GetPathData(next).Place < 0)
                    Reach(next, path, lengths[path] + graph.GetPathData(next).PathLength, place);
        }
        return false;
    }

    void Reach(int path, int from, float length, Vector3 place)
    {
        if (length >= lengths[path])
            return;
        lengths[path] = length;
        cameFrom[path] = from;
        openSet.Enqueue(path, length + Vector3.Distance(graph.GetRouteNodes(path)[^1].Position, place));
    }
}
