using CitySim.Roads;

namespace CitySim.Police;

/// The line along the lanes that a patrol car follows, and how fast it can be taken.
sealed class ChaserWay
{
    /// Metres a second, for each second: in bends, and on the brakes.
    const float Sideways = 8.5f, Braking = 9;

    readonly List<(Vector3 Place, int Path)> points = [];

    /// The car is between this point and the next.
    int at;
    float share;

    internal bool IsEmpty => points.Count < 2;

    internal int Path => points[at].Path;

    /// Metres that are left, from where it was followed last.
    internal float Left { get; private set; }

    internal void Clear() => (at, share, Left) = (0, 0, 0);

    /// Through all these paths, from a place on the first one on.
    internal void Lead(PathGraph graph, List<int> paths, Vector3 from)
    {
        points.Clear();
        foreach (var path in paths)
            foreach (ref readonly var node in graph.GetRouteNodes(path))
                if (points.Count == 0 || Vector3.DistanceSquared(points[^1].Place, node.Position) > 0.01f)
                    points.Add((node.Position, path));
        (at, share) = (0, 0);
        // The first path may be long, and he is somewhere on it.
        var nearest = float.MaxValue;
        for (var i = 0; i + 1 < points.Count && points[i].Path == paths[0]; i++)
            if (Vector3.DistanceSquared(from, Project(i, from, out var along)) is var away && away < nearest)
                (nearest, at, share) = (away, i, along);
    }

    /// Goes on to where the car is now, and tells how far beside the line that is.
    internal float Follow(Vector3 place)
    {
        while (true)
        {
            var on = Project(at, place, out share);
            if (share < 1 || at + 2 >= points.Count)
            {
                Left = Vector3.Distance(on, points[at + 1].Place);
                for (var i = at + 1; i + 1 < points.Count; i++)
                    Left += Vector3.Distance(points[i].Place, points[i + 1].Place);
                return Vector3.Distance(on with { Y = 0 }, place with { Y = 0 });
            }
            at++;
        }
    }

    /// A place so many metres ahead, and the direction there.
    internal (Vector3 Place, Vector3 Direction) Ahead(float distance)
    {
        var from = Vector3.Lerp(points[at].Place, points[at + 1].Place, share);
        for (var i = at; ; i++)
        {
            var way = points[i + 1].Place - from;
            var length = way.Length();
            if (distance <= length || i + 2 >= points.Count)
            {
                var direction = Vector3.Normalize(points[i + 1].Place - points[i].Place);
                return (from + direction * distance, direction);
            }
            distance -= length;
            from = points[i + 1].Place;
        }
    }

    /// The speed from which it can still slow down for every bend ahead.
    internal float MostSpeed()
    {
        const float step = 6, far = 90;
        var most = float.MaxValue;
        var (_, before) = Ahead(0);
        for (var distance = step; distance < far; distance += step)
        {
            var (_, direction) = Ahead(distance);
            var bend = MathF.Acos(Math.Clamp(Vector3.Dot(before, direction), -1, 1));
            before = direction;
            if (bend > 0.02f)
                most = MathF.Min(most, MathF.Sqrt(Sideways * step / bend + 2 * Braking * MathF.Max(distance - step * 1.5f, 0)));
        }
        return most;
    }

    /// Metres to the next lane into which its light lets nobody now. Endless when there is none.
    internal float ToRedLight(PathGraph graph)
    {
        var way = Vector3.Distance(Vector3.Lerp(points[at].Place, points[at + 1].Place, share), points[at + 1].Place);
        for (var i = at + 1; i + 1 < points.Count; i++)
        {
            if (points[i + 1].Path != points[i].Path && graph.LightOf(points[i + 1].Path) is not (LightState.Green or LightState.Uninitialized))
                return way;
            way += Vector3.Distance(points[i].Place, points[i + 1].Place);
        }
        return float.MaxValue;
    }

    Vector3 Project(int segment, Vector3 place, out float along)
    {
        var (from, to) = (points[segment].Place, points[segment + 1].Place);
        along = Math.Clamp(Vector3.Dot(place - from, to - from) / MathF.Max(Vector3.DistanceSquared(from, to), 0.001f), 0, 1);
        return Vector3.Lerp(from, to, along);
    }
}
