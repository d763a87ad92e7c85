using CitySim.Traffic;

namespace CitySim.Transit;

/// <summary>A place on a route: the index of the path in the route, and the distance in metres from the start of that path.</summary>
readonly record struct PlaceOnRoute(int Node, float Progress)
{
    /// <summary>
    /// Returns the place this many metres farther along the route, or back if negative. Stops at the end of the loaded roads.
    /// </summary>
    internal PlaceOnRoute Moved(ReadOnlySpan<FixedRouteNodeElement> way, PathDistances distances, float by)
    {
        var (node, progress) = (Node, Progress + by);
        while (progress < 0)
        {
            var before = node == 0 ? way.Length - 1 : node - 1;
            if (distances.Of(way[before].PathKey).IsEmpty)
                return new PlaceOnRoute(node, 0);
            node = before;
            progress += distances.Of(way[node].PathKey)[^1];
        }
        while (distances.Of(way[node].PathKey)[^1] is var length && progress > length)
        {
            var next = node == way.Length - 1 ? 0 : node + 1;
            if (distances.Of(way[next].PathKey).IsEmpty)
                return new PlaceOnRoute(node, length);
            (node, progress) = (next, progress - length);
        }
        return new PlaceOnRoute(node, progress);
    }

    internal Vector3 Position(ReadOnlySpan<FixedRouteNodeElement> way, RoadMap roads) =>
        roads.PlaceAt(way[Node].PathKey, Progress).Position;
}
