using CitySim.Core;
using CitySim.Crowd;
using CitySim.Transit;

namespace CitySim.Traffic.Avoidance;

/// <summary>Resolves deadlocks between cars that block each other: one of them reverses a little and lets the others go first.</summary>
[UpdateIn<TrafficSimulationGroup>, After<TrafficCloseObstacleSystem>, Before<TrafficApproachSystem>]
public sealed class TrafficAvoidanceSystem : GameSystem
{
    /// <summary>Seconds between two searches for deadlocks.</summary>
    const double SearchPause = 0.25;

    /// <summary>Seconds for which all cars of a deadlock must have stood.</summary>
    const double Patience = 1.5;

    /// <summary>Seconds for which the car that made room waits.</summary>
    const double Courtesy = 2;

    /// <summary>Least distance in metres that a single car reverses.</summary>
    const float ShortestWay = 3;

    /// <summary>Greatest distance in metres that a car reverses.</summary>
    const float LongestWay = 7;

    /// <summary>Least distance in metres that each car of a queue reverses.</summary>
    const float WayOfQueue = 6;
    /// <summary>Seconds after which a reversing car stops.</summary>
    const double LongestTime = 8;

    /// <summary>Distance in metres that stays free behind a reversing car.</summary>
    const float LeastRoom = 0.8f;

    /// <summary>Free distance in metres that a car needs to start reversing.</summary>
    const float NeededRoom = 2;

    /// <summary>Most cars in a deadlock or a queue.</summary>
    const int MostCars = 16;

    /// <summary>
    /// Distance in metres between a standing car and an obstacle ahead, below which the obstacle counts as what blocks the car.
    /// </summary>
    const float Near = 4;

    static readonly BoundsComponent somebody = new(default, new Vector3(0.3f, 1, 0.3f));

    readonly List<Entity> ring = [], queue = [];
    Query cars = null!, people = null!;
    double nextSearch;

    protected override void OnCreate()
    {
        Require<RoadMap>();
        Require(cars = Query().All<TrafficTag, TrafficAvoidanceComponent, HasDriverTag>());
        people = Query().All<NpcTypeComponent, LocalTransform>().None<InVehicleTag>();
    }

    protected override void OnUpdate()
    {
        var searches = Time.Now >= nextSearch;
        if (searches)
            nextSearch = Time.Now + SearchPause;
        foreach (var rows in cars)
        {
            var states = rows.Read<TrafficAvoidanceComponent>();
            foreach (var i in rows)
                if (states[i].State != AvoidanceState.Default)
                    GoOn(rows.Entities[i]);
                else if (searches && HasStood(rows.Entities[i]) && FindRing(rows.Entities[i]))
                    GiveWay();
                else if (searches && HasStood(rows.Entities[i]) && IsNoseToNose(rows, i))
                    TryBackUp(rows.Entities[i]);
        }
    }

    /// <summary>Returns whether the car has stood long enough. Vehicles on rails never reverse.</summary>
    bool HasStood(Entity car) => !World.Has<TrainComponent>(car)
        && World.TryRead<TrafficStuckInfoComponent>(car, out var stuck)
        && stuck.StandsSince > 0 && Time.Now - stuck.StandsSince > Patience;

    /// <summary>
    /// Returns whether the car and a marked vehicle have blocked each other's way for a while. A vehicle that was left there is passed
    /// instead.
    /// </summary>
    bool IsNoseToNose(in Rows rows, int row) =>
        rows.Read<TrafficRaycastObstacleComponent>()[row] is { Gap: < Near, Marker: { IsLeft: false } marker }
        && marker.Rest.Seconds > Patience * 2
        && new CarOutline(marker).RoomTo(OutlineOf(rows.Entities[row]), behind: false) < Near;

    /// <summary>Follows the blocking cars from one to the next. Returns true if the chain leads back to the first car.</summary>
    bool FindRing(Entity first)
    {
        ring.Clear();
        for (var car = first; ring.Count < MostCars && HasStood(car); car = BlockerOf(car))
        {
            if (car == first && ring.Count > 0)
                return true;
            if (World.Read<TrafficAvoidanceComponent>(car).State != AvoidanceState.Default)
                return false;
            ring.Add(car);
        }
        return false;
    }

    /// <summary>Returns the car that blocks this one, on its path or on the crossroad ahead.</summary>
    Entity BlockerOf(Entity car)
    {
        var obstacle = World.Read<TrafficObstacleComponent>(car);
        return obstacle.Gap < Near ? obstacle.ObstacleEntity : World.Read<TrafficCrossingComponent>(car).Blocker;
    }

