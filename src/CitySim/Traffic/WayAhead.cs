using CitySim.Roads;
using CitySim.Traffic.Avoidance;

namespace CitySim.Traffic;

/// <summary>Measures along the way that a car is about to take, also round corners.</summary>
readonly struct WayAhead(RoadMap roads)
{
    readonly PathGraph graph = roads.Graph;
    readonly PathDistances distances = roads.Distances;

    /// <summary>
    /// Returns the distance in metres along the way from the middle of the car to a place at most <paramref name="side"/> metres beside it.
    /// The result is 0 or negative if the car has passed the place or never gets there.
    /// </summary>
    public float To(in TrafficPathComponent path, Vector3 place, float side) => To(path, place, side, path.Detour, out _);

    /// <summary>
    /// Returns the distance in metres along the way to a place at most <paramref name="side"/> metres beside it, and in <paramref
    /// name="aside"/> how many metres to the right of the lane the place lies. Ignores detours.
    /// </summary>
    public float To(in TrafficPathComponent path, Vector3 place, float side, out float aside) => To(path, place, side, default, out aside);

    float To(in TrafficPathComponent path, Vector3 place, float side, in Detour detour, out float aside)
    {
        var here = To(path.CurrentGlobalPathIndex, path.LocalPathNodeIndex, place, side, detour, out aside) - path.Progress;
        if (here > 0 || path.NextGlobalPathIndex < 0)
            return here;
        var beyond = To(path.NextGlobalPathIndex, 1, place, side, detour.MovedBy(StartOfNext(path)), out aside);
        return beyond < 0 ? beyond : beyond - path.Progress - StartOfNext(path);
    }

    /// <summary>
    /// Returns the point this many metres ahead of the middle of the car; negative distances are behind it. Beyond the last path, the way
    /// continues straight on.
    /// </summary>
    public Vector3 PointAhead(in TrafficPathComponent path, float distance)
    {
        var place = path.Progress + distance;
        var aside = path.Detour.At(place);
        return place > distances.Of(path.CurrentGlobalPathIndex)[^1] && path.NextGlobalPathIndex >= 0
            ? PointAt(path.NextGlobalPathIndex, place + StartOfNext(path), 1, aside)
            : PointAt(path.CurrentGlobalPathIndex, place, distance < 0 ? 1 : path.LocalPathNodeIndex, aside);
    }

    /// <summary>
    /// Returns the value to add to a distance on the current path to get the one on the next path. A car that joins a lane doesn't begin at
    /// that lane's start.
    /// </summary>
    float StartOfNext(in TrafficPathComponent path) =>
        distances.LaneUnder(path.CurrentGlobalPathIndex) is var share && share.Lane == path.NextGlobalPathIndex ? share.Shift
            : -distances.Of(path.CurrentGlobalPathIndex)[^1];

    /// <summary>
    /// Returns a point on the path. Beyond its end, and beyond a point where the driving direction changes, it continues straight on.
    /// </summary>
    Vector3 PointAt(int path, float place, int next, float aside)
    {
        var nodes = graph.GetRouteNodes(path);
        var along = distances.Of(path);
        while (next < nodes.Length - 1 && along[next] < place && nodes[next].IsBackwards == nodes[next - 1].IsBackwards)
            next++;
        var length = along[next] - along[next - 1];
        if (length < 0.001f)
            return nodes[next].Position;
        var way = nodes[next].Position - nodes[next - 1].Position;
        return nodes[next - 1].Position + way * ((place - along[next - 1]) / length) + RightOf(way) * aside;
    }

    float To(int path, int node, Vector3 place, float side, in Detour detour, out float aside)
    {
        // A place that is farther beyond the end of a part lies beside a later one.
        const float beyond = 1.5f;
        var nodes = graph.GetRouteNodes(path);
        var along = distances.Of(path);
        var found = float.NegativeInfinity;
        aside = 0;
        for (; node < nodes.Length; node++)
        {
            var from = nodes[node - 1].Position;
            var way = nodes[node].Position - from;
            var share = Vector3.Dot(place - from, way) / MathF.Max(way.LengthSquared(), 0.001f);
            var isBeyond = (share - 1) * (along[node] - along[node - 1]) > beyond;
            share = Math.Clamp(share, 0, 1);
            var off = place - from - way * share;
            var progress = float.Lerp(along[node - 1], along[node], share);
            if (detour.IsOn)
                off -= RightOf(way) * detour.At(progress);
            if (off.X * off.X + off.Z * off.Z < side * side)
                (found, aside) = (progress, Vector3.Dot(off, RightOf(way)));
            else
                isBeyond = false;
            if (found >= 0 && !isBeyond)
                return found;
        }
        return found;
    }

    static Vector3 RightOf(Vector3 way) => new Vector3(way.Z, 0, -way.X) / MathF.Max(way.Length(), 0.001f);
}
