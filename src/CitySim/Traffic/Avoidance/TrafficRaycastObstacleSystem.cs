using CitySim.Core;
using CitySim.Traffic.Wheels;
using Engine.Physics;

namespace CitySim.Traffic.Avoidance;

/// <summary>
/// Finds players' vehicles and other marked vehicles on the way of cars, by sweeping a box along the path. Cars on physical wheels also
/// detect loose objects, because they can run into them.
/// </summary>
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
        /// <summary>Length in metres of one sweep, between two bends of the way.</summary>
        const float Step = 4;

        /// <summary>Distance in metres, beyond the stopping distance, that a car looks ahead.</summary>
        const float Foresight = 6;

        /// <summary>Height in metres of the box above the road.</summary>
        const float Height = 0.75f;

        /// <summary>Half the height of the box in metres: kerbs and cables are left out.</summary>
        const float HalfHeight = 0.45f;

        /// <summary>Distance in metres beside the car that has to be free.</summary>
        const float Aside = 0.1f;

        static readonly Predicate<Collider> isMarked = static collider => MarkerOf(collider) != null;

        /// <summary>Matches marked vehicles and loose objects, but not the bodies of the traffic, which it knows already.</summary>
        static readonly Predicate<Collider> isLoose = static collider => isMarked(collider)
            || collider.Body is { } body && body.Get<CityBody>() == null;

        /// <summary>Matches moving obstacles only. During a detour, the standing ones are already taken into account.</summary>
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
