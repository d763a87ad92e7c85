using CitySim.Roads;
using CitySim.Traffic.Avoidance;

namespace CitySim.Traffic;

/// The way that a car is about to take, round corners too.
readonly struct WayAhead(RoadMap roads)
{
    readonly PathGraph graph = roads.Graph;
    readonly PathDistances distances = roads.Distances;

    /// Metres from the middle of the car to a place that lies at most so far beside its way; not above 0 when the car has passed it,
    /// or when it is elsewhere.
    public float To(in TrafficPathComponent path, Vector3 place, float side) => To(path, place, side, path.Detour, out _);

    /// Also says how far to the right of its lane that place lies.
    public float To(in TrafficPathComponent path, Vector3 place, float side, out float aside) => To(path, place, side, default, out aside);

    float To(in TrafficPathComponent path, Vector3 place, float side, in Detour detour, out float aside)
    {
        var here = To(path.CurrentGlobalPathIndex, path.LocalPathNodeIndex, place, side, detour, out aside) - path.Progress;
        if (here > 0 || path.NextGlobalPathIndex < 0)
            return here;
        var beyond = To(path.NextGlobalPathIndex, 1, place, side, detour.MovedBy(StartOfNext(path)), out aside);
        return beyond < 0 ? beyond : beyond - path.Progress - StartOfNext(path);
    }

    /// So many metres before the middle of the car, or behind it below 0. Beyond the last path it goes straight on.
    public Vector3 PointAhead(in TrafficPathComponent path, float distance)
    {
        var place = path.Progress + distance;
        var aside = path.Detour.At(place);
        return place > distances.Of(path.CurrentGlobalPathIndex)[^1] && path.NextGlobalPathIndex >= 0
            ? PointAt(path.NextGlobalPathIndex, place + StartOfNext(path), 1, aside)
            : PointAt(path.CurrentGlobalPathIndex, place, distance < 0 ? 1 : path.LocalPathNodeIndex, aside);
    }

    /// What to add to metres on a path for those on the next one. Who comes back into a lane doesn't begin at its start.
    float StartOfNext(in TrafficPathComponent path) =>
        distances.LaneUnder(path.CurrentGlobalPathIndex) is var share && share.Lane == path.NextGlobalPathIndex ? share.Shift
            : -distances.Of(path.CurrentGlobalPathIndex)[^1];

    /// Beyond the path's end it goes straight on, and where the car begins to roll the other way.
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
        var nodes = graph.GetRouteNodes(path);
        var along = distances.Of(path);
        for (; node < nodes.Length; node++)
        {
            var from = nodes[node - 1].Position;
            var way = nodes[node].Position - from;
            var share = Math.Clamp(Vector3.Dot(place - from, way) / MathF.Max(way.LengthSquared(), 0.001f), 0, 1);
            var off = place - from - way * share;
            var progress = float.Lerp(along[node - 1], along[node], share);
            if (detour.IsOn)
                off -= RightOf(way) * detour.At(progress);
            if (off.X * off.X + off.Z * off.Z < side * side)
            {
                aside = Vector3.Dot(off, RightOf(way));
                return progress;
            }
        }
        aside = 0;
        return float.NegativeInfinity;
    }
    static Vector3 RightOf(Vector3 way) => new Vector3(way.Z, 0, -way.X) / MathF.Max(way.Length(), 0.001f);
}
