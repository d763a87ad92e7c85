using CitySim.Roads;
using CitySim.Traffic.Lanes;
using CitySim.Traffic.Parking;

namespace CitySim.Traffic;

/// Cars show in time that they turn or change lanes. Who parks says so himself.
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
        /// Metres and seconds before a crossroad.
        const float Distance = 12, Time = 3;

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
                // While it moves over, the side is that on which it still is.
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
