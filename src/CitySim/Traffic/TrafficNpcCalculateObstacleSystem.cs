using CitySim.Core;
using CitySim.Crowd;
using CitySim.Roads;

namespace CitySim.Traffic;

/// Finds people and vehicles of players in the way, or about to be there. A car looks along its path, also round corners, so whoever
/// stands on the pavement there doesn't stop it.
[UpdateIn<TrafficSimulationGroup>, Before<TrafficApproachSystem>]
public sealed class TrafficNpcCalculateObstacleSystem : GameSystem
{
    /// Seconds for which a driver thinks ahead for those who walk.
    const float Ahead = 2;

    /// Each with the way before him.
    readonly List<(Vector3 Place, Vector3 Way)> people = [];
    Query walkers = null!, cars = null!;

    protected override void OnCreate()
    {
        Require<RoadMap>();
        Require<Config<TrafficCarSettingsConfig>>();
        Require(cars = Query().All<TrafficTag, TrafficPathComponent, TrafficNpcObstacleComponent>());
        walkers = Query().All<NpcTypeComponent, LocalTransform>().None<OnPavementTag>();
    }

    protected override void OnUpdate()
    {
        people.Clear();
        foreach (var rows in walkers)
            foreach (var i in rows)
            {
                var place = rows.Read<LocalTransform>()[i];
                people.Add((place.Position, rows.Has<PedestrianMovementSettings>()
                    ? Vector3.Transform(Vector3.UnitZ, place.Rotation) * (rows.Read<PedestrianMovementSettings>()[i].CurrentMovementSpeed * Ahead)
                    : default));
            }
        foreach (var marker in CarMarker.Running)
            if (marker.IsInTraffic)
                AddCorners(marker);
        var roads = World.Single<RoadMap>();
        Parallel(cars, new CalcNpcObstacleJob
        {
            Graph = roads.Graph, Distances = roads.Distances, People = people, Config = World.Config<TrafficCarSettingsConfig>(),
        });
    }

    /// A little inside, so that who stands beside a lane doesn't block it.
    void AddCorners(CarMarker marker)
    {
        var half = marker.Size / 2 - new Vector3(0.3f, 0, 0);
        for (var side = -1; side <= 1; side += 2)
            for (var along = -1; along <= 1; along++)
                people.Add((marker.Transform.ToWorld(new Vector3(half.X * side, 0, half.Z * along)), default));
    }

    struct CalcNpcObstacleJob : IJob
    {
        /// Metres beside a car in which somebody is in its way, and farther than it needs to stop.
        const float Aside = 0.6f, Foresight = 6;

        /// Places that are looked at on somebody's way.
        const int Steps = 2;

        /// Who is higher or lower than this walks over or under the road.
        const float MaxYDiff = 2;

        public PathGraph Graph;
        public PathDistances Distances;
        public List<(Vector3 Place, Vector3 Way)> People;
        public TrafficCarSettingsConfig Config;

        public readonly void Execute(in Rows rows)
        {
            var transforms = rows.Read<LocalTransform>();
            var paths = rows.Read<TrafficPathComponent>();
            var bounds = rows.Read<BoundsComponent>();
            var speeds = rows.Read<SpeedComponent>();
            var obstacles = rows.Write<TrafficNpcObstacleComponent>();
            foreach (var i in rows)
            {
                obstacles[i].Gap = float.PositiveInfinity;
                var extents = bounds[i].Extents;
                var reach = extents.Z + Config.StoppingDistance(speeds[i].Value) + Foresight;
                foreach (var (person, next) in People)
                {
                    var way = person - transforms[i].Position;
                    if (way.LengthSquared() > reach * reach || MathF.Abs(way.Y) > MaxYDiff)
                        continue;
                    for (var step = next == default ? Steps : 0; step <= Steps; step++)
                        if (Ahead(paths[i], person + next * (1 - (float)step / Steps), extents.X + Aside) is var ahead and > 0)
                            obstacles[i].Gap = MathF.Min(obstacles[i].Gap, ahead - extents.Z);
                }
            }
        }

        /// How far ahead on the car's way somebody is; not above 0 when he is beside or behind.
        readonly float Ahead(in TrafficPathComponent path, Vector3 person, float side)
        {
            var here = Ahead(path.CurrentGlobalPathIndex, path.LocalPathNodeIndex, person, side) - path.Progress;
            if (here > 0 || path.NextGlobalPathIndex < 0)
                return here;
            var beyond = Ahead(path.NextGlobalPathIndex, 1, person, side);
            return beyond < 0 ? beyond : Distances.Of(path.CurrentGlobalPathIndex)[^1] - path.Progress + beyond;
        }

        readonly float Ahead(int path, int node, Vector3 person, float side)
        {
            var nodes = Graph.GetRouteNodes(path);
            var distances = Distances.Of(path);
            for (; node < nodes.Length; node++)
            {
                var from = nodes[node - 1].Position;
                var along = nodes[node].Position - from;
                var share = Math.Clamp(Vector3.Dot(person - from, along) / MathF.Max(along.LengthSquared(), 0.001f), 0, 1);
                var aside = person - from - along * share;
                if (aside.X * aside.X + aside.Z * aside.Z < side * side)
                    return float.Lerp(distances[node - 1], distances[node], share);
            }
            return float.NegativeInfinity;
        }
    }
}
