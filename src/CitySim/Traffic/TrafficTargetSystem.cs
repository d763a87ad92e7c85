using CitySim.Core;
using CitySim.Roads;
using CitySim.Traffic.Parking;
using CitySim.Transit;

namespace CitySim.Traffic;

/// Follows each car along its path and onto the next one, and shows it where to steer.
[UpdateIn<TrafficLateSimulationGroup>]
public sealed class TrafficTargetSystem : GameSystem
{
    Query cars = null!;

    protected override void OnCreate()
    {
        Require<RoadMap>();
        Require(cars = Query().All<TrafficTag, TrafficPathComponent, LocalTransform, SpeedComponent>().None<TrainComponent>());
    }

    protected override void OnUpdate()
    {
        var roads = World.Single<RoadMap>();
        Parallel(cars, new TargetJob { Graph = roads.Graph, Distances = roads.Distances });
    }

    struct TargetJob : IJob
    {
        public PathGraph Graph;
        public PathDistances Distances;

        public readonly void Execute(in Rows rows)
        {
            var transforms = rows.Read<LocalTransform>();
            var paths = rows.Write<TrafficPathComponent>();
            var settings = rows.Read<TrafficSettingsComponent>();
            var speeds = rows.Write<SpeedComponent>();
            var movements = rows.Write<TrafficMovementComponent>();
            foreach (var i in rows)
            {
                ref var path = ref paths[i];
                Follow(ref path, transforms[i].Position);
                var length = Distances.Of(path.CurrentGlobalPathIndex)[^1];
                if (path.Progress > length && path.NextGlobalPathIndex >= 0)
                {
                    path.CurrentGlobalPathIndex = path.NextGlobalPathIndex;
                    path.NextGlobalPathIndex = -1;
                    path.LocalPathNodeIndex = 1;
                    Follow(ref path, transforms[i].Position);
                    rows.Switch<TrafficNextTrafficNodeRequestTag>(i, true);
                    if (Graph.GetPathData(path.CurrentGlobalPathIndex).Place is var place and >= 0)
                    {
                        rows.Write<TrafficParkingComponent>()[i] = new TrafficParkingComponent(place);
                        rows.Switch<TrafficParkingComponent>(i, true);
                    }
                }
                var from = Graph.GetRouteNodes(path.CurrentGlobalPathIndex)[path.LocalPathNodeIndex - 1];
                speeds[i].LaneLimit = from.SpeedLimit;
                movements[i].IsBackwards = from.IsBackwards;
                // Where bends are narrow one looks less far.
                var least = Graph.GetPathData(path.CurrentGlobalPathIndex).Lane < 0 ? 1.2f : 0.65f;
                path.DestinationWayPoint = PointAhead(path, MathF.Max(speeds[i].Value * 0.5f, settings[i].Wheelbase * least));
            }
        }

        /// Moves on from point to point as the car passes them.
        readonly void Follow(ref TrafficPathComponent path, Vector3 position)
        {
            var nodes = Graph.GetRouteNodes(path.CurrentGlobalPathIndex);
            var distances = Distances.Of(path.CurrentGlobalPathIndex);
            while (true)
            {
                var next = path.LocalPathNodeIndex;
                var from = nodes[next - 1].Position;
                var length = distances[next] - distances[next - 1];
                var along = length < 0.001f ? 0 : Vector3.Dot(position - from, nodes[next].Position - from) / length;
                if (along < length || next == nodes.Length - 1)
                {
                    path.Progress = distances[next - 1] + along;
                    return;
                }
                path.LocalPathNodeIndex++;
            }
        }

        readonly Vector3 PointAhead(in TrafficPathComponent path, float distance)
        {
            var place = path.Progress + distance;
            var length = Distances.Of(path.CurrentGlobalPathIndex)[^1];
            if (place <= length || path.NextGlobalPathIndex < 0)
                return PointAt(path.CurrentGlobalPathIndex, place, path.LocalPathNodeIndex);
            // Who comes back into a lane doesn't begin at its start.
            var share = Distances.LaneUnder(path.CurrentGlobalPathIndex);
            return PointAt(path.NextGlobalPathIndex, path.NextGlobalPathIndex == share.Lane ? place + share.Shift : place - length, 1);
        }

        /// Beyond the path's end it goes straight on, and where the car begins to roll the other way.
        readonly Vector3 PointAt(int path, float place, int next)
        {
            var nodes = Graph.GetRouteNodes(path);
            var distances = Distances.Of(path);
            while (next < nodes.Length - 1 && distances[next] < place && nodes[next].IsBackwards == nodes[next - 1].IsBackwards)
                next++;
            var length = distances[next] - distances[next - 1];
            return length < 0.001f ? nodes[next].Position
                : Vector3.Lerp(nodes[next - 1].Position, nodes[next].Position, (place - distances[next - 1]) / length);
        }
    }
}
