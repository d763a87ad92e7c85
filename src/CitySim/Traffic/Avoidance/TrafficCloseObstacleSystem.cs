using CitySim.Roads;

namespace CitySim.Traffic.Avoidance;

/// <summary>
/// Finds cars that physically block another one but aren't ahead of it in its lane: those still on the crossroad and those that have left
/// their lane.
/// </summary>
[UpdateIn<TrafficSimulationGroup>, After<TrafficObstacleSystem>, Before<TrafficCrossingSystem>]
public sealed class TrafficCloseObstacleSystem : GameSystem
{
    readonly List<Entity> astray = [];
    Query cars = null!;
    CarsOnPaths on = null!;

    protected override void OnCreate()
    {
        on = World.System<TrafficObstacleSystem>().Cars;
        Require<RoadMap>();
        Require<Config<TrafficCarSettingsConfig>>();
        Require(cars = Query().All<TrafficTag, TrafficPathComponent, TrafficObstacleComponent>());
    }

    protected override void OnUpdate()
    {
        astray.Clear();
        foreach (var rows in cars)
            foreach (var i in rows)
                if (rows.IsOn<TrafficOutOfPathTag>(i) || rows.Read<TrafficPathComponent>()[i].Detour.IsOn)
                    astray.Add(rows.Entities[i]);
        var roads = World.Single<RoadMap>();
        Parallel(cars, new CloseObstacleJob
        {
            World = World, Graph = roads.Graph, Distances = roads.Distances, Way = new WayAhead(roads), Cars = on, Astray = astray,
            Config = World.Config<TrafficCarSettingsConfig>(),
        });
    }

    struct CloseObstacleJob : IJob
    {
        /// <summary>Distance in metres beside the car that has to be free.</summary>
        const float Aside = 0.15f;

        /// <summary>Half the length in metres of a vehicle that stays in its lane in bends.</summary>
        const float Usual = 2.5f;

        /// <summary>Distance in metres by which a vehicle swings out for each metre beyond <see cref="Usual"/>.</summary>
        const float Swing = 0.3f;

        /// <summary>Distance in metres, beyond the stopping distance, that the car looks ahead.</summary>
        const float Foresight = 5;

        public EntityWorld World;
        public PathGraph Graph;
        public PathDistances Distances;
        public WayAhead Way;
        public CarsOnPaths Cars;
        public List<Entity> Astray;
        public TrafficCarSettingsConfig Config;

        public readonly void Execute(in Rows rows)
        {
            var paths = rows.Read<TrafficPathComponent>();
            var crossings = rows.Read<TrafficCrossingComponent>();
            foreach (var i in rows)
            {
                var own = paths[i].CurrentGlobalPathIndex;
                var crossed = Graph.GetPathData(own).EntersCrossroad ? own : crossings[i].Allowed;
                if (crossed >= 0)
                {
                    foreach (var meeting in Distances.MeetingsOf(crossed))
                        foreach (ref readonly var car in Cars.On(meeting.Path))
                            Notice(rows, i, car.Entity);
                    // The rear of a car that turns off from the same lane and waits there may still reach into the way.
                    foreach (var other in Graph.GetNeighbourPaths(crossed))
                        foreach (ref readonly var car in Cars.On(other))
                            if (car.Progress > paths[i].Progress || own != crossed)
                                Notice(rows, i, car.Entity);
                }
                foreach (var car in Astray)
                    Notice(rows, i, car);
                if (paths[i].Detour.IsOn)
                    foreach (ref readonly var car in Cars.All)
                        Notice(rows, i, car.Entity);
                if (rows.IsOn<TrafficOutOfPathTag>(i))
                    foreach (ref readonly var car in Cars.All)
                        LookToTarget(rows, i, car.Entity);
            }
        }

        readonly void Notice(in Rows rows, int row, Entity other)
        {
            ref readonly var path = ref rows.Read<TrafficPathComponent>()[row];
            ref readonly var bounds = ref rows.Read<BoundsComponent>()[row];
            if (!IsNear(rows, row, other))
                return;
            var outline = OutlineOf(other);
            // In bends, no vehicle follows its path exactly, and long ones swing out.
            var swing = Distances.TurnOf(path.CurrentGlobalPathIndex) != 0 ? Aside + MathF.Max(0, bounds.Extents.Z - Usual) * Swing : 0;
            for (var point = 0; point < outline.Count; point++)
                // A car that is already alongside is no longer in the way.
                if (Way.To(path, outline[point], bounds.Extents.X + Aside + swing) - bounds.Extents.Z is var gap and > -0.5f)
                    Take(rows, row, other, gap);
            // A car on a detour in this lane has to return to its own lane first.
            if (World.Read<TrafficPathComponent>(other) is not { Detour.IsOn: true } round)
                return;
            var turn = Way.PointAhead(round, round.Detour.End - round.Progress);
            var side = bounds.Extents.X + World.Read<BoundsComponent>(other).Extents.X + Aside;
            var room = Way.To(path, turn, side) - bounds.Extents.Z - Detour.Back;
            if (room > -Detour.Back)
                Take(rows, row, other, MathF.Max(room, 0));
        }

        /// <summary>
        /// Takes the other car as an obstacle if it blocks the straight line on which a car that has left its lane returns.
        /// </summary>
        readonly void LookToTarget(in Rows rows, int row, Entity other)
        {
            if (!IsNear(rows, row, other))
                return;
            var place = rows.Read<LocalTransform>()[row].Position;
            var way = rows.Read<TrafficPathComponent>()[row].DestinationWayPoint - place;
            var turned = new LocalTransform(place, Quaternion.CreateFromAxisAngle(Vector3.UnitY, MathF.Atan2(way.X, way.Z)));
            var room = new CarOutline(turned, rows.Read<BoundsComponent>()[row]).RoomTo(OutlineOf(other), behind: false);
            if (room is > -0.5f and < float.PositiveInfinity)
                Take(rows, row, other, room);
        }

        readonly bool IsNear(in Rows rows, int row, Entity other)
        {
            var round = World.Read<TrafficPathComponent>(other);
            var reach = Config.StoppingDistance(rows.Read<SpeedComponent>()[row].Value) + Foresight
                + (round.Detour.IsOn ? MathF.Max(0, round.Detour.End - round.Progress) : 0)
                + rows.Read<BoundsComponent>()[row].Extents.Z + World.Read<BoundsComponent>(other).Extents.Z;
            return other != rows.Entities[row] && Vector3.DistanceSquared(rows.Read<LocalTransform>()[row].Position,
                World.Read<LocalTransform>(other).Position) < reach * reach;
        }

        readonly CarOutline OutlineOf(Entity car) => new(World.Read<LocalTransform>(car), World.Read<BoundsComponent>(car));

        readonly void Take(in Rows rows, int row, Entity other, float gap)
        {
            if (gap >= rows.Read<TrafficObstacleComponent>()[row].Gap)
                return;
            // The speed at which the other car makes room. One that reverses makes none.
            var heading = Vector3.Transform(Vector3.UnitZ, rows.Read<LocalTransform>()[row].Rotation);
            var along = Vector3.Dot(heading, Vector3.Transform(Vector3.UnitZ, World.Read<LocalTransform>(other).Rotation));
            var isDriving = gap >= 0 && World.Read<TrafficAvoidanceComponent>(other).State == AvoidanceState.Default;
            rows.Write<TrafficObstacleComponent>()[row] = new TrafficObstacleComponent
            {
                ObstacleEntity = other, Gap = gap, Speed = isDriving ? MathF.Max(0, World.Read<SpeedComponent>(other).Value * along) : 0,
            };
        }
    }
}
