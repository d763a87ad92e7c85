using System.Runtime.InteropServices;
using CitySim.Core;
using CitySim.Roads;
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
    /// <summary>Seconds for which drivers on a crossroad predict the movement of marked vehicles there.</summary>
    const float Ahead = 1.4f;

    readonly List<(Vector3 Place, float Radius)> targets = [];
    readonly List<CarOutline> standing = [];
    readonly List<Turning> turning = [];
    Query cars = null!;
    CarsOnPaths on = null!;
    int solid;

    /// <summary>A marked vehicle that drives across a crossroad, and where it will soon be.</summary>
    readonly record struct Turning(CarMarker Marker, Vector3 Way, CarOutline Soon, CarOutline Later);

    protected override void OnCreate()
    {
        on = World.System<TrafficObstacleSystem>().Cars;
        Require<RoadMap>();
        Require<Config<TrafficCarSettingsConfig>>();
        Require(cars = Query().All<TrafficTag, TrafficPathComponent, TrafficRaycastObstacleComponent>());
        solid = TrafficBodySystem.Solid;
    }

    protected override void OnUpdate()
    {
        targets.Clear();
        standing.Clear();
        foreach (var marker in CarMarker.Running)
            if (marker.HasSize())
            {
                targets.Add((marker.Transform.Position, marker.Size.Length() / 2));
                if (marker.Rest.Seconds > 0)
                    standing.Add(new CarOutline(marker));
            }
        var roads = World.Single<RoadMap>();
        turning.Clear();
        foreach (ref readonly var marked in on.Marked)
            if (roads.Graph.GetPathData(marked.Path).EntersCrossroad && marked.Marker.SpeedOverGround is var way && way.LengthSquared() > 1
                && !IsKnown(marked.Marker))
                turning.Add(new Turning(marked.Marker, way, new CarOutline(marked.Marker, way * (Ahead / 2)),
                    new CarOutline(marked.Marker, way * Ahead)));
        Parallel(cars, new RaycastObstacleJob
        {
            Graph = roads.Graph, Way = new WayAhead(roads), Targets = targets, Standing = standing, Turning = turning, Solid = solid,
            Config = World.Config<TrafficCarSettingsConfig>(),
        });
    }

    /// <summary>A vehicle on a crossroad is on several paths, but is needed only once.</summary>
    bool IsKnown(CarMarker marker)
    {
        foreach (ref readonly var other in CollectionsMarshal.AsSpan(turning))
            if (other.Marker == marker)
                return true;
        return false;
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

        /// <summary>Distance in metres to a standing vehicle below which drivers pass it slowly.</summary>
        const float Tight = 0.6f;

        /// <summary>
        /// Distance in metres within which drivers look for vehicles beside their way, and foresee the movement of those on a crossroad.
        /// </summary>
        const float Near = 25;

        static readonly Predicate<Collider> isMarked = static collider => MarkerOf(collider) != null;

        /// <summary>Matches marked vehicles and loose objects, but not the bodies of the traffic, which it knows already.</summary>
        static readonly Predicate<Collider> isLoose = static collider => isMarked(collider)
            || collider.Body is { } body && body.Get<CityBody>() == null;

        /// <summary>Leaves out what has stood for some time, because a detour already takes it into account.</summary>
        static readonly Predicate<Collider> isNew = static collider => MarkerOf(collider) is { } marker
            ? marker.Rest.Seconds < 1 || !marker.HasStayed
            : isLoose(collider) && !TrafficRaycastObstacleComponent.LiesStill(collider);

        public PathGraph Graph;
        public WayAhead Way;
        public List<(Vector3 Place, float Radius)> Targets;
        public List<CarOutline> Standing;
        public List<Turning> Turning;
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
                obstacles[i] = new TrafficRaycastObstacleComponent { Gap = float.PositiveInfinity, CloseBy = float.PositiveInfinity };
                var reach = Config.StoppingDistance(speeds[i].Value) + Foresight;
                var rolls = rows.IsOn<VehicleOutput>(i);
                var isNear = IsTargetNear(transforms[i], bounds[i].Extents.Z + reach);
                if (rolls || isNear)
                    Look(transforms[i], paths[i], bounds[i].Extents, reach, rolls ? isLoose : isMarked, ref obstacles[i]);
                if (!isNear)
                    continue;
                foreach (ref readonly var other in CollectionsMarshal.AsSpan(Standing))
                    if (Vector3.DistanceSquared(other.Position, transforms[i].Position) < Near * Near)
                        obstacles[i].CloseBy = MathF.Min(obstacles[i].CloseBy, GapBefore(other, paths[i], bounds[i].Extents, Tight));
                if (Graph.GetPathData(paths[i].CurrentGlobalPathIndex).EntersCrossroad)
                    foreach (var other in Turning)
                        if (Vector3.DistanceSquared(other.Soon.Position, transforms[i].Position) < Near * Near)
                            Foresee(other, transforms[i], paths[i], bounds[i].Extents, ref obstacles[i]);
            }
        }

        /// <summary>
        /// Returns the distance in metres from the bumper to another vehicle, negative while the car passes it. Infinite if the vehicle is
        /// more than <paramref name="aside"/> metres beside the car's way.
        /// </summary>
        readonly float GapBefore(in CarOutline other, in TrafficPathComponent path, Vector3 extents, float aside)
        {
            var least = float.PositiveInfinity;
            for (var point = 0; point < other.Count; point++)
                if (Way.To(path, other[point], extents.X + aside) is var ahead and > 0)
                    least = MathF.Min(least, ahead - extents.Z);
            return least;
        }

        /// <summary>Takes a vehicle that is about to cross the way of the car as an obstacle.</summary>
        readonly void Foresee(in Turning other, in LocalTransform car, in TrafficPathComponent path, Vector3 extents,
            ref TrafficRaycastObstacleComponent found)
        {
            const float along = 0.9f;
            var heading = Vector3.Transform(Vector3.UnitZ, car.Rotation);
            if (MathF.Abs(Vector3.Dot(heading, other.Way)) > along * other.Way.Length())
                return;
            foreach (ref readonly var outline in (ReadOnlySpan<CarOutline>)[other.Soon, other.Later])
                if (GapBefore(outline, path, extents, Aside) is var gap and > 0 && gap < found.Gap)
                    (found.Gap, found.Speed, found.Marker, found.Loose) = (gap, 0, other.Marker, null);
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
                var isRoundObstacle = path.Detour.IsOn && path.Progress + extents.Z + done < path.Detour.End - extents.Z;
                var to = Way.PointAhead(path, extents.Z + done + Step);
                var way = to - from;
                var heading = Quaternion.CreateFromAxisAngle(Vector3.UnitY, MathF.Atan2(way.X, way.Z));
                if (PhysicsWorld.SweepBox(from + up, box, heading, way, out var hit, way.Length(), Solid, TriggerRule.Ignore,
                    isRoundObstacle ? isNew : wanted))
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
