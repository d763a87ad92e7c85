using CitySim.Roads;

namespace CitySim.Police;

/// <summary>The line along the lanes that a patrol car follows, and the speed at which it can be driven.</summary>
sealed class ChaserWay
{
    /// <summary>Greatest sideways acceleration in bends, in m/s².</summary>
    const float Sideways = 8.5f;

    /// <summary>Deceleration in m/s².</summary>
    const float Braking = 9;

    readonly List<(Vector3 Place, int Path)> points = [];

    /// <summary>Index of the point that the car has passed last.</summary>
    int at;
    /// <summary>Progress of the car from that point to the next one, from 0 to 1.</summary>
    float share;

    internal bool IsEmpty => points.Count < 2;

    internal int Path => points[at].Path;

    /// <summary>Distance in metres to the end of the way, since the last call of <see cref="Follow"/>.</summary>
    internal float Left { get; private set; }

    internal void Clear() => (at, share, Left) = (0, 0, 0);

    /// <summary>Builds the line through all these paths, starting at the place on the first one that is nearest to the car.</summary>
    internal void Lead(PathGraph graph, List<int> paths, Vector3 from)
    {
        points.Clear();
        foreach (var path in paths)
            foreach (ref readonly var node in graph.GetRouteNodes(path))
                if (points.Count == 0 || Vector3.DistanceSquared(points[^1].Place, node.Position) > 0.01f)
                    points.Add((node.Position, path));
        (at, share) = (0, 0);
        // The car may be anywhere on the first path.
        var nearest = float.MaxValue;
        for (var i = 0; i + 1 < points.Count && points[i].Path == paths[0]; i++)
            if (Vector3.DistanceSquared(from, Project(i, from, out var along)) is var away && away < nearest)
                (nearest, at, share) = (away, i, along);
    }

    /// <summary>Updates the place of the car on the line. Returns its distance from the line in metres.</summary>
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

    /// <summary>Returns the point this many metres ahead, and the direction of the line there.</summary>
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

    /// <summary>Returns the greatest speed from which the car can still slow down for all bends ahead.</summary>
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

    /// <summary>Returns the distance in metres to the next lane that is closed by a red light, or <c>float.MaxValue</c>.</summary>
    internal float ToRedLight(PathGraph graph)
    {
        var way = Vector3.Distance(Vector3.Lerp(points[at].Place, points[at + 1].Place, share), points[at + 1].Place);
        for (var i = at + 1; i + 1 < points.Count; i++)
        {
            if (points[i + 1].Path != points[i].Path
                && graph.LightOf(points[i + 1].Path) is not (LightState.Green or LightState.Uninitialized))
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
