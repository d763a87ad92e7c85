/*
 * Takes parking cars through the steps of ParkingState, from asking for a place until they are
 * back on the road. Each update passes the cars to GoOn, which makes at most one change of state
 * per car, and Change stamps the times on which later steps depend. A car keeps its place from
 * DrivingIn until it has left the way out, but gives up the aisle while it stands. The step from
 * WaitingToLeave to DrivingOut is made by TrafficParkingApproachSystem, which enters the aisle for
 * it. Switching off TrafficParkingComponent ends the process.
 */
using CitySim.Core;
using CitySim.Roads;
using CitySim.Traffic.Avoidance;

namespace CitySim.Traffic.Parking;

/// <summary>Moves parking cars from state to state: assigns the places, lets drivers get out, and lets cars drive on.</summary>
[UpdateIn<TrafficProcessNodeGroup>, After<TrafficFindNextTrafficNodeSystem>]
public sealed class TrafficParkingSystem : GameSystem
{
    /// <summary>Distance in metres from the parking place within which a standing car has arrived.</summary>
    const float Arrived = 0.3f;

    /// <summary>Distance in metres before the turn out of the lane within which a car can no longer drive on instead of parking.</summary>
    const float BeforeTurn = 14;

    /// <summary>Greatest length in metres of a car that may park.</summary>
    internal const float LongestCar = 5.6f;

    Query cars = null!;
    /// <summary>
    /// Roads and config are read anew at the start of each update, and GoOn and DriveOn rely on
    /// that.
    /// </summary>
    RoadMap roads;
    TrafficParkingConfig config = null!;

    protected override void OnCreate()
    {
        Require<RoadMap>();
        Require<Config<TrafficParkingConfig>>();
        cars = Query().All<TrafficTag, TrafficParkingComponent, TrafficPathComponent>();
    }

    /// <summary>Measures anew how long cars have stood, because they don't move while the city is paused.</summary>
    protected override void OnStartRunning()
    {
        // Otherwise the pause would count towards the antistuck limit in GoOn and the waiting
        // times that TrafficParkingApproachSystem measures from MovedAt.
        foreach (var rows in cars)
            foreach (var i in rows)
                rows.Write<TrafficParkingComponent>()[i].MovedAt = Time.Now;
    }

    protected override void OnUpdate()
    {
        roads = World.Single<RoadMap>();
        config = World.Config<TrafficParkingConfig>();
        // Comes before the loop, so that the checks of places and aisles below already see its
        // result.
        roads.Parking.ForgetWhoIsGone(World);
        foreach (var rows in cars)
        {
            var parkings = rows.Write<TrafficParkingComponent>();
            var paths = rows.Write<TrafficPathComponent>();
            var states = rows.Read<TrafficStateComponent>();
            foreach (var i in rows)
                // A car that the player is about to take stays where it is.
                if ((states[i].TrafficIdleState & TrafficIdleState.UserCreated) == 0)
                    GoOn(rows, i, ref parkings[i], ref paths[i]);
        }
    }

