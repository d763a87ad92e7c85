using CitySim.Core;
using CitySim.Roads;
using CitySim.Traffic.Parking;

namespace CitySim.Traffic.Areas;

/// <summary>
/// Opens the gate of a traffic area while no car moves in it, closes the way to it while the queue is full, and lets parked cars leave in
/// their order.
/// </summary>
[UpdateIn<TrafficSimulationGroup>, After<TrafficObstacleSystem>, Before<TrafficCrossingSystem>, Before<TrafficParkingApproachSystem>]
public sealed class TrafficAreaSystem : GameSystem
{
    const int Nobody = int.MaxValue;

    Query areas = null!, parking = null!;
    CarsOnPaths on = null!;
    RoadMap roads;

    protected override void OnCreate()
    {
        on = World.System<TrafficObstacleSystem>().Cars;
        Require<RoadMap>();
        Require(areas = Query().All<TrafficAreaComponent>());
        parking = Query().All<TrafficTag, TrafficParkingComponent>();
    }

    protected override void OnUpdate()
    {
        roads = World.Single<RoadMap>();
        foreach (var rows in areas)
        {
            var all = rows.Write<TrafficAreaComponent>();
            foreach (var i in rows)
            {
                ref var area = ref all[i];
                var waiting = CountWaiting(area.Waiting);
                roads.Graph.GetLight(area.Gate).Held = IsGateOpen(ref area, waiting > 0) ? LightState.Green : LightState.Red;
                foreach (var path in area.Entering)
                    roads.Graph.Close(path, waiting >= area.MostInQueue);
            }
        }
    }

    bool IsGateOpen(ref TrafficAreaComponent area, bool isAwaited)
    {
        var isEmpty = !IsSomebodyDriving(area);
        if (!area.HasExitOrder)
            return isEmpty;
        var (next, isLeaving) = FindNext(area);
        // If the gate was open and a car moves inside, that car has come from the queue.
        if (!isEmpty && roads.Graph.GetLight(area.Gate).Held == LightState.Green)
            area.SkippedOrderCount = 0;
        else if (isLeaving && !area.IsSomebodyLeaving && isAwaited)
            area.SkippedOrderCount++;
        area.IsSomebodyLeaving = isLeaving;
        var isTurnOfQueue = isAwaited && area.MaxSkipOrderCount > 0 && area.SkippedOrderCount >= area.MaxSkipOrderCount;
        isEmpty &= !isLeaving;
        Hold(area, isEmpty && !isTurnOfQueue ? next : Nobody);
        return isEmpty && (isTurnOfQueue || next == Nobody);
    }

    int CountWaiting(int[] paths)
    {
        var count = 0;
        foreach (var path in paths)
            count += on.On(path).Length;
        return count;
    }

    /// <summary>Returns whether a car moves in the area. Parked cars and those that have to wait in their place don't count.</summary>
    bool IsSomebodyDriving(in TrafficAreaComponent area)
    {
        foreach (var path in area.Inside)
            foreach (ref readonly var car in on.On(path))
                if (World.IsOn<HasDriverTag>(car.Entity) && !(area.HasExitOrder && World.IsOn<TrafficParkingComponent>(car.Entity)
                    && World.Read<TrafficParkingComponent>(car.Entity).State is ParkingState.StartingEngine or ParkingState.WaitingToLeave))
                    return true;
        return false;
    }

    /// <summary>
    /// Returns the lowest number in the order of departure among the cars that are ready to leave, and whether a car is already leaving.
    /// </summary>
    (int Next, bool IsLeaving) FindNext(in TrafficAreaComponent area)
    {
        var (next, isLeaving) = (Nobody, false);
        foreach (var rows in parking)
            foreach (var i in rows)
                if (rows.Read<TrafficParkingComponent>()[i] is { State: ParkingState.WaitingToLeave or ParkingState.DrivingOut } car
                    && IsIn(area, car.Place))
                    if (car.State == ParkingState.DrivingOut)
                        isLeaving = true;
                    else
                        next = Math.Min(next, roads.Parking.TurnOf(car.Place));
        return (next, isLeaving);
    }

    void Hold(in TrafficAreaComponent area, int allBut)
    {
        foreach (var rows in parking)
        {
            var cars = rows.Write<TrafficParkingComponent>();
            foreach (var i in rows)
                if (cars[i].State == ParkingState.WaitingToLeave && IsIn(area, cars[i].Place))
                    cars[i].WaitsForTurn = roads.Parking.TurnOf(cars[i].Place) != allBut;
        }
    }

    bool IsIn(in TrafficAreaComponent area, int place) =>
        Array.IndexOf(area.Inside, roads.Distances.LaneUnder(roads.Graph.Places[place].WayOut).Lane) >= 0;
}
