using System.Runtime.InteropServices;
using CitySim.Core;
using CitySim.Police;
using CitySim.Roads;
using CitySim.Traffic;

namespace CitySim.Bridge;

/// <summary>Guides a vehicle of the game along the lanes of the city, to a goal or endlessly.</summary>
public sealed class LaneGuide
{
    /// <summary>Distance in metres from the way beyond which a new way is needed.</summary>
    const float Lost = 15;

    readonly ChaserWay way = new();
    readonly List<int> paths = [];
    readonly PathSearch search;
    readonly RoadMap roads;

    LaneGuide(RoadMap roads) => (this.roads, search) = (roads, new PathSearch(roads.Graph));

    /// <summary>Returns null if there is no city.</summary>
    public static LaneGuide? Make() =>
        DefaultWorldUtils.DefaultWorld is { } world && world.CountOf<RoadMap>() > 0 ? new(world.Single<RoadMap>()) : null;

    /// <summary>Distance in metres to the end of the way.</summary>
    public float Left => way.Left;

    /// <summary>Updates the place on the way. Returns false if <see cref="Lead"/> has to be called again.</summary>
    public bool Follow(Vector3 place) => !way.IsEmpty && way.Follow(place) < Lost;

    /// <summary>
    /// Returns the point this many metres ahead on the way, and the greatest speed from which the vehicle can still slow down for all bends
    /// ahead. Must not be called while there is no way.
    /// </summary>
    public (Vector3 Place, float MostSpeed) Ahead(float distance) => (way.Ahead(distance).Place, way.MostSpeed());

    /// <summary>Returns the distance in metres to the next line with a red light, or <c>float.MaxValue</c>.</summary>
    public float ToRedLight() => way.IsEmpty ? float.MaxValue : way.ToRedLight(roads.Graph);

    /// <summary>
    /// Finds a way from the vehicle's place in its direction. Without a goal, the way covers the next few lanes. Returns false if there is
    /// none.
    /// </summary>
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

    /// <summary>Returns the nearest lane in this direction, or the nearest of all lanes if the direction is zero.</summary>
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
