using CitySim.Roads;
using CitySim.Traffic.Lanes;
using CitySim.Traffic.Parking;

namespace CitySim.Traffic;

/// <summary>Sets the indicators of cars that turn or change lanes. Parking cars set their own.</summary>
[UpdateIn<TrafficLateSimulationGroup>, After<TrafficTargetSystem>]
public sealed class TrafficLightIndicatorStateSystem : GameSystem
{
    Query cars = null!;

    protected override void OnCreate()
    {
        Require<RoadMap>();
        Require(cars = Query().All<TrafficTag, VehicleLightComponent, TrafficPathComponent>().None<TrafficParkingComponent>());
    }

    protected override void OnUpdate()
    {
        var roads = World.Single<RoadMap>();
        Parallel(cars, new BlinkerStateJob { Graph = roads.Graph, Distances = roads.Distances });
    }

    struct BlinkerStateJob : IJob
    {
        /// <summary>Least distance in metres before a crossroad at which the indicator goes on.</summary>
        const float Distance = 12;

        /// <summary>The distance that a car drives in this many seconds is added to <see cref="Distance"/>.</summary>
        const float Time = 3;

        public PathGraph Graph;
        public PathDistances Distances;

        public readonly void Execute(in Rows rows)
        {
            var paths = rows.Read<TrafficPathComponent>();
            var speeds = rows.Read<SpeedComponent>();
            var changes = rows.Read<TrafficChangeLaneComponent>();
            var lights = rows.Write<VehicleLightComponent>();
            foreach (var i in rows)
            {
                // After the change of path, Side is the side on which the car still is, so the sign is reversed.
                var side = rows.IsOn<TrafficChangingLaneEventTag>(i) ? changes[i].SourcePath < 0 ? changes[i].Side : -changes[i].Side
                    : paths[i].Detour.IsOn ? paths[i].Detour.Side
                    : TurnOf(paths[i], speeds[i].Value);
                lights[i].BlinkerState = side < 0 ? BlinkerState.Left : side > 0 ? BlinkerState.Right : BlinkerState.None;
            }
        }

        readonly float TurnOf(in TrafficPathComponent path, float speed)
        {
            if (Graph.GetPathData(path.CurrentGlobalPathIndex).EntersCrossroad)
                return Distances.TurnOf(path.CurrentGlobalPathIndex);
            var toEnd = Distances.Of(path.CurrentGlobalPathIndex)[^1] - path.Progress;
            return path.NextGlobalPathIndex >= 0 && toEnd < Distance + speed * Time ? Distances.TurnOf(path.NextGlobalPathIndex) : 0;
        }
    }
}
