using CitySim.Core;
using CitySim.Crowd;
using CitySim.Roads;

namespace CitySim.Traffic.Avoidance;

/// <summary>
/// Notes which vehicles of players and other marked vehicles have a reason to stand: a light, others who cross their way, or a queue.
/// Drivers don't honk at them or go round them, and they aren't towed away.
/// </summary>
[UpdateIn<TrafficSimulationGroup>, After<TrafficAvoidanceSystem>, Before<TrafficDetourSystem>]
public sealed class TrafficWaitingSystem : GameSystem
{
    /// <summary>Seconds between two looks at all vehicles.</summary>
    const double Pause = 0.25;

    /// <summary>Distance in metres ahead of a vehicle within which it waits for pedestrians who cross.</summary>
    const float Crosswalk = 5;

    /// <summary>Free distance in metres ahead of a vehicle below which it waits for what is there.</summary>
    const float Queue = 8;

    /// <summary>
    /// Distance in metres between two marked vehicles within which the rear one waits for the front one. Their drivers keep more distance
    /// than the traffic.
    /// </summary>
    const float QueueOfMarked = 12;

    TrafficCrossingSystem crossings = null!;
    CarsOnPaths on = null!;
    Query walkers = null!;
    RoadMap roads;
    double nextLook;

    protected override void OnCreate()
    {
        Require<RoadMap>();
        crossings = World.System<TrafficCrossingSystem>();
        on = World.System<TrafficObstacleSystem>().Cars;
        walkers = Query().All<StateComponent, LocalTransform>().None<OnPavementTag>();
    }

    protected override void OnUpdate()
    {
        if (Time.Now < nextLook)
            return;
        nextLook = Time.Now + Pause;
        roads = World.Single<RoadMap>();
        foreach (ref readonly var marked in on.Marked)
            if (Waits(marked))
                marked.Marker.WaitedAt = Time.Now;
            else if (marked.Marker.Rest.Seconds > 0 && IsCrossed(marked))
                marked.Marker.CrossedAt = Time.Now;
    }

    /// <summary>Returns whether the vehicle stands in its lane at a light that isn't green, or close behind others.</summary>
    bool Waits(in MarkedOnPath marked)
    {
        const float along = 0.9f;
        if (marked.Facing < along)
            return false;
        var (front, toEnd) = (marked.Car.Front, roads.Distances.Of(marked.Path)[^1] - marked.Car.Front);
        if (IsQueueOn(marked.Path, front))
            return true;
        foreach (var next in roads.Graph.GetConnectedPaths(marked.Path))
            if (toEnd < Queue && roads.Graph.GetPathData(next).Lane < 0
                && (!TrafficCrossingSystem.LightAllows(roads, next) || IsQueueOn(next, -toEnd)))
                return true;
        foreach (ref readonly var other in on.Marked)
            if (other.Path == marked.Path && other.Car.Progress > marked.Car.Progress && other.Car.Rear < front + QueueOfMarked
                && (other.Marker.Waits || Waits(other)))
                return true;
        return false;
    }

    /// <summary>Returns whether the vehicle is at or on a crossroad, and others cross its way or stand behind the crossroad.</summary>
    bool IsCrossed(in MarkedOnPath marked)
    {
        var isAtCrossroad = roads.Graph.GetPathData(marked.Path).EntersCrossroad;
        if (isAtCrossroad && HasCars(marked.Path))
            return true;
        if (roads.Distances.Of(marked.Path)[^1] - marked.Car.Front < Queue)
            foreach (var next in roads.Graph.GetConnectedPaths(marked.Path))
                if (roads.Graph.GetPathData(next).EntersCrossroad)
                {
                    isAtCrossroad = true;
                    if (HasCars(next) || IsFull(next))
                        return true;
                }
        if (!isAtCrossroad)
            return false;
        var (center, half) = (marked.Marker.Center, marked.Marker.Size / 2);
        foreach (var rows in walkers)
            foreach (var i in rows)
                if (rows.Read<StateComponent>()[i].ActionState == ActionState.CrossingTheRoad
                    && marked.Marker.Transform.ToLocal(rows.Read<LocalTransform>()[i].Position) - center is var way
                    && way.Z > half.Z && way.Z < half.Z + Crosswalk && MathF.Abs(way.X) < half.X + Crosswalk / 2)
                    return true;
        return false;

        bool IsFull(int path)
        {
            foreach (var behind in roads.Graph.GetConnectedPaths(path))
                if (roads.Graph.GetPathData(behind).Place < 0 && on.IsQueueWithin(behind, 0, Queue))
                    return true;
            return false;
        }

        bool HasCars(int path)
        {
            foreach (var meeting in roads.Distances.MeetingsOf(path))
            {
                if (crossings.IsComing(meeting.Path))
                    return true;
                foreach (ref readonly var car in on.On(meeting.Path))
                    if (car.Speed > 0)
                        return true;
            }
            return false;
        }
    }

    /// <summary>Returns whether a car with a driver stands or drives close ahead of this place on the path.</summary>
    bool IsQueueOn(int path, float front)
    {
        foreach (ref readonly var car in on.On(path))
            if (car.Rear > front - 1 && car.Rear < front + Queue && World.IsOn<HasDriverTag>(car.Entity))
                return true;
        return false;
    }
}
