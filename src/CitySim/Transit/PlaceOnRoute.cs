using CitySim.Traffic;

namespace CitySim.Transit;

/// Somewhere on a line's way: the path by its place in the list, and the metres from its start.
readonly record struct PlaceOnRoute(int Node, float Progress)
{
    /// So many metres on, or back below 0.
    internal PlaceOnRoute Moved(ReadOnlySpan<FixedRouteNodeElement> way, PathDistances distances, float by)
    {
        var (node, progress) = (Node, Progress + by);
        while (progress < 0)
        {
            node = node == 0 ? way.Length - 1 : node - 1;
            progress += distances.Of(way[node].PathKey)[^1];
        }
        while (progress > distances.Of(way[node].PathKey)[^1])
        {
            progress -= distances.Of(way[node].PathKey)[^1];
            node = node == way.Length - 1 ? 0 : node + 1;
        }
        return new PlaceOnRoute(node, progress);
    }

    internal Vector3 Position(ReadOnlySpan<FixedRouteNodeElement> way, RoadMap roads) =>
        roads.PlaceAt(way[Node].PathKey, Progress).Position;
}
