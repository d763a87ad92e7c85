using System.Runtime.InteropServices;
using CitySim.Core;
using CitySim.Police;
using CitySim.Roads;
using CitySim.Traffic;

namespace CitySim.Bridge;

/// Leads a car of the game along the lanes of the city: to a place, or on and on.
public sealed class LaneGuide
{
    /// Metres from the line beyond which the way is looked for anew.
    const float Lost = 15;

    readonly ChaserWay way = new();
    readonly List<int> paths = [];
    readonly PathSearch search;
    readonly RoadMap roads;

    LaneGuide(RoadMap roads) => (this.roads, search) = (roads, new PathSearch(roads.Graph));

    /// Null while no city lives.
    public static LaneGuide? Make() =>
        DefaultWorldUtils.DefaultWorld is { } world && world.CountOf<RoadMap>() > 0 ? new(world.Single<RoadMap>()) : null;

    /// Metres to the end of the way.
    public float Left => way.Left;

    /// False when it has to be led anew.
    public bool Follow(Vector3 place) => !way.IsEmpty && way.Follow(place) < Lost;

    /// A place so many metres ahead on the way, and how fast one may be for all that follows. Only while it follows one.
    public (Vector3 Place, float MostSpeed) Ahead(float distance) => (way.Ahead(distance).Place, way.MostSpeed());

    /// Metres to the line at which one has to wait now; endless when the way is free. Only while it follows one.
    public float ToRedLight() => way.IsEmpty ? float.MaxValue : way.ToRedLight(roads.Graph);

    /// From where the car is, in its direction. Without a goal it takes the next few lanes. False when none leads there.
    public bool Lead(Vector3 place, Vector3 forward, Vector3? goal)
    {
        var start = !way.IsEmpty && way.Follow(place) < Lost ? way.Path : Nearest(place, forward);
        if (start < 0)
            return false;
        if (goal is { } end)
        {
            if (!search.Find(start, [Nearest(end, default)], end, paths))
                return false;
        }
        else
            Wander(start);
        way.Lead(roads.Graph, paths, place);
        return !way.IsEmpty;
    }

    void Wander(int start)
    {
        const int lanes = 5;
        paths.Clear();
        paths.Add(start);
        while (paths.Count < lanes)
        {
            var next = -1;
            var sum = 0f;
            foreach (var path in roads.Graph.GetConnectedPaths(paths[^1]))
                if (roads.Graph.GetPathData(path) is { Place: < 0, Lane: < 0, Weight: > 0 } data
                    && Random.Shared.NextSingle() * (sum += data.Weight) < data.Weight)
                    next = path;
            if (next < 0)
                return;
            paths.Add(next);
        }
    }

    /// Of the lanes that lead this way; without a direction of all.
    int Nearest(Vector3 place, Vector3 direction)
    {
        var (path, nearest) = (-1, float.MaxValue);
        foreach (ref readonly var spot in CollectionsMarshal.AsSpan(roads.Places))
            if ((direction == default || Vector3.Dot(spot.Direction, direction) > 0.3f)
                && Vector3.DistanceSquared(spot.Position, place) is var away && away < nearest)
                (path, nearest) = (spot.Path, away);
        return path;
    }
}
