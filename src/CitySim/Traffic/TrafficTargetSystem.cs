/*
 * Advances cars along the road graph each frame and derives their steering point from where they
 * really are. OnUpdate hands the graph, the path lengths and a WayAhead to a parallel job, which
 * works on one row at a time. For each car, Follow projects the position onto the path; a car past
 * the end then moves to the next path or is marked for pooling. The speed limit, the lost state
 * and the steering point are worked out after that, since they depend on the updated path, node
 * index and progress.
 */
using CitySim.Core;
using CitySim.Roads;
using CitySim.Traffic.Avoidance;
using CitySim.Traffic.Lanes;
using CitySim.Traffic.Parking;
using CitySim.Transit;

namespace CitySim.Traffic;

/// <summary>Updates the place of each car on its path, moves it on to the next path, and sets the point to which it steers.</summary>
[UpdateIn<TrafficLateSimulationGroup>]
public sealed class TrafficTargetSystem : GameSystem
{
    Query cars = null!;

    protected override void OnCreate()
    {
        Require<RoadMap>();
        // The job also indexes the settings, movement, avoidance and lane change components, which
        // this query doesn't ask for. TrafficTemplate.Make adds them, so an entity that gets
        // TrafficTag in another way needs them too.
        Require(cars = Query().All<TrafficTag, TrafficPathComponent, LocalTransform, SpeedComponent>().None<TrainComponent>());
    }

    protected override void OnUpdate()
    {
        var roads = World.Single<RoadMap>();
        Parallel(cars, new TargetJob { Graph = roads.Graph, Distances = roads.Distances, Way = new WayAhead(roads) });
    }

    struct TargetJob : IJob
    {
        public PathGraph Graph;
        public PathDistances Distances;
        public WayAhead Way;

        public readonly void Execute(in Rows rows)
        {
            var transforms = rows.Read<LocalTransform>();
            var paths = rows.Write<TrafficPathComponent>();
            var settings = rows.Read<TrafficSettingsComponent>();
            var speeds = rows.Write<SpeedComponent>();
            var movements = rows.Write<TrafficMovementComponent>();
            var avoidances = rows.Read<TrafficAvoidanceComponent>();
            var changes = rows.Read<TrafficChangeLaneComponent>();
            foreach (var i in rows)
            {
                ref var path = ref paths[i];
                Follow(ref path, transforms[i].Position);
                // The last distance is the length of the whole path. Follow lets Progress exceed
                // it on the last segment, which is how the end is noticed. Without a next path,
                // the car stays on this one and the test repeats in the next frame.
                var length = Distances.Of(path.CurrentGlobalPathIndex)[^1];
                if (path.Progress > length && Graph.GetPathData(path.CurrentGlobalPathIndex).EndsOutside)
                    rows.Switch<PooledEventTag>(i, true);
                else if (path.Progress > length && path.NextGlobalPathIndex >= 0)
                {
                    // Must be read before the current index is replaced, because the pause belongs
                    // to the path that ends here.
                    if (Graph.GetPathData(path.CurrentGlobalPathIndex).EndsInPause)
                        rows.Switch<TrafficIdleNodeProcessComponent>(i, true);
                    path.CurrentGlobalPathIndex = path.NextGlobalPathIndex;
                    path.NextGlobalPathIndex = -1;
                    path.LocalPathNodeIndex = 1;
                    // Detours are measured along the current path, so this one moves to the new
                    // scale: after a path of 50 m, a detour ending at 60 ends at 10.
                    path.Detour = path.Detour.MovedBy(-length);
                    // Progress still holds the distance on the old path; the second call measures
                    // it anew from the first segment.
                    Follow(ref path, transforms[i].Position);
                    rows.Switch<TrafficNextTrafficNodeRequestTag>(i, true);
                    if (Graph.GetPathData(path.CurrentGlobalPathIndex).Place is var place and >= 0)
                    {
                        rows.Write<TrafficParkingComponent>()[i] = new TrafficParkingComponent(place);
                        rows.Switch<TrafficParkingComponent>(i, true);
                    }
                }
                if (path.Progress > path.Detour.End + Detour.Back)
                    path.Detour = default;
                // LocalPathNodeIndex names the node ahead and is at least 1. Speed limit and
                // direction of a segment are stored in the node where it begins.
                var from = Graph.GetRouteNodes(path.CurrentGlobalPathIndex)[path.LocalPathNodeIndex - 1];
                speeds[i].LaneLimit = from.SpeedLimit;
                NoteIfLost(rows, i, path, transforms[i], settings[i].Wheelbase);
                // In narrow bends, the car steers to a nearer point.
                var least = Graph.GetPathData(path.CurrentGlobalPathIndex).Lane < 0 && !path.Detour.IsOn ? 1.2f : 0.65f;
                var backsUp = avoidances[i].State == AvoidanceState.WaitingForBackwardDestination
                    || avoidances[i].State == AvoidanceState.Yielding && speeds[i].Value > 0;
                movements[i].IsBackwards = from.IsBackwards || backsUp;
                // With a wheelbase of 3 m and 4 m/s, speed alone gives 2 m. The minimum is 3.6 m
                // where least is 1.2, but 1.95 m where it is 0.65, so there the 2 m count. A car
                // that backs up gets a point 4.5 m behind it.
                var look = backsUp ? -settings[i].Wheelbase * 1.5f : MathF.Max(speeds[i].Value * 0.5f, settings[i].Wheelbase * least);
                path.DestinationWayPoint = Way.PointAhead(path, look);
                // A SourcePath of -1 means no lane change. Otherwise the point is shifted sideways
                // by the amount that applies at the steering point, not at the car.
                if (changes[i].SourcePath >= 0)
                    path.DestinationWayPoint += Aside(path) * changes[i].Side * changes[i].Left(path.Progress + look);
            }
        }

