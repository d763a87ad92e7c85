using CitySim.Core;
using CitySim.Crowd;

namespace CitySim.Traffic;

/// Finds people in the way, or about to be there. A car looks along its path, also round corners, so whoever stands on the pavement there
/// doesn't stop it.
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
                var speed = rows.Has<PedestrianMovementSettings>()
                    ? rows.Read<PedestrianMovementSettings>()[i].CurrentMovementSpeed : 0;
                people.Add((place.Position, Vector3.Transform(Vector3.UnitZ, place.Rotation) * (speed * Ahead)));
            }
        Parallel(cars, new CalcNpcObstacleJob
        {
            Way = new WayAhead(World.Single<RoadMap>()), People = people, Config = World.Config<TrafficCarSettingsConfig>(),
        });
    }

    struct CalcNpcObstacleJob : IJob
    {
        /// Metres beside a car in which somebody is in its way, and farther than it needs to stop.
        const float Aside = 0.6f, Foresight = 6;

        /// Places that are looked at on somebody's way.
        const int Steps = 2;

        /// Who is higher or lower than this walks over or under the road.
        const float MaxYDiff = 2;

        public WayAhead Way;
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
                        if (Way.To(paths[i], person + next * (1 - (float)step / Steps), extents.X + Aside) is var ahead and > 0)
                            obstacles[i].Gap = MathF.Min(obstacles[i].Gap, ahead - extents.Z);
                }
            }
        }
    }
}
