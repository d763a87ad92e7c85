using CitySim.Core;
using CitySim.Roads;
using CitySim.Traffic.Avoidance;

namespace CitySim.Traffic;

/// How fast each car may be, so that it arrives gently at what comes: others, a crossroad that it may not enter yet, a lower limit.
[UpdateIn<TrafficSimulationGroup>, After<TrafficCrossingSystem>]
public sealed class TrafficApproachSystem : GameSystem
{
    Query cars = null!;

    protected override void OnCreate()
    {
        Require<RoadMap>();
        Require<Config<TrafficCarSettingsConfig>>();
        Require(cars = Query().All<TrafficTag, TrafficObstacleComponent, TrafficCrossingComponent>());
    }

    protected override void OnUpdate()
    {
        var roads = World.Single<RoadMap>();
        Parallel(cars, new ApproachJob { Graph = roads.Graph, Distances = roads.Distances, Config = World.Config<TrafficCarSettingsConfig>() });
    }

    struct ApproachJob : IJob
    {
        /// Between the front of a waiting car and the line.
        const float BeforeLine = 0.6f;

        /// The same before people.
        const float BeforePeople = 1.5f;

        public PathGraph Graph;
        public PathDistances Distances;
        public TrafficCarSettingsConfig Config;

        public readonly void Execute(in Rows rows)
        {
            var paths = rows.Read<TrafficPathComponent>();
            var bounds = rows.Read<BoundsComponent>();
            var obstacles = rows.Read<TrafficObstacleComponent>();
            var people = rows.Read<TrafficNpcObstacleComponent>();
            var crossings = rows.Read<TrafficCrossingComponent>();
            var settings = rows.Read<TrafficSettingsComponent>();
            var speeds = rows.Write<SpeedComponent>();
            var marked = rows.Read<TrafficRaycastObstacleComponent>();
            var avoidances = rows.Read<TrafficAvoidanceComponent>();
            foreach (var i in rows)
            {
                ref var speed = ref speeds[i];
                if (avoidances[i].State != AvoidanceState.Default)
                {
                    speed.CurrentLimit = avoidances[i].State == AvoidanceState.Yielding ? 0 : -Config.BackwardSpeed;
                    speed.Braking = Config.GentleBraking;
                    continue;
                }
                speed.CurrentLimit = rows.IsOn<HasDriverTag>(i) ? MathF.Min(speed.LaneLimit, settings[i].MaxSpeed) : 0;
                speed.Braking = Config.GentleBraking;
                var next = paths[i].NextGlobalPathIndex;
                var toEnd = Distances.Of(paths[i].CurrentGlobalPathIndex)[^1] - paths[i].Progress;
                if (next < 0 || Graph.GetPathData(next).EntersCrossroad && crossings[i].Allowed != next)
                    Arrive(ref speed, toEnd - bounds[i].Extents.Z - BeforeLine, 0);
                else
                {
                    Arrive(ref speed, toEnd, Graph.GetRouteNodes(next)[0].SpeedLimit);
                    Arrive(ref speed, toEnd + Distances.ToNextCrossroad(next) - bounds[i].Extents.Z - BeforeLine, 0);
                }
                Arrive(ref speed, people[i].Gap - BeforePeople, 0);
                if (rows.IsOn<TrafficOutOfPathTag>(i))
                    speed.CurrentLimit = MathF.Min(speed.CurrentLimit, Config.LostSpeed);
                Arrive(ref speed, marked[i].Gap - Config.StandingGap - speed.Value * Config.Headway, marked[i].Speed);
                Arrive(ref speed, obstacles[i].Gap - Config.StandingGap - speed.Value * Config.Headway, obstacles[i].Speed);
            }
        }

        /// So many metres ahead it shall have that speed at most.
        readonly void Arrive(ref SpeedComponent speed, float distance, float wanted)
        {
            var limit = distance > 0 ? MathF.Sqrt(wanted * wanted + 2 * Config.GentleBraking * distance)
                : MathF.Max(0, wanted + distance);
            speed.CurrentLimit = MathF.Min(speed.CurrentLimit, limit);
            var needed = (speed.Value * speed.Value - wanted * wanted) / (2 * MathF.Max(distance, 0.1f));
            speed.Braking = Math.Clamp(needed, speed.Braking, Config.BrakePower);
        }
    }
}
