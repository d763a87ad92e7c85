using CitySim.Core;
using CitySim.Crowd;
using CitySim.Roads;

namespace CitySim.Traffic.Parking;

/// <summary>
/// Sets the speed limit of cars on their way into and out of parking places: they drive slowly in bends, stop before they reverse, and
/// enter a lane only if nobody there has to brake hard.
/// </summary>
[UpdateIn<TrafficSimulationGroup>, After<TrafficApproachSystem>]
public sealed class TrafficParkingApproachSystem : GameSystem
{
    /// <summary>Distance in metres ahead within which speed limits matter, and within which a car indicates a turn.</summary>
    const float Foresight = 35;

    /// <summary>Speed in metres per second at which a car reaches the point where it changes between forward and reverse.</summary>
    const float Turning = 0.4f;

    /// <summary>A driver enters a lane only if all cars in it need at least this many seconds to get there.</summary>
    const float Gap = 6;

    /// <summary>After a long wait, a driver enters a lane if all cars in it need at least this many seconds to get there.</summary>
    const float LeastGap = 3.5f;

    /// <summary>Seconds of waiting after which the smaller gap is enough.</summary>
    const float Patience = 15;

    /// <summary>Seconds of waiting after which drivers in the lane stop for the car.</summary>
    const float Mercy = 30;

    /// <summary>
    /// Least time in seconds until a car that can't stop in the lane gets there, when drivers in the lane stop for the waiting car.
    /// </summary>
    const float ShortestGap = 2;

    /// <summary>Least distance in metres between bumpers.</summary>
    const float Room = 2;

    /// <summary>Speed in metres per second that is assumed for standing cars, which may move off at any moment.</summary>
    const float SettingOut = 2.5f;

    /// <summary>Distance in metres beside the path within which a driver waits for people on the pavement.</summary>
    const float Aside = 1.5f;

    /// <summary>Distance in metres that the car keeps from people on the pavement.</summary>
    const float BeforePeople = 1.2f;

    Query cars = null!, walkers = null!;
    CarsOnPaths on = null!;
    RoadMap roads;
    TrafficCarSettingsConfig config = null!;

    protected override void OnCreate()
    {
        on = World.System<TrafficObstacleSystem>().Cars;
        Require<RoadMap>();
        Require<Config<TrafficCarSettingsConfig>>();
        walkers = Query().All<NpcTypeComponent, OnPavementTag, LocalTransform>();
        Require(cars = Query().All<TrafficTag, TrafficParkingComponent, TrafficPathComponent>());
    }

    protected override void OnUpdate()
    {
        roads = World.Single<RoadMap>();
        config = World.Config<TrafficCarSettingsConfig>();
        foreach (var rows in cars)
        {
            var paths = rows.Read<TrafficPathComponent>();
            var bounds = rows.Read<BoundsComponent>();
            var parkings = rows.Write<TrafficParkingComponent>();
            var lights = rows.Write<VehicleLightComponent>();
            var speeds = rows.Write<SpeedComponent>();
            foreach (var i in rows)
            {
                if (parkings[i].State is ParkingState.WaitingToLeave)
                    TryToLeave(ref parkings[i], rows.Entities[i], bounds[i].Extents.Z);
                if (parkings[i] is { IsLetIn: true, WaitsForTurn: false })
                    StopOthers(paths[i], bounds[i].Extents.Z);
                lights[i].BlinkerState = SideOf(parkings[i], paths[i]);
                if (parkings[i].State == ParkingState.WaitingToLeave)
                    speeds[i].CurrentLimit = 0;
                else if (parkings[i].State is ParkingState.Asking or ParkingState.DrivingIn or ParkingState.DrivingOut)
                    FollowWay(ref speeds[i], ref parkings[i], paths[i], rows.Entities[i], bounds[i].Extents.Z);
            }
        }
    }

    /// <summary>Returns the indicator side: left to enter a lane from the kerb, otherwise right.</summary>
    BlinkerState SideOf(in TrafficParkingComponent parking, in TrafficPathComponent path) => parking.State switch
    {
        ParkingState.DrivingIn when roads.Distances.LaneUnder(path.CurrentGlobalPathIndex).To - path.Progress < Foresight =>
            BlinkerState.Right,
        ParkingState.WaitingToLeave or ParkingState.DrivingOut =>
            roads.Graph.Places[parking.Place].Area < 0 ? BlinkerState.Left : BlinkerState.Right,
        _ => BlinkerState.None,
    };

    void TryToLeave(ref TrafficParkingComponent parking, Entity car, float halfLength)
    {
        if (parking.WaitsForTurn)
            return;
        var way = roads.Graph.Places[parking.Place].WayOut;
        if ((HoldAt(way, halfLength) > 0 || IsLaneFree(way, car, halfLength, ref parking))
            && roads.Parking.TryToEnterAisle(parking.Place, car))
            (parking.State, parking.IsLetIn) = (ParkingState.DrivingOut, Time.Now - parking.MovedAt > Mercy);
    }

