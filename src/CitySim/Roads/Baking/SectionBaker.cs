using CitySim.Roads.Streaming;
using CitySim.Traffic;

namespace CitySim.Roads.Baking;

/// Cuts a whole graph into sections.
sealed class SectionBaker(PathGraph graph)
{
    readonly RoadMap roads = new(graph);

    internal RoadSection Cut(int first, int count)
    {
        var (nodes, related, intersections, distances, meetings) =
            (new List<RouteNodeData>(), new List<int>(), new List<IntersectPathInfo>(),
            new List<float>(), new List<Meeting>());
        var own = Enumerable.Range(first, count).ToArray();
        return new RoadSection
        {
            Paths = [.. own.Select(path =>
            {
                distances.AddRange(roads.Distances.Of(path));
                meetings.AddRange(roads.Distances.MeetingsOf(path));
                return graph.GetPathData(path) with
                {
                    NodeIndex = Add(nodes, graph.GetRouteNodes(path)).Start, Connected = Add(related, graph.GetConnectedPaths(path)),
                    Neighbours = Add(related, graph.GetNeighbourPaths(path)), Parallels = Add(related, graph.GetParallelPaths(path)),
                    Intersections = Add(intersections, graph.GetIntersectedPaths(path)),
                };
            })],
            Nodes = [.. nodes], Related = [.. related], Intersections = [.. intersections],
            Distances = [.. distances], Meetings = [.. meetings],
            MeetingCounts = [.. own.Select(path => roads.Distances.MeetingsOf(path).Count)],
            Shares = [.. own.Select(path => roads.Distances.LaneUnder(path))], Turns = [.. own.Select(roads.Distances.TurnOf)],
            Places = [.. roads.Places.Where(place => place.Path >= first && place.Path < first + count)],
        };
    }

    static Slice Add<T>(List<T> all, ReadOnlySpan<T> more)
    {
        var start = all.Count;
        all.AddRange(more);
        return new Slice(start, more.Length);
    }
}