    /// <summary>
    /// Lets one car of the deadlock reverse: of those with room behind them, the one that is farthest from the end of its path. If none has
    /// room, a car reverses together with the queue behind it.
    /// </summary>
    void GiveWay()
    {
        ring.Sort((a, b) => ToEnd(a) != ToEnd(b) ? ToEnd(b).CompareTo(ToEnd(a)) : a.Index.CompareTo(b.Index));
        foreach (var car in ring)
            if (RoomBehind(car, out _) > NeededRoom)
            {
                BackUp(car);
                return;
            }
        foreach (var car in ring)
            if (TryBackUp(car))
                return;
    }

    float ToEnd(Entity car)
    {
        var path = World.Read<TrafficPathComponent>(car);
        return World.Single<RoadMap>().Distances.Of(path.CurrentGlobalPathIndex)[^1] - path.Progress;
    }

    /// <summary>
    /// Lets a car reverse, if necessary together with all cars that stand close behind it. Returns false if the last one has no room or is
    /// a tram.
    /// </summary>
    internal bool TryBackUp(Entity first)
    {
        queue.Clear();
        for (var car = first; queue.Count < MostCars && !car.IsNone && !queue.Contains(car) && World.Has<TrafficAvoidanceComponent>(car)
            && !World.Has<TrainComponent>(car);)
        {
            queue.Add(car);
            if (RoomBehind(car, out var behind) > (queue.Count > 1 ? NeededRoom : LeastRoom * 2))
            {
                foreach (var other in queue)
                    BackUp(other, queue.Count > 1 ? WayOfQueue : ShortestWay);
                return true;
            }
            car = behind;
        }
        return false;
    }

    void BackUp(Entity car, float way = ShortestWay) => World.Write<TrafficAvoidanceComponent>(car) = new TrafficAvoidanceComponent
    {
        State = AvoidanceState.WaitingForBackwardDestination, Until = Time.Now + LongestTime, Way = way,
        From = World.Read<LocalTransform>(car).Position, Room = World.Read<TrafficAvoidanceComponent>(car).Room,
    };

    void GoOn(Entity car)
    {
        ref var own = ref World.Write<TrafficAvoidanceComponent>(car);
        var way = Vector3.Distance(own.From, World.Read<LocalTransform>(car).Position);
        if (own.State == AvoidanceState.WaitingForBackwardDestination && (Time.Now > own.Until || way > LongestWay
            || way > own.Way && !IsInWay(car) || RoomBehind(car, out var behind) < LeastRoom && !IsBackingUp(behind)))
            (own.State, own.Until) = (AvoidanceState.Yielding, Time.Now + Courtesy);
        else if (own.State == AvoidanceState.Yielding && Time.Now > own.Until && !IsBehindOneWhoYields(car))
            own.State = AvoidanceState.Default;
    }

    bool IsBackingUp(Entity car) =>
        World.TryRead<TrafficAvoidanceComponent>(car, out var other) && other.State == AvoidanceState.WaitingForBackwardDestination;

    /// <summary>Returns whether the car in front is reversing. This car must not close the gap then.</summary>
    bool IsBehindOneWhoYields(Entity car) =>
        World.Read<TrafficObstacleComponent>(car) is { Gap: < WayOfQueue * 2, ObstacleEntity: var ahead } && IsBackingUp(ahead);

    bool IsInWay(Entity car)
    {
        foreach (var rows in cars)
        {
            var obstacles = rows.Read<TrafficObstacleComponent>();
            foreach (var i in rows)
                if (obstacles[i].ObstacleEntity == car && rows.Read<TrafficPathComponent>()[i].CurrentGlobalPathIndex
                    != World.Read<TrafficPathComponent>(car).CurrentGlobalPathIndex)
                    return true;
        }
        return false;
    }

    float RoomBehind(Entity car, out Entity nearest)
    {
        var outline = OutlineOf(car);
        var room = 20f;
        nearest = Entity.None;
        foreach (var rows in cars)
        {
            var transforms = rows.Read<LocalTransform>();
            foreach (var i in rows)
                if (rows.Entities[i] != car && Vector3.DistanceSquared(transforms[i].Position, outline.Position) < 900
                    && outline.RoomTo(OutlineOf(rows.Entities[i]), behind: true) is var free && free < room)
                    (room, nearest) = (free, rows.Entities[i]);
        }
        foreach (var rows in people)
        {
            var transforms = rows.Read<LocalTransform>();
            foreach (var i in rows)
                if (Vector3.DistanceSquared(transforms[i].Position, outline.Position) < 900)
                    room = MathF.Min(room, outline.RoomTo(new CarOutline(transforms[i], somebody), behind: true));
        }
        foreach (var marker in CarMarker.Running)
            if (Vector3.DistanceSquared(marker.Transform.Position, outline.Position) < 900 && marker.HasSize()
                && outline.RoomTo(new CarOutline(marker), behind: true) is var left && left < room)
                (room, nearest) = (left, Entity.None);
        return room;
    }

    CarOutline OutlineOf(Entity car) => new(World.Read<LocalTransform>(car), World.Read<BoundsComponent>(car));
}
