using CitySim.Roads;

namespace CitySim.Traffic;

/// <summary>
/// Holds precomputed distances along the paths and conflicts between paths on crossroads, so that cars only compare numbers.
/// </summary>
public sealed partial class PathDistances
{
    /// <summary>Distance in metres between the middles of two cars below which they touch.</summary>
    const float Clearance = 2.7f;

    /// <summary>
    /// Distance in metres from the middle of a lane within which a car on a path to or from a parking place or stop still counts as being
    /// in the lane.
    /// </summary>
    const float Beside = 2.4f;

    static readonly List<Meeting> nobody = [];
    static readonly List<int> nothing = [];

    readonly PathGraph graph;
    float[] points;
    readonly List<Meeting>[] meetings;
    readonly LaneShare[] shares;
    readonly List<int>[] into;
    readonly float[] turns;

    public PathDistances(PathGraph graph)
    {
        this.graph = graph;
        points = new float[graph.NodeCount];
        meetings = new List<Meeting>[graph.Count];
        for (var path = 0; path < graph.Count; path++)
        {
            meetings[path] = graph.IsLoaded(path) ? [] : nobody;
            var nodes = graph.GetRouteNodes(path);
            var distances = points.AsSpan(graph.GetPathData(path).NodeIndex);
            for (var i = 1; i < nodes.Length; i++)
                distances[i] = distances[i - 1] + Vector3.Distance(nodes[i - 1].Position, nodes[i].Position);
        }
        FindMeetings();
        shares = [.. Enumerable.Range(0, graph.Count).Select(ShareOf)];
        turns = [.. Enumerable.Range(0, graph.Count).Select(SideOfTurn)];
        into = [.. Enumerable.Range(0, graph.Count).Select(path => graph.IsLoaded(path) ? new List<int>() : nothing)];
        for (var path = 0; path < graph.Count; path++)
            Follow(path);
    }

    /// <summary>
    /// Returns, for each point of the path, its distance in metres from the start. The last value is the length of the path.
    /// </summary>
    public ReadOnlySpan<float> Of(int path) => points.AsSpan(graph.GetPathData(path).NodeIndex, graph.GetPathData(path).NodeCount);

    /// <summary>Returns the index of the first point beyond this place on the path, or of the last point if there is none.</summary>
    public int NodeAfter(int path, float progress)
    {
        var distances = Of(path);
        var node = 1;
        while (node < distances.Length - 1 && distances[node] <= progress)
            node++;
        return node;
    }

    /// <summary>Returns whether vehicles of the group may use the lane from this place on, as far ahead as a driver has to plan.</summary>
    public bool IsOpenAhead(int path, float progress, TrafficGroupType group)
    {
        ref readonly var lane = ref graph.GetPathData(path);
        if ((lane.TrafficGroup & group) == 0 || !lane.IsPartlyClosed)
            return (lane.TrafficGroup & group) != 0;
        var nodes = graph.GetRouteNodes(path);
        var distances = Of(path);
        for (var i = NodeAfter(path, progress); i < nodes.Length && distances[i - 1] < progress + PathGraph.RoomForChange; i++)
            if ((nodes[i - 1].Groups & group) == 0)
                return false;
        return true;
    }

    /// <summary>Returns the other paths through the crossroad that conflict with this one.</summary>
    public List<Meeting> MeetingsOf(int path) => meetings[path];

    /// <summary>Returns the lane that a path to or from a parking place or stop shares. Its number is -1 for all other paths.</summary>
    public ref readonly LaneShare LaneUnder(int path) => ref shares[path];

    /// <summary>Returns the paths that lead into this one.</summary>
    public List<int> WaysInto(int path) => into[path];

    /// <summary>
    /// Returns a negative number if the path turns left on a crossroad, a positive one if it turns right, and 0 otherwise.
    /// </summary>
    public float TurnOf(int path) => turns[path];

    /// <summary>Returns whether the path turns right so sharply that long vehicles would swing into the lanes beside it.</summary>
    public bool IsTight(int path) => turns[path] > 0 && Ends(path) is var (from, to) && Vector3.Dot(from, to) < -0.3f;

    /// <summary>Returns the distance in metres from the start of the path to the next crossroad.</summary>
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

