using CitySim.Core;
using CitySim.Roads;

namespace CitySim.Traffic;

/// <summary>Looks at the crossroads for all cars in parallel, so that only the decisions remain for a single thread.</summary>
struct CrossingViewJob : IJob
{
    /// <summary>Distance in metres, beyond the stopping distance, at which a car requests entry.</summary>
    internal const float Notice = 8;

    /// <summary>Longest time in seconds before a crossing car is out of the way at which the next one may set out.</summary>
    const float Foresight = 2;

    public EntityWorld World;
    public RoadMap Roads;
    public CarsOnPaths On;
    public TrafficCarSettingsConfig Config;

    public readonly void Execute(in Rows rows)
    {
        var paths = rows.Read<TrafficPathComponent>();
        var bounds = rows.Read<BoundsComponent>();
        var speeds = rows.Read<SpeedComponent>();
        var obstacles = rows.Read<TrafficObstacleComponent>();
        var crossings = rows.Write<TrafficCrossingComponent>();
        foreach (var i in rows)
        {
            ref var crossing = ref crossings[i];
            var next = paths[i].NextGlobalPathIndex;
            if (next < 0 || !Roads.Graph.GetPathData(next).EntersCrossroad)
            {
                crossing = new TrafficCrossingComponent { Allowed = -1 };
                continue;
            }
            var toLine = Roads.Distances.Of(paths[i].CurrentGlobalPathIndex)[^1] - paths[i].Progress - bounds[i].Extents.Z;
            var isNear = toLine <= Config.StoppingDistance(speeds[i].Value) + Notice;
            if (crossing.Allowed != next)
                crossing.Allowed = -1;
            crossing.View = new CrossingView { IsConcerned = isNear || crossing.Allowed >= 0, IsNear = isNear, ToLine = toLine };
            if (!crossing.View.IsConcerned)
                continue;
            if (IsAtSameLine(paths[i].CurrentGlobalPathIndex, obstacles[i].ObstacleEntity))
                crossing.View.Ahead = obstacles[i].ObstacleEntity;
            if (crossing.Allowed < 0 && TrafficCrossingSystem.LightAllows(Roads, next))
            {
                crossing.View.IsFull = !HasSpaceBehind(next, bounds[i].Extents.Z, out crossing.View.Behind);
                crossing.View.Inside = FirstInside(next, toLine, speeds[i].Value);
            }
        }
    }

    /// <summary>
    /// Returns whether the car in front waits at the same line. It may be on a path of its own if it returns into the lane.
    /// </summary>
    readonly bool IsAtSameLine(int path, Entity leader)
    {
        if (leader.IsNone)
            return false;
        ref readonly var other = ref World.Read<TrafficPathComponent>(leader);
        return other.CurrentGlobalPathIndex == path
            || other.NextGlobalPathIndex >= 0 && Roads.Graph.GetConnectedPaths(path).Contains(other.NextGlobalPathIndex);
    }

    /// <summary>
    /// Returns whether there is space behind the crossroad. Without it, the car would block the crossroad. Vehicles that were left there
    /// don't count, because cars go round them.
    /// </summary>
    internal readonly bool HasSpaceBehind(int path, float halfLength, out Entity last)
    {
        const float slow = 3;
        var needed = halfLength * 2 + 3;
        foreach (ref readonly var car in On.On(path))
            needed += car.HalfLength * 2 + 2;
        foreach (var behind in Roads.Graph.GetConnectedPaths(path))
        {
            // Cars in a parking place beside the lane don't block it.
            if (Roads.Graph.GetPathData(behind).Place >= 0)
                continue;
            foreach (ref readonly var car in On.On(behind))
                if (car.Speed < slow && car.Rear < needed)
                {
                    last = car.Entity;
                    return false;
                }
            foreach (ref readonly var marked in On.Marked)
                if (marked.Path == behind && marked.Car.Speed < slow && marked.Car.Rear < needed && !marked.Marker.IsLeft)
                {
                    last = Entity.None;
                    return false;
                }
        }
        last = Entity.None;
        return true;
    }

    /// <summary>Returns a car that will still be on the crossroad, in the way, when this one gets there.</summary>
    internal readonly Entity FirstInside(int path, float toLine, float speed)
    {
        var config = Config;
        foreach (var meeting in Roads.Distances.MeetingsOf(path))
        {
            foreach (ref readonly var car in On.On(meeting.Path))
                if (car.Rear < meeting.End && car.Rear + car.Speed * TimeTo(meeting) < meeting.End)
                    return car.Entity;
            // The rear of a long vehicle is still inside when its middle has left.
            var length = Roads.Distances.Of(meeting.Path)[^1];
            foreach (var behind in Roads.Graph.GetConnectedPaths(meeting.Path))
                foreach (ref readonly var car in On.On(behind))
                    if (length + car.Rear < meeting.End)
                        return car.Entity;
        }
        return Entity.None;

        float TimeTo(in Meeting meeting) =>
            MathF.Min(config.ShortestTime(MathF.Max(toLine, 0) + meeting.Start, speed), Foresight);
    }
}
