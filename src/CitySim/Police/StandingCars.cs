using CitySim.Traffic;
using Core.Ways;

namespace CitySim.Police;

/// Closes the ground under cars that stand, so that ways on foot lead round them.
sealed class StandingCars(EntityWorld world)
{
    /// Metres around somebody within which they matter, and seconds between two looks.
    const float Near = 25;
    const double Pause = 0.8;

    readonly Query traffic = world.Query().All<TrafficTag, LocalTransform, SpeedComponent, BoundsComponent>();
    readonly Dictionary<(int, int), int> blocked = [];
    readonly HashSet<(int, int)> standing = [];
    readonly List<(int, int)> gone = [];
    double looksAt;

    /// Without a place all of them are free again.
    internal void Update(WayMap ways, Vector3? around)
    {
        if (around == null && blocked.Count == 0 || around != null && Time.Now < looksAt)
            return;
        looksAt = Time.Now + Pause;
        standing.Clear();
        if (around is { } place)
        {
            foreach (var marker in CarMarker.Running)
                if (marker.Velocity.LengthSquared() < 0.1f)
                    Block(ways, place, new LocalTransform(marker.Transform.Position, marker.Transform.Rotation), marker.Size / 2);
            foreach (var rows in traffic)
                foreach (var i in rows)
                    if (rows.Read<SpeedComponent>()[i].Value < 0.3f)
                        Block(ways, place, rows.Read<LocalTransform>()[i], rows.Read<BoundsComponent>()[i].Extents);
        }
        foreach (var key in blocked.Keys)
            if (!standing.Contains(key))
                gone.Add(key);
        foreach (var key in gone)
            if (blocked.Remove(key, out var number))
                ways.Free(number);
        gone.Clear();
    }

    void Block(WayMap ways, Vector3 around, in LocalTransform car, Vector3 half)
    {
        if (Vector3.DistanceSquared(around, car.Position) > Near * Near)
            return;
        // One that has moved by less stands where it stood.
        var key = ((int)MathF.Round(car.Position.X), (int)MathF.Round(car.Position.Z));
        if (!standing.Add(key) || blocked.ContainsKey(key))
            return;
        var corners = new Vector2[4];
        for (var i = 0; i < 4; i++)
        {
            var corner = car.Position + Vector3.Transform(new Vector3(i is 0 or 3 ? -half.X : half.X, 0, i < 2 ? -half.Z : half.Z), car.Rotation);
            corners[i] = new Vector2(corner.X, corner.Z);
        }
        blocked[key] = ways.Block(new Outline(corners));
    }
}
