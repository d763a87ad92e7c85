using CitySim.Traffic;
using Core.Ways;

namespace CitySim.Navigation;

/// <summary>
/// Blocks the navigation mesh under standing cars, so that ways on foot lead round them. It does so only near people who search for a way.
/// </summary>
[UpdateIn<FrameEndGroup>(Place.Last)]
public sealed class NavMeshObstacleLoader : GameSystem
{
    /// <summary>Speed in metres per second below which a car counts as standing.</summary>
    const float Standing = 0.3f;

    readonly Dictionary<(int, int), int> blocked = [];
    readonly HashSet<(int, int)> standing = [];
    readonly List<(int, int)> gone = [];
    readonly List<Vector3> searchers = [];
    Query traffic = null!;
    double looksAt;

    /// <summary>Navigation mesh of the ground on which people walk. If null, nothing is blocked.</summary>
    public WayMap? Ways { get; set; }

    /// <summary>Requests up-to-date obstacles around this place for the current frame.</summary>
    internal void Load(Vector3 place) => searchers.Add(place);

    protected override void OnCreate()
    {
        World.AddConfig(new TrafficNavMeshLoaderConfig());
        traffic = Query().All<TrafficTag, LocalTransform, SpeedComponent, BoundsComponent>();
    }

    protected override void OnUpdate()
    {
        if (Ways != null && (searchers.Count > 0 ? Time.Now >= looksAt : blocked.Count > 0))
            Look(Ways, World.Config<TrafficNavMeshLoaderConfig>());
        searchers.Clear();
    }

    /// <summary>The navigation mesh outlives this world, so the blocked areas are freed.</summary>
    protected override void OnDestroy()
    {
        foreach (var number in blocked.Values)
            Ways?.Free(number);
    }

    void Look(WayMap ways, TrafficNavMeshLoaderConfig config)
    {
        looksAt = Time.Now + config.LoadFrequency;
        standing.Clear();
        foreach (var marker in CarMarker.Running)
            if (marker.Velocity.LengthSquared() < Standing * Standing)
                Block(ways, config, new LocalTransform(marker.Transform.Position, marker.Transform.Rotation),
                    marker.Center, marker.Size / 2);
        foreach (var rows in traffic)
            foreach (var i in rows)
                if (rows.Read<SpeedComponent>()[i].Value < Standing)
                    Block(ways, config, rows.Read<LocalTransform>()[i],
                        rows.Read<BoundsComponent>()[i].Center, rows.Read<BoundsComponent>()[i].Extents);
        foreach (var key in blocked.Keys)
            if (!standing.Contains(key))
                gone.Add(key);
        foreach (var key in gone)
            if (blocked.Remove(key, out var number))
                ways.Free(number);
        gone.Clear();
    }

    void Block(WayMap ways, TrafficNavMeshLoaderConfig config, in LocalTransform car, Vector3 center, Vector3 half)
    {
        if (!IsNeeded(car.Position, config.Distance))
            return;
        // The key is the position in whole metres. A car that has moved less keeps its blocked area.
        var key = ((int)MathF.Round(car.Position.X), (int)MathF.Round(car.Position.Z));
        if (!standing.Add(key) || blocked.ContainsKey(key))
            return;
        var corners = new Vector2[4];
        for (var i = 0; i < 4; i++)
        {
            var side = new Vector3(i is 0 or 3 ? -half.X - config.SizeOffset : half.X + config.SizeOffset, 0,
                i < 2 ? -half.Z - config.SizeOffset : half.Z + config.SizeOffset);
            var corner = car.Position + Vector3.Transform(center + side, car.Rotation);
            corners[i] = new Vector2(corner.X, corner.Z);
        }
        blocked[key] = ways.Block(new Outline(corners));
    }

    bool IsNeeded(Vector3 car, float distance)
    {
        foreach (var place in searchers)
            if (Vector3.DistanceSquared(place, car) < distance * distance)
                return true;
        return false;
    }
}
