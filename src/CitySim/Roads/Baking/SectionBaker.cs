/*
 * Copies the paths and pavement nodes of one section out of the whole graph into flat lists, in
 * which each path or node finds its share through slices. Cut walks the section's consecutive
 * numbers, and Add appends each piece and returns where it landed. Slices count from the start of
 * the section's own lists, while the path numbers copied into those lists remain those of the
 * whole graph.
 */
using CitySim.Crowd;
using CitySim.Roads.Streaming;
using CitySim.Traffic;

namespace CitySim.Roads.Baking;

/// <summary>Cuts a complete road graph into sections.</summary>
sealed class SectionBaker(PathGraph graph, PedestrianGraph pavements)
{
    readonly RoadMap roads = new(graph);

    internal RoadSection Cut(RoadSectionData section)
    {
        var (nodes, related, intersections, distances, meetings) =
            (new List<RouteNodeData>(), new List<int>(), new List<IntersectPathInfo>(),
            new List<float>(), new List<Meeting>());
        var ways = new List<int>();
        var own = Enumerable.Range(section.FirstPath, section.PathCount).ToArray();
        // The order of these initializers matters: computing Paths also fills the node, relation,
        // intersection, distance and meeting lists, and computing Pavements fills the ways.
        // Copying a list before that would leave it empty.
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
            Places = [.. roads.Places.Where(place => section.HasPath(place.Path))],
            Pavements = [.. Enumerable.Range(section.FirstPavement, section.PavementCount).Select(node => pavements[node] with
                { Connected = Add(ways, pavements.GetConnected(node)), CrossedPaths = Add(ways, pavements.GetCrossedPaths(node)) })],
            Ways = [.. ways],
        };
    }

    /// <summary>
    /// If a first path has two connected paths, one neighbour and no parallels, its slices in the
    /// related list are (0, 2), (2, 1) and (3, 0), and the next path starts at 3.
    /// </summary>
    static Slice Add<T>(List<T> all, ReadOnlySpan<T> more)
    {
        var start = all.Count;
        all.AddRange(more);
        return new Slice(start, more.Length);
    }
}