    void FollowWay(ref SpeedComponent speed, ref TrafficParkingComponent parking, in TrafficPathComponent path, Entity car,
        float halfLength)
    {
        var nodes = roads.Graph.GetRouteNodes(path.CurrentGlobalPathIndex);
        var distances = roads.Distances.Of(path.CurrentGlobalPathIndex);
        for (var next = path.LocalPathNodeIndex; next < nodes.Length - 1 && distances[next] - path.Progress < Foresight; next++)
            speed.Arrive(distances[next] - path.Progress,
                nodes[next].IsBackwards == nodes[next - 1].IsBackwards ? nodes[next].SpeedLimit : Turning, config);
        // On the way to a place behind a gate, the car crosses the pavement and has to wait for people there.
        if (roads.Graph.Places[parking.Place].Area >= 0)
            speed.Arrive(FindOnPavement(path, halfLength, config.StoppingDistance(speed.Value)) - halfLength - BeforePeople, 0, config);
        if (parking.State != ParkingState.DrivingOut)
            return;
        var hold = HoldAt(path.CurrentGlobalPathIndex, halfLength) - path.Progress;
        // A car that has rolled a little too far still waits.
        if (hold > -Room / 2 && !IsLaneFree(path.CurrentGlobalPathIndex, car, halfLength, ref parking))
            speed.Arrive(hold, 0, config);
    }

    /// <summary>Returns the distance in metres to the next person on the path; infinite if there is none.</summary>
    float FindOnPavement(in TrafficPathComponent path, float halfLength, float stopping)
    {
        const float step = 0.7f, foresight = 3;
        var found = float.PositiveInfinity;
        var reach = halfLength + stopping + foresight;
        var here = roads.PlaceAt(path.CurrentGlobalPathIndex, path.Progress).Position;
        foreach (var rows in walkers)
        {
            var transforms = rows.Read<LocalTransform>();
            foreach (var i in rows)
                if (Vector3.DistanceSquared(transforms[i].Position, here) < reach * reach)
                    for (var ahead = halfLength; ahead < MathF.Min(reach, found); ahead += step)
                    {
                        var place = roads.PlaceAt(path.CurrentGlobalPathIndex, path.Progress + ahead).Position;
                        if (Vector3.DistanceSquared(place, transforms[i].Position) < Aside * Aside)
                            found = ahead;
                    }
        }
        return found;
    }

    /// <summary>Returns the distance along the way out at which the car waits for a gap; 0 if it waits in its place.</summary>
    float HoldAt(int way, float halfLength) =>
        roads.Distances.LaneUnder(way).From - halfLength - Room / 2 is var hold && hold > halfLength ? hold : 0;

    bool IsLaneFree(int way, Entity car, float halfLength, ref TrafficParkingComponent parking)
    {
        var waited = Time.Now - parking.MovedAt;
        // In a car park, a car needs the aisle first, which one in the lane may be about to use.
        parking.IsLetIn |= waited > Mercy && (parking.State == ParkingState.DrivingOut || roads.Graph.Places[parking.Place].Area < 0);
        var share = roads.Distances.LaneUnder(way);
        var (from, to) = (share.From + share.Shift, share.To + share.Shift + halfLength);
        var gap = parking.IsLetIn ? ShortestGap : waited > Patience ? LeastGap : Gap;
        var ahead = parking.IsLetIn ? Room / 2 : Room;
        foreach (ref readonly var other in on.EverybodyOn(share.Lane))
        {
            // Players needn't stop for the car, but neither does it wait for them if they stand.
            var needed = !parking.IsLetIn ? MathF.Max(other.Speed, SettingOut) * gap
                : other.Entity.IsNone ? other.Speed * LeastGap : config.StoppingDistance(other.Speed);
            if (other.Entity != car && other.Rear < to + (other.Speed < 2 ? ahead : 0) && from - other.Front < Room + needed)
                return false;
        }
        return IsFreeBefore(share.Lane, from, gap);
    }

    /// <summary>
    /// Lets all cars in the lane that can do so stop for another one that is about to enter it. In a car park, that one first has to get
    /// to the lane.
    /// </summary>
    void StopOthers(in TrafficPathComponent path, float halfLength)
    {
        const float rolled = 0.5f, near = 3;
        ref readonly var share = ref roads.Distances.LaneUnder(path.CurrentGlobalPathIndex);
        if (path.Progress + halfLength > share.From || path.Progress < HoldAt(path.CurrentGlobalPathIndex, halfLength) - near)
            return;
        foreach (ref readonly var other in on.On(share.Lane))
            if (share.From + share.Shift - Room - rolled - other.Front is var left && left > config.ShortestStop(other.Speed) - rolled)
                World.Write<SpeedComponent>(other.Entity).Arrive(left, 0, config);
    }

    /// <summary>
    /// Returns whether the cars that are about to enter the path are far enough from a point on it. <paramref name="distance"/> is that of
    /// the point from the start of the path in metres, <paramref name="gap"/> the least time in seconds until a car gets there.
    /// </summary>
    bool IsFreeBefore(int path, float distance, float gap)
    {
        if (distance > config.MaxSpeed * gap)
            return true;
        foreach (var way in roads.Distances.WaysInto(path))
        {
            var longer = distance + roads.Distances.Of(way)[^1];
            foreach (ref readonly var other in on.EverybodyOn(way))
                if (longer - other.Front < Room + other.Speed * gap && (other.Entity.IsNone
                    || World.Read<TrafficPathComponent>(other.Entity).NextGlobalPathIndex == path))
                    return false;
            if (!IsFreeBefore(way, longer, gap))
                return false;
        }
        return true;
    }
}
