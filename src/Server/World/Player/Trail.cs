namespace Veyra.Server.World;

/// Where somebody was a moment ago. Others see him late, and what they saw is what they could aim at.
sealed class Trail
{
    /// Seconds that it reaches back.
    internal const double Length = 0.4;

    readonly (double Time, Vector3 Place)[] places = new (double, Vector3)[32];
    int count;

    internal void Add(double now, Vector3 place) => places[count++ % places.Length] = (now, place);

    /// A leap isn't a way.
    internal void Clear() => count = 0;

    /// Metres a second, lately.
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

    /// Metres from the nearest place of his way, on the ground and in height above or below his body.
    internal float DistanceTo(Vector3 place, double now, float height)
    {
        var nearest = float.PositiveInfinity;
        Vector3? later = null;
        for (var i = count - 1; i >= 0 && i > count - places.Length; i--)
        {
            var (time, there) = places[i % places.Length];
            nearest = MathF.Min(nearest, Distance(place, there, later ?? there, height));
            later = there;
            // The last one before that time is where the way began.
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