    void Follow(int path)
    {
        foreach (var next in graph.GetConnectedPaths(path))
            into[next].Add(path);
    }

    float SideOfTurn(int path)
    {
        const float least = 0.5f;
        if (!graph.IsLoaded(path))
            return 0;
        var (from, to) = Ends(path);
        var side = from.Z * to.X - from.X * to.Z;
        return graph.GetPathData(path).EntersCrossroad && (MathF.Abs(side) > least || Vector3.Dot(from, to) < 0) ? side : 0;
    }

    /// <summary>Returns the directions in which the path begins and ends.</summary>
    (Vector3 From, Vector3 To) Ends(int path)
    {
        var nodes = graph.GetRouteNodes(path);
        return (Vector3.Normalize(nodes[1].Position - nodes[0].Position), Vector3.Normalize(nodes[^1].Position - nodes[^2].Position));
    }

    LaneShare ShareOf(int path)
    {
        const float step = 0.5f;
        var lane = graph.GetPathData(path).Lane;
        if (lane < 0)
            return new LaneShare(-1, 0, 0, 0);
        var length = Of(path)[^1];
        var (from, to) = (length, 0f);
        for (var at = 0f; at <= length; at += step)
            if (IsNear(PlaceOn(path, at), lane, Beside))
                (from, to) = (MathF.Min(from, at), at);
        // The path either starts or ends on the lane.
        var end = from > 0 ? length : 0;
        return new LaneShare(lane, from, from > 0 ? length : to, ProgressAt(lane, PlaceOn(path, end)) - end);
    }

    internal Vector3 PlaceOn(int path, float progress)
    {
        var nodes = graph.GetRouteNodes(path);
        var distances = Of(path);
        var next = NodeAfter(path, progress);
        return Vector3.Lerp(nodes[next - 1].Position, nodes[next].Position,
            (progress - distances[next - 1]) / MathF.Max(distances[next] - distances[next - 1], 0.001f));
    }

    /// <summary>Returns the distance in metres along the path of its point nearest to this place.</summary>
    public float ProgressAt(int path, Vector3 place)
    {
        var nodes = graph.GetRouteNodes(path);
        var (nearest, progress) = (float.MaxValue, 0f);
        for (var i = 1; i < nodes.Length; i++)
        {
            var share = ShareAt(place, nodes[i - 1].Position, nodes[i].Position);
            var distance = Vector3.DistanceSquared(place, Vector3.Lerp(nodes[i - 1].Position, nodes[i].Position, share));
            if (distance < nearest)
                (nearest, progress) = (distance, float.Lerp(Of(path)[i - 1], Of(path)[i], share));
        }
        return progress;
    }

    static float ShareAt(Vector3 place, Vector3 from, Vector3 to) =>
        Math.Clamp(Vector3.Dot(place - from, to - from) / MathF.Max(Vector3.DistanceSquared(from, to), 0.001f), 0, 1);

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
        meetings[one].Add(new Meeting(other, otherEnd, FirstNear(one, other)));
        meetings[other].Add(new Meeting(one, end, FirstNear(other, one)));
    }

    /// <summary>Returns the distance along the path up to which a car is not yet in the way of the other path.</summary>
    float FirstNear(int path, int other)
    {
        var nodes = graph.GetRouteNodes(path);
        for (var i = 1; i < nodes.Length; i++)
            if (IsNear(nodes[i].Position, other, Clearance))
                return Of(path)[i - 1];
        return 0;
    }

    /// <summary>
    /// Returns the distance along the path from which a car is out of the way of the other path; null if they never meet.
    /// </summary>
    float? LastNear(int path, int other)
    {
        var nodes = graph.GetRouteNodes(path);
        for (var i = nodes.Length - 1; i >= 0; i--)
            if (IsNear(nodes[i].Position, other, Clearance))
                return Of(path)[Math.Min(i + 1, nodes.Length - 1)];
        return null;
    }

    bool IsNear(Vector3 point, int path, float distance)
    {
        var nodes = graph.GetRouteNodes(path);
        for (var i = 1; i < nodes.Length; i++)
        {
            var (from, to) = (nodes[i - 1].Position, nodes[i].Position);
            if (Vector3.DistanceSquared(point, Vector3.Lerp(from, to, ShareAt(point, from, to))) < distance * distance)
                return true;
        }
        return false;
    }
}