        /// <summary>Returns the unit vector to the right of the lane.</summary>
        readonly Vector3 Aside(in TrafficPathComponent path)
        {
            var nodes = Graph.GetRouteNodes(path.CurrentGlobalPathIndex);
            var along = Vector3.Normalize(nodes[path.LocalPathNodeIndex].Position - nodes[path.LocalPathNodeIndex - 1].Position);
            return new Vector3(along.Z, 0, -along.X);
        }

        /// <summary>
        /// Notes whether a car was pushed off its lane or stands across it. It is back once it drives along the lane again.
        /// </summary>
        readonly void NoteIfLost(in Rows rows, int row, in TrafficPathComponent path, in LocalTransform place, float wheelbase)
        {
            var nodes = Graph.GetRouteNodes(path.CurrentGlobalPathIndex);
            var from = nodes[path.LocalPathNodeIndex - 1].Position;
            // The tiny addition keeps two nodes at the same position from giving a zero vector,
            // whose normalization would be NaN.
            var along = Vector3.Normalize(nodes[path.LocalPathNodeIndex].Position - from + new Vector3(0, 0, 1e-6f));
            // The cross product gives the offset to the right of the lane. The detour's own offset
            // is subtracted, so a car that swerves on purpose isn't taken for lost.
            var aside = MathF.Abs((place.Position.X - from.X) * along.Z - (place.Position.Z - from.Z) * along.X
                - path.Detour.At(path.Progress));
            var facing = Vector3.Dot(along, Vector3.Transform(Vector3.UnitZ, place.Rotation));
            // The limits differ by state to prevent flicker: with a wheelbase of 3 m, a car is
            // lost beyond 2.2 m, but back only within 0.6 m and nearly parallel to the lane.
            var isLost = rows.IsOn<TrafficOutOfPathTag>(row);
            if (rows.IsOn<TrafficParkingComponent>(row) || rows.IsOn<TrafficChangingLaneEventTag>(row))
                return;
            // Long vehicles swing out in bends.
            if (isLost ? aside < 0.6f && facing > 0.9f
                : aside > 1 + wheelbase * 0.4f || facing < 0.3f && !Graph.GetPathData(path.CurrentGlobalPathIndex).EntersCrossroad)
                rows.Switch<TrafficOutOfPathTag>(row, !isLost);
        }

        /// <summary>Updates the distance along the path and the next point as the car passes them.</summary>
        readonly void Follow(ref TrafficPathComponent path, Vector3 position)
        {
            var nodes = Graph.GetRouteNodes(path.CurrentGlobalPathIndex);
            var distances = Distances.Of(path.CurrentGlobalPathIndex);
            while (true)
            {
                var next = path.LocalPathNodeIndex;
                var from = nodes[next - 1].Position;
                var length = distances[next] - distances[next - 1];
                // Dividing the dot product by the length gives metres along the segment; a segment
                // of no length yields 0 instead of a division by zero.
                var along = length < 0.001f ? 0 : Vector3.Dot(position - from, nodes[next].Position - from) / length;
                // On the last segment the loop stops even if the car is beyond it, so the index
                // stays valid and Progress can exceed the path length.
                if (along < length || next == nodes.Length - 1)
                {
                    path.Progress = distances[next - 1] + along;
                    return;
                }
                path.LocalPathNodeIndex++;
            }
        }
    }
}
