using CitySim.Core;
using CitySim.Roads;
using CitySim.Traffic.Avoidance;
using CitySim.Traffic.Lanes;

namespace CitySim.Traffic;

/// <summary>
/// Sets the speed limit of each car so that it slows down gently for other cars, closed crossroads and lower speed limits.
/// </summary>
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
        Parallel(cars, new ApproachJob { Graph = roads.Graph, Distances = roads.Distances,
            Config = World.Config<TrafficCarSettingsConfig>(), Now = Time.Now });
    }

    struct ApproachJob : IJob
    {
        /// <summary>Distance in metres between the front of a waiting car and the stop line.</summary>
        const float BeforeLine = 0.6f;

        /// <summary>Distance in metres between the front of a waiting car and people.</summary>
        const float BeforePeople = 1.5f;

        /// <summary>Speed in metres per second at which a car passes a standing vehicle closely.</summary>
        const float Squeezing = 5;

        /// <summary>Speed in metres per second at which a car reaches a place where it pauses.</summary>
        const float Crawling = 1;

        public PathGraph Graph;
        public PathDistances Distances;
        public TrafficCarSettingsConfig Config;
        public double Now;

        public readonly void Execute(in Rows rows)
        {
            var paths = rows.Read<TrafficPathComponent>();
            var bounds = rows.Read<BoundsComponent>();
            var obstacles = rows.Read<TrafficObstacleComponent>();
            var people = rows.Read<TrafficNpcObstacleComponent>();
            var crossings = rows.Read<TrafficCrossingComponent>();
            var settings = rows.Read<TrafficSettingsComponent>();
            var states = rows.Read<TrafficStateComponent>();
            var speeds = rows.Write<SpeedComponent>();
            var marked = rows.Read<TrafficRaycastObstacleComponent>();
            var avoidances = rows.Read<TrafficAvoidanceComponent>();
            var changes = rows.Read<TrafficChangeLaneComponent>();
            foreach (var i in rows)
            {
                ref var speed = ref speeds[i];
                if (avoidances[i].State != AvoidanceState.Default)
                {
                    speed.CurrentLimit = avoidances[i].State == AvoidanceState.Yielding ? 0 : Config.BackwardSpeed;
                    speed.Braking = Config.GentleBraking;
                    continue;
                }
                speed.CurrentLimit = rows.IsOn<HasDriverTag>(i) && !states[i].IsIdle
                    ? MathF.Min(speed.LaneLimit, settings[i].MaxSpeed) * settings[i].Haste : 0;
                speed.Braking = Config.GentleBraking;
                var next = paths[i].NextGlobalPathIndex;
                var toEnd = Distances.Of(paths[i].CurrentGlobalPathIndex)[^1] - paths[i].Progress;
                // A parking car stops with its middle at the end of its path.
                if (Graph.GetPathData(paths[i].CurrentGlobalPathIndex).Place >= 0)
                    speed.Arrive(toEnd, 0, Config);
                else if (!Graph.GetPathData(paths[i].CurrentGlobalPathIndex).EndsOutside
                    && (next < 0 || Graph.GetPathData(next).EntersCrossroad && crossings[i].Allowed != next))
                    speed.Arrive(toEnd - bounds[i].Extents.Z - BeforeLine, 0, Config);
                else if (next >= 0)
                {
                    speed.Arrive(toEnd, Graph.GetRouteNodes(next)[0].SpeedLimit, Config);
                    speed.Arrive(toEnd + Distances.ToNextCrossroad(next) - bounds[i].Extents.Z - BeforeLine, 0, Config);
                }
                if (Graph.GetPathData(paths[i].CurrentGlobalPathIndex).EndsInPause)
                    speed.Arrive(toEnd, Crawling, Config);
                if (changes[i].WaitsAt > 0)
                    speed.Arrive(changes[i].WaitsAt - paths[i].Progress, 0, Config);
                speed.Arrive(people[i].Gap - BeforePeople, 0, Config);
                if (rows.IsOn<TrafficOutOfPathTag>(i) || paths[i].Detour.IsOn)
                    speed.CurrentLimit = MathF.Min(speed.CurrentLimit, Config.LostSpeed);
                speed.Arrive(MathF.Max(marked[i].CloseBy, 0.1f), Squeezing, Config);
                speed.Arrive(marked[i].Gap - MathF.Max(Config.StandingGap, avoidances[i].Room) - speed.Value * Config.Headway,
                    marked[i].Speed, Config);
                speed.Follow(obstacles[i].Gap, obstacles[i].Speed, Config);
                if (speed.Value == 0)
                    StartLater(ref speed, settings[i].Haste);
            }
        }

        /// <summary>Delays the start by the driver's reaction time, and prevents cars from creeping forward a few centimetres.</summary>
        readonly void StartLater(ref SpeedComponent speed, float haste)
        {
            const float least = 0.4f, calm = 1.2f;
            if (speed.CurrentLimit < least)
                speed.StartsAt = 0;
            else if (speed.StartsAt == 0)
                speed.StartsAt = Now + Config.Reaction * (1 + (calm - haste) * 3);
            if (speed.StartsAt == 0 || Now < speed.StartsAt)
                speed.CurrentLimit = 0;
        }
    }
}
