using CitySim.Core;
using CitySim.Crowd;

namespace CitySim.Traffic;

/// <summary>
/// Finds people who are in the way of a car or soon will be. It follows the car's path round corners, so people on the pavement there don't
/// stop it.
/// </summary>
[UpdateIn<TrafficSimulationGroup>, Before<TrafficApproachSystem>]
public sealed class TrafficNpcCalculateObstacleSystem : GameSystem
{
    /// <summary>Seconds for which a driver predicts the movement of people.</summary>
    const float Ahead = 2;

    readonly GroundSquares<Person> people = new(side: 16);
    Query walkers = null!, cars = null!;

    /// <summary>
    /// A person with the predicted movement. <c>Room</c> is the extra radius in metres of one who is lying on the ground.
    /// </summary>
    readonly record struct Person(Vector3 Place, Vector3 Way, float Room, bool UsesCrosswalk);

    protected override void OnCreate()
    {
        Require<RoadMap>();
        Require<Config<TrafficCarSettingsConfig>>();
        Require(cars = Query().All<TrafficTag, TrafficPathComponent, TrafficNpcObstacleComponent>());
        walkers = Query().All<NpcTypeComponent, LocalTransform>().None<OnPavementTag, InVehicleTag>();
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
                people.Add(place.Position, new Person(place.Position, Vector3.Transform(Vector3.UnitZ, place.Rotation) * (speed * Ahead),
                    rows.Has<LyingTag>() && rows.IsOn<LyingTag>(i) ? LyingTag.Reach : 0,
                    rows.Has<StateComponent>() && rows.Read<StateComponent>()[i].ActionState == ActionState.CrossingTheRoad));
            }
        people.Sort();
        Parallel(cars, new CalcNpcObstacleJob
        {
            Way = new WayAhead(World.Single<RoadMap>()), People = people, Config = World.Config<TrafficCarSettingsConfig>(),
        });
    }

    struct CalcNpcObstacleJob : IJob
    {
        /// <summary>Distance in metres beside a car within which people are in its way.</summary>
        const float Aside = 0.6f;

        /// <summary>Distance in metres, beyond the stopping distance, at which people are noticed.</summary>
        const float Foresight = 6;

        /// <summary>Number of places that are checked along a person's predicted movement.</summary>
        const int Steps = 2;

        /// <summary>Difference in height, in metres, above which a person walks over or under the road.</summary>
        const float MaxYDiff = 2;

        public WayAhead Way;
        public GroundSquares<Person> People;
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
                var place = transforms[i].Position;
                var reach = bounds[i].Extents.Z + Config.StoppingDistance(speeds[i].Value) + Foresight;
                obstacles[i] = new TrafficNpcObstacleComponent { Gap = float.PositiveInfinity };
                foreach (ref readonly var person in People.Around(place, reach))
                    if (Vector3.DistanceSquared(person.Place, place) < reach * reach && MathF.Abs(person.Place.Y - place.Y) < MaxYDiff
                        && GapTo(person, paths[i], bounds[i].Extents) is var gap && gap < obstacles[i].Gap)
                        obstacles[i] = new TrafficNpcObstacleComponent { Gap = gap, UsesCrosswalk = person.UsesCrosswalk };
            }
        }

        readonly float GapTo(in Person person, in TrafficPathComponent path, Vector3 extents)
        {
            var gap = float.PositiveInfinity;
            for (var step = person.Way == default ? Steps : 0; step <= Steps; step++)
                if (Way.To(path, person.Place + person.Way * (1 - (float)step / Steps), extents.X + Aside + person.Room)
                    is var ahead and > 0)
                    gap = MathF.Min(gap, ahead - extents.Z - person.Room);
            return gap;
        }
    }
}
