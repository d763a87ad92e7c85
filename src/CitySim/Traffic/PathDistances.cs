using CitySim.Roads;

namespace CitySim.Traffic;

/// How far along its path each point lies, and which ways through crossroads are in each other's way: worked out once, so that
/// cars only compare numbers.
public sealed class PathDistances
{
    /// Cars whose middles come nearer than this touch.
    const float Clearance = 2.7f;

    readonly PathGraph graph;
    readonly float[] points;
    readonly List<Meeting>[] meetings;

    public PathDistances(PathGraph graph)
    {
        this.graph = graph;
        points = new float[graph.NodeCount];
        meetings = new List<Meeting>[graph.Count];
        for (var path = 0; path < graph.Count; path++)
        {
            meetings[path] = [];
            var nodes = graph.GetRouteNodes(path);
            var distances = points.AsSpan(graph.GetPathData(path).NodeIndex);
            for (var i = 1; i < nodes.Length; i++)
                distances[i] = distances[i - 1] + Vector3.Distance(nodes[i - 1].Position, nodes[i].Position);
        }
        FindMeetings();
    }

    /// For each point of the path, the metres from its start. The last one is the path's length.
    public ReadOnlySpan<float> Of(int path) => points.AsSpan(graph.GetPathData(path).NodeIndex, graph.GetPathData(path).NodeCount);

    /// The first point that lies farther along the path; the last one beyond its end.
    public int NodeAfter(int path, float progress)
    {
        var distances = Of(path);
        var node = 1;
        while (node < distances.Length - 1 && distances[node] <= progress)
            node++;
        return node;
    }

    /// The other ways through the crossroad that can't be driven at the same time.
    public List<Meeting> MeetingsOf(int path) => meetings[path];

    /// Metres from the start of a path to the next crossroad.
    public float ToNextCrossroad(int path)
    {
        var length = Of(path)[^1];
        if (!graph.GetPathData(path).EntersCrossroad)
            return length;
        var least = float.PositiveInfinity;
        foreach (var next in graph.GetConnectedPaths(path))
            least = MathF.Min(least, graph.GetPathData(next).EntersCrossroad ? 0 : Of(next)[^1]);
        return float.IsFinite(least) ? length + least : length;
    }

    void FindMeetings()
    {
        var boxes = new List<(int Path, Vector3 Least, Vector3 Most)>();
        for (var path = 0; path < graph.Count; path++)
        {
            if (!graph.GetPathData(path).EntersCrossroad)
                continue;
            var (least, most) = (new Vector3(float.MaxValue), new Vector3(float.MinValue));
            foreach (var node in graph.GetRouteNodes(path))
                (least, most) = (Vector3.Min(least, node.Position), Vector3.Max(most, node.Position));
            boxes.Add((path, least - new Vector3(Clearance), most));
        }
        boxes.Sort(static (a, b) => a.Least.X.CompareTo(b.Least.X));
        for (var i = 0; i < boxes.Count; i++)
            for (var j = i + 1; j < boxes.Count && boxes[j].Least.X <= boxes[i].Most.X; j++)
                if (boxes[j].Least.Z <= boxes[i].Most.Z && boxes[i].Least.Z <= boxes[j].Most.Z
                    && !graph.GetNeighbourPaths(boxes[i].Path).Contains(boxes[j].Path))
                    Compare(boxes[i].Path, boxes[j].Path);
    }

    void Compare(int one, int other)
    {
        if (LastNear(one, other) is not { } end || LastNear(other, one) is not { } otherEnd)
            return;
        meetings[one].Add(new Meeting(other, otherEnd));
        meetings[other].Add(new Meeting(one, end));
    }

    /// How far along a path one is out of the other's way.
    float? LastNear(int path, int other)
    {
        var nodes = graph.GetRouteNodes(path);
        for (var i = nodes.Length - 1; i >= 0; i--)
            if (IsNear(nodes[i].Position, other))
                return Of(path)[Math.Min(i + 1, nodes.Length - 1)];
        return null;
    }

    bool IsNear(Vector3 point, int path)
    {
        var nodes = graph.GetRouteNodes(path);
        for (var i = 1; i < nodes.Length; i++)
        {
            var from = nodes[i - 1].Position;
            var along = nodes[i].Position - from;
            var share = Math.Clamp(Vector3.Dot(point - from, along) / MathF.Max(along.LengthSquared(), 0.001f), 0, 1);
            if (Vector3.DistanceSquared(point, from + along * share) < Clearance * Clearance)
                return true;
        }
        return false;
    }
}
