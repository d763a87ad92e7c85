using CitySim.Core;
using CitySim.Roads;
using CitySim.Traffic.Avoidance;
using CitySim.Traffic.Lanes;

namespace CitySim.Traffic;

/// <summary>Finds the next vehicle ahead of each car.</summary>
[UpdateIn<TrafficSimulationGroup>(Place.First)]
public sealed class TrafficObstacleSystem : GameSystem
{
    Query cars = null!;

    public CarsOnPaths Cars { get; } = new();

    protected override void OnCreate()
    {
        Require<RoadMap>();
        Require<Config<TrafficCarSettingsConfig>>();
        Require(cars = Query().All<TrafficTag, TrafficPathComponent, TrafficObstacleComponent>());
    }

    protected override void OnUpdate()
    {
        var roads = World.Single<RoadMap>();
        Cars.Fill(cars, roads.Distances, roads.Graph.Count);
        Cars.AddMarked(roads);
        Parallel(cars, new ObstacleCalcJob
        {
            World = World, Graph = roads.Graph, Distances = roads.Distances, Cars = Cars, Config = World.Config<TrafficCarSettingsConfig>(),
        });
    }

    struct ObstacleCalcJob : IJob
    {
        /// <summary>Distance in metres after which paths that leave the same lane have separated.</summary>
        const float Fork = 5;

        /// <summary>Half the length in metres of a usual car.</summary>
        const float Usual = 2.5f;

        /// <summary>Distance in metres, beyond the stopping distance, that a car looks ahead.</summary>
        const float Foresight = 15;

        public EntityWorld World;
        public PathGraph Graph;
        public PathDistances Distances;
        public CarsOnPaths Cars;
        public TrafficCarSettingsConfig Config;

        public readonly void Execute(in Rows rows)
        {
            var paths = rows.Read<TrafficPathComponent>();
            var bounds = rows.Read<BoundsComponent>();
            var speeds = rows.Read<SpeedComponent>();
            var changes = rows.Read<TrafficChangeLaneComponent>();
            var transforms = rows.Read<LocalTransform>();
            var obstacles = rows.Write<TrafficObstacleComponent>();
            foreach (var i in rows)
            {
                var front = paths[i].Progress + bounds[i].Extents.Z;
                var found = new TrafficObstacleComponent { Gap = Config.StoppingDistance(speeds[i].Value) + Foresight };
                LookAhead(paths[i], rows.Entities[i], front, ref found);
                if (changes[i].IsInBothLanes(paths[i].Progress))
                    foreach (ref readonly var car in Cars.On(changes[i].SourcePath))
                        if (car.Entity != rows.Entities[i] && car.Progress - changes[i].Shift > paths[i].Progress
                            && IsStraightAhead(new CarOutline(transforms[i], bounds[i]), car.Entity))
                            Notice(car, car.Rear - changes[i].Shift - front, ref found);
                if (found.ObstacleEntity.IsNone)
                    found.Gap = float.PositiveInfinity;
                obstacles[i] = found;
            }
        }

        /// <summary>Returns whether a car in the old lane is still in the way of one that is moving over to the next lane.</summary>
        readonly bool IsStraightAhead(in CarOutline car, Entity other) => float.IsFinite(
            car.RoomTo(new CarOutline(World.Read<LocalTransform>(other), World.Read<BoundsComponent>(other)), behind: false));

        readonly void LookAhead(in TrafficPathComponent path, Entity self, float front, ref TrafficObstacleComponent found)
        {
            var own = path.CurrentGlobalPathIndex;
            foreach (ref readonly var car in Cars.On(own))
                if (car.Progress > path.Progress || car.Progress == path.Progress && car.Entity.Index > self.Index)
                    Notice(car, car.Rear - front, ref found);
            if (Distances.LaneUnder(own) is { Lane: >= 0 } share)
                LookIntoLane(share, path.Progress, self, front, ref found);
            if (path.Progress < Fork * 2)
                foreach (var other in Graph.GetNeighbourPaths(own))
                    foreach (ref readonly var car in Cars.On(other))
                        if (car.Progress > path.Progress && car.Rear < Fork)
                            Notice(car, car.Rear - front, ref found);
            // Paths to parking places and back into a lane need no look beyond their end.
            if (found.ObstacleEntity.IsNone && Graph.GetPathData(own) is { Place: < 0, ConnectedPathIndex: < 0 })
                LookBeyond(own, path.NextGlobalPathIndex, front - Distances.Of(own)[^1], ref found, depth: 0);
        }

        /// <summary>Looks for cars in the lane that this car leaves or joins.</summary>
        readonly void LookIntoLane(in LaneShare share, float progress, Entity self, float front, ref TrafficObstacleComponent found)
        {
            var comesBack = share.From > 0;
            // The front of a long vehicle is still in the lane when its path has left it.
            var until = share.To + MathF.Max(0, front - progress - Usual);
            foreach (ref readonly var car in Cars.On(share.Lane))
                if (car.Entity != self && car.Progress - share.Shift > progress && car.Front - share.Shift > share.From
                    && (comesBack || car.Rear - share.Shift < until))
                    Notice(car, car.Rear - share.Shift - front, ref found);
        }

        /// <summary>
        /// Looks for cars on the following paths. <paramref name="front"/> is measured from the end of the path, so it is negative until
        /// the car gets there.
        /// </summary>
        readonly void LookBeyond(int path, int chosen, float front, ref TrafficObstacleComponent found, int depth)
        {
            if (-front > found.Gap || depth == 3)
                return;
            // The path to a parking place begins in the common lane.
            if (chosen >= 0 && Graph.GetPathData(chosen).Place >= 0)
                chosen = Graph.GetPathData(chosen).Lane;
            foreach (var next in Graph.GetConnectedPaths(path))
            {
                var isOnWay = chosen < 0 || next == chosen;
                foreach (ref readonly var car in Cars.On(next))
                    if (isOnWay || car.Rear < Fork)
                        Notice(car, car.Rear - front, ref found);
                if (isOnWay && Cars.On(next).IsEmpty)
                    LookBeyond(next, -1, front - Distances.Of(next)[^1], ref found, depth + 1);
            }
        }

        static void Notice(in CarHashData car, float gap, ref TrafficObstacleComponent found)
        {
            // A negative gap means that the other car is alongside: it has to pass first.
            if (gap < found.Gap)
                found = new TrafficObstacleComponent { ObstacleEntity = car.Entity, Gap = gap, Speed = gap < 0 ? 0 : car.Speed };
        }
    }
}
