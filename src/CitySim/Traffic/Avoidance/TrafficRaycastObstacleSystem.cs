using Engine.Physics;

namespace CitySim.Traffic.Avoidance;

/// Finds vehicles of players, and whatever else has a marker, where their colliders really are. Only cars that come near one look:
/// they sweep a box along their way.
[UpdateIn<TrafficSimulationGroup>, After<TrafficCloseObstacleSystem>, Before<TrafficApproachSystem>]
public sealed class TrafficRaycastObstacleSystem : GameSystem
{
    readonly List<(Vector3 Place, float Radius)> targets = [];
    Query cars = null!;

    protected override void OnCreate()
    {
        Require<RoadMap>();
        Require<Config<TrafficCarSettingsConfig>>();
        Require(cars = Query().All<TrafficTag, TrafficPathComponent, TrafficRaycastObstacleComponent>());
    }

    protected override void OnUpdate()
    {
        targets.Clear();
        foreach (var marker in CarMarker.Running)
            if (marker.HasSize())
                targets.Add((marker.Transform.Position, marker.Size.Length() / 2));
        Parallel(cars, new RaycastObstacleJob
        {
            Way = new WayAhead(World.Single<RoadMap>()), Targets = targets, Config = World.Config<TrafficCarSettingsConfig>(),
        });
    }

    struct RaycastObstacleJob : IJob
    {
        /// Metres of each sweep: the way bends between them. Beyond what it needs to stop, a car looks so much farther.
        const float Step = 4, Foresight = 6;

        /// Of the box above the road, and half its height: kerbs and cables don't count.
        const float Height = 0.8f, HalfHeight = 0.4f;

        /// Metres beside a car that it wants to have free.
        const float Aside = 0.1f;

        static readonly Predicate<Collider> isMarked = static collider => MarkerOf(collider) != null;

        /// A way round those that stand was chosen so that it meets none.
        static readonly Predicate<Collider> isMoving = static collider => MarkerOf(collider) is { } marker && marker.Rest.Seconds < 1;

        public WayAhead Way;
        public List<(Vector3 Place, float Radius)> Targets;
        public TrafficCarSettingsConfig Config;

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
                if (IsTargetNear(transforms[i], bounds[i].Extents.Z + reach))
                    Look(transforms[i], paths[i], bounds[i].Extents, reach, ref obstacles[i]);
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

        readonly void Look(in LocalTransform car, in TrafficPathComponent path, Vector3 extents, float reach,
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
                if (PhysicsWorld.SweepBox(from + up, box, heading, way, out var hit, way.Length(), triggers: TriggerRule.Ignore,
                    wanted: path.Detour.IsOn ? isMoving : isMarked))
                {
                    found.Gap = done + hit.Distance;
                    found.Speed = MathF.Max(0, Vector3.Dot(MarkerOf(hit.Collider)!.Velocity, Vector3.Normalize(way)));
                    return;
                }
                from = to;
            }
        }

        static CarMarker? MarkerOf(Collider collider) => (collider.Body?.Object ?? collider.Object).Get<CarMarker>();
    }
}
