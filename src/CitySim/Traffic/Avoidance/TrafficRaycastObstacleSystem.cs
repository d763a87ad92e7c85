using CitySim.Core;
using CitySim.Traffic.Wheels;
using Engine.Physics;

namespace CitySim.Traffic.Avoidance;

/// Finds vehicles of players, and whatever else has a marker, where their colliders really are. Cars that come near one look: they sweep
/// a box along their way. Those that roll on their wheels always do, since they also run into what only lies about.
[UpdateIn<TrafficSimulationGroup>, After<TrafficCloseObstacleSystem>, Before<TrafficApproachSystem>]
public sealed class TrafficRaycastObstacleSystem : GameSystem
{
    readonly List<(Vector3 Place, float Radius)> targets = [];
    Query cars = null!;
    int solid;

    protected override void OnCreate()
    {
        Require<RoadMap>();
        Require<Config<TrafficCarSettingsConfig>>();
        Require(cars = Query().All<TrafficTag, TrafficPathComponent, TrafficRaycastObstacleComponent>());
        solid = TrafficBodySystem.Solid;
    }

    protected override void OnUpdate()
    {
        targets.Clear();
        foreach (var marker in CarMarker.Running)
            if (marker.HasSize())
                targets.Add((marker.Transform.Position, marker.Size.Length() / 2));
        Parallel(cars, new RaycastObstacleJob
        {
            Way = new WayAhead(World.Single<RoadMap>()), Targets = targets, Solid = solid,
            Config = World.Config<TrafficCarSettingsConfig>(),
        });
    }

    struct RaycastObstacleJob : IJob
    {
        /// Metres of each sweep: the way bends between them. Beyond what it needs to stop, a car looks so much farther.
        const float Step = 4, Foresight = 6;

        /// Of the box above the road, and half its height: kerbs and cables don't count.
        const float Height = 0.75f, HalfHeight = 0.45f;

        /// Metres beside a car that it wants to have free.
        const float Aside = 0.1f;

        static readonly Predicate<Collider> isMarked = static collider => MarkerOf(collider) != null;

        /// The traffic knows its own cars better.
        static readonly Predicate<Collider> isLoose = static collider => isMarked(collider)
            || collider.Body is { } body && body.Get<CityBody>() == null;

        /// A way round those that stand was chosen so that it meets none.
        static readonly Predicate<Collider> isMoving = static collider => MarkerOf(collider) is { } marker ? marker.Rest.Seconds < 1
            : isLoose(collider) && !TrafficRaycastObstacleComponent.LiesStill(collider);

        public WayAhead Way;
        public List<(Vector3 Place, float Radius)> Targets;
        public TrafficCarSettingsConfig Config;
        public int Solid;

        public readonly void Execute(in Rows rows)
        {
            var transforms = rows.Read<LocalTransform>();
            var paths = rows.Read<TrafficPathComponent>();
            var bounds = rows.Read<BoundsComponent>();
            var speeds = rows.Read<SpeedComponent>();
            var obstacles = rows.Write<TrafficRaycastObstacleComponent>();
            foreach (var i in rows)
            {
                obstacles[i] = new TrafficRaycastObstacleComponent { Gap = float.PositiveInfinity };
                var reach = Config.StoppingDistance(speeds[i].Value) + Foresight;
                var rolls = rows.IsOn<VehicleOutput>(i);
                if (rolls || IsTargetNear(transforms[i], bounds[i].Extents.Z + reach))
                    Look(transforms[i], paths[i], bounds[i].Extents, reach, rolls ? isLoose : isMarked, ref obstacles[i]);
            }
        }

        readonly bool IsTargetNear(in LocalTransform car, float reach)
        {
            foreach (var (place, radius) in Targets)
                if (Vector3.DistanceSquared(place, car.Position) < (reach + radius) * (reach + radius)
                    && Vector3.Dot(Vector3.Transform(Vector3.UnitZ, car.Rotation), place - car.Position) > -radius)
                    return true;
            return false;
        }

        readonly void Look(in LocalTransform car, in TrafficPathComponent path, Vector3 extents, float reach, Predicate<Collider> wanted,
            ref TrafficRaycastObstacleComponent found)
        {
            var up = new Vector3(0, Height, 0);
            var box = new Vector3(extents.X + Aside, HalfHeight, 0.02f);
            var from = car.Position + Vector3.Transform(Vector3.UnitZ, car.Rotation) * extents.Z;
            for (var done = 0f; done < reach; done += Step)
            {
                var to = Way.PointAhead(path, extents.Z + done + Step);
                var way = to - from;
                var heading = Quaternion.CreateFromAxisAngle(Vector3.UnitY, MathF.Atan2(way.X, way.Z));
                if (PhysicsWorld.SweepBox(from + up, box, heading, way, out var hit, way.Length(), Solid, TriggerRule.Ignore,
                    path.Detour.IsOn ? isMoving : wanted))
                {
                    var marker = MarkerOf(hit.Collider);
                    found.Gap = done + hit.Distance;
                    found.Speed = MathF.Max(0, Vector3.Dot(marker?.Velocity ?? hit.Collider.Body!.Velocity, Vector3.Normalize(way)));
                    (found.Marker, found.Loose) = (marker, marker == null ? hit.Collider : null);
                    return;
                }
                from = to;
            }
        }

        static CarMarker? MarkerOf(Collider collider) => (collider.Body?.Object ?? collider.Object).Get<CarMarker>();
    }
}