    void GoOn(in Rows rows, int row, ref TrafficParkingComponent parking, ref TrafficPathComponent path)
    {
        var car = rows.Entities[row];
        ref readonly var place = ref roads.Graph.Places[parking.Place];
        // The else belongs to the inner if, so only driving cars can count as stuck. Time spent in
        // WaitingToLeave counts too, because the change to DrivingOut leaves MovedAt as it is.
        if (parking.State is ParkingState.DrivingIn or ParkingState.DrivingOut)
            if (rows.Read<SpeedComponent>()[row].Value > 0.3f)
                parking.MovedAt = Time.Now;
            else if (Time.Now - parking.MovedAt > World.Config<TrafficAntistuckConfig>().LongestWait
                && !PoolEntitySystem.IsSeen(rows.Read<LocalTransform>()[row].Position))
                rows.Switch<PooledEventTag>(row, true);
        switch (parking.State)
        {
            // TryToEnterAisle comes last because it may claim the aisle, which must not happen for
            // a car that is too long or a place that is taken. If any condition fails, the next
            // case sends the car on.
            case ParkingState.Asking when rows.Read<BoundsComponent>()[row].Extents.Z * 2 < LongestCar
                && roads.Parking.IsFree(parking.Place)
                && roads.Parking.TryToEnterAisle(parking.Place, car):
                roads.Parking.Take(parking.Place, car);
                Change(ref parking, ParkingState.DrivingIn, 0);
                break;
            case ParkingState.Asking:
                DriveOn(rows, row, ref path);
                break;
            // Gives up a blocked place only while the turn is far enough ahead. If the shared part
            // of the lane ends at 50 m, this works before 36 m; beyond that, the car carries on
            // parking.
            case ParkingState.DrivingIn when roads.Parking.IsBlocked(parking.Place)
                && path.Progress < roads.Distances.LaneUnder(path.CurrentGlobalPathIndex).To - BeforeTurn:
                roads.Parking.LeaveAisle(parking.Place);
                roads.Parking.Free(parking.Place);
                DriveOn(rows, row, ref path);
                break;
            // The last distance is the length of the way in: at 41.8 m of 42 m, 0.2 m are left,
            // which is near enough. The aisle is released here, but the place stays taken.
            case ParkingState.DrivingIn when rows.Read<SpeedComponent>()[row].Value < 0.05f
                && roads.Distances.Of(place.WayIn)[^1] - path.Progress < Arrived:
                roads.Parking.LeaveAisle(parking.Place);
                rows.Switch<HasDriverTag>(row, false);
                Change(ref parking, ParkingState.StoppingEngine, config.StoppingDuration);
                break;
            case ParkingState.StoppingEngine when Time.Now >= parking.Until:
                roads.Parking.Wait(parking.Place);
                if (config.ParkingIdleType == ParkingIdleType.WaitForPedestrian)
                    roads.Parking.LetOut(parking.Place);
                Change(ref parking, ParkingState.Standing, config.DrawStay(World.Random));
                break;
            // The drawn stay matters only for TempIdleAndStart; with other idle types, the car
            // stands until its place is no longer waiting.
            case ParkingState.Standing when !roads.Parking.IsWaiting(parking.Place)
                || config.ParkingIdleType == ParkingIdleType.TempIdleAndStart && Time.Now >= parking.Until:
                roads.Parking.EndWait(parking.Place);
                Change(ref parking, ParkingState.GettingIn, config.GettingInDuration);
                break;
            // Must precede the timed case, since the first match wins: a place that waits again
            // sends the car back to Standing with a new stay.
            case ParkingState.GettingIn when roads.Parking.IsWaiting(parking.Place):
                Change(ref parking, ParkingState.Standing, config.DrawStay(World.Random));
                break;
            case ParkingState.GettingIn when Time.Now >= parking.Until:
                rows.Switch<HasDriverTag>(row, true);
                Change(ref parking, ParkingState.StartingEngine, config.IgnitionDuration);
                break;
            case ParkingState.StartingEngine when Time.Now >= parking.Until:
                // Progress starts at 0, so node 1 is the next one; TrafficParkingApproachSystem
                // also reads the node before it. Only the destination is kept from the old path.
                path = new TrafficPathComponent
                {
                    CurrentGlobalPathIndex = place.WayOut, NextGlobalPathIndex = -1, LocalPathNodeIndex = 1,
                    DestinationWayPoint = path.DestinationWayPoint,
                };
                rows.Switch<TrafficNextTrafficNodeRequestTag>(row, true);
                Change(ref parking, ParkingState.WaitingToLeave, 0);
                break;
            // Being on another path shows that the way out is finished, so aisle and place can be
            // released.
            case ParkingState.DrivingOut when path.CurrentGlobalPathIndex != place.WayOut:
                roads.Parking.LeaveAisle(parking.Place);
                roads.Parking.Free(parking.Place);
                rows.Switch<TrafficParkingComponent>(row, false);
                break;
        }
    }

    /// <summary>Returns the car to its lane, in which the way to the place begins.</summary>
    void DriveOn(in Rows rows, int row, ref TrafficPathComponent path)
    {
        path.CurrentGlobalPathIndex = roads.Graph.GetPathData(path.CurrentGlobalPathIndex).Lane;
        // Needs the lane set above, because the index is looked up there for the unchanged
        // progress.
        path.LocalPathNodeIndex = roads.Distances.NodeAfter(path.CurrentGlobalPathIndex, path.Progress);
        rows.Switch<TrafficNextTrafficNodeRequestTag>(row, true);
        rows.Switch<TrafficParkingComponent>(row, false);
    }

    /// <summary>
    /// Zero seconds are passed for states that end by a condition instead of by time.
    /// </summary>
    static void Change(ref TrafficParkingComponent parking, ParkingState state, float seconds) =>
        (parking.State, parking.Until, parking.MovedAt) = (state, Time.Now + seconds, Time.Now);
}
