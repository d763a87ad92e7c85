namespace Veyra.Server.World;

/// <summary>Remembers where a player was during the last moments. Others see the player with a delay, and aim at what they see.</summary>
sealed class Trail
{
    /// <summary>Seconds that are remembered.</summary>
    internal const double Length = 0.4;

    readonly (double Time, Vector3 Place)[] places = new (double, Vector3)[32];
    int count;

    internal void Add(double now, Vector3 place) => places[count++ % places.Length] = (now, place);

    /// <summary>Forgets the path. Called when the player was teleported.</summary>
    internal void Clear() => count = 0;

    /// <summary>Returns the average speed during the last moments, in metres a second.</summary>
    internal float Pace(double now)
    {
        if (count == 0)
            return 0;
        var (way, last, since) = (0f, places[(count - 1) % places.Length], 0.0);
        for (var i = count - 2; i >= 0 && i > count - places.Length && now - places[i % places.Length].Time <= Length; i--)
        {
            way += Vector3.Distance(places[i % places.Length].Place, last.Place);
            last = places[i % places.Length];
            since = now - last.Time;
        }
        return since > 0 ? way / (float)since : 0;
    }

    /// <summary>
    /// Returns the distance in metres from a point to the remembered path. Points beside a body of the given height count as level with it.
    /// </summary>
    internal float DistanceTo(Vector3 place, double now, float height)
    {
        var nearest = float.PositiveInfinity;
        Vector3? later = null;
        for (var i = count - 1; i >= 0 && i > count - places.Length; i--)
        {
            var (time, there) = places[i % places.Length];
            nearest = MathF.Min(nearest, Distance(place, there, later ?? there, height));
            later = there;
            // Includes the first position that is older than Length: the path within that time starts there.
            if (now - time > Length)
                break;
        }
        return nearest;
    }

    static float Distance(Vector3 place, Vector3 from, Vector3 to, float height)
    {
        var way = to - from;
        var share = way.LengthSquared() < 1e-6f ? 0 : Math.Clamp(Vector3.Dot(place - from, way) / way.LengthSquared(), 0, 1);
        var away = place - (from + way * share);
        away.Y = away.Y < 0 ? away.Y : MathF.Max(away.Y - height, 0);
        return away.Length();
    }
}
