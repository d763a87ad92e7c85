using CitySim.Crowd;
using CitySim.Crowd.Stops;
using CitySim.Damage;
using CitySim.Traffic;
using CitySim.Transit.Trains;

namespace CitySim.Transit;

/// <summary>
/// Handles buses and trams at stops. Passengers get out first, then those who wait get in. People who are too slow stay behind.
/// </summary>
[UpdateIn<TrafficSimulationGroup>, After<TrafficApproachSystem>, Before<TrafficWagonSyncSystem>]
public sealed class TrafficPublicIdleSystem : GameSystem
{
    /// <summary>Distance in metres from a stop within which a vehicle has reached it.</summary>
    const float Reached = 1;

    /// <summary>Speed in metres per second below which a vehicle counts as standing.</summary>
    const float Standing = 0.05f;

    Query vehicles = null!, guests = null!;
    QueueWaitSystem queues = null!;
    TrafficPublicSettingsConfig config = null!;

    protected override void OnCreate()
    {
        queues = World.System<QueueWaitSystem>();
        Require<Config<TrafficPublicSettingsConfig>>();
        vehicles = Query().All<TrafficPublicIdleComponent, TrafficFixedRouteComponent, TrafficPathComponent, SpeedComponent>();
        guests = Query().All<TrafficPublicIdleComponent, CustomStopComponent>();
        Require(Query().All<TrafficPublicIdleComponent>());
    }

    /// <summary>Starts a stop for a vehicle that the game moves itself. The stop is over when its state is <c>Default</c> again.</summary>
    internal void Halt(Entity vehicle)
    {
        ref var idle = ref World.Write<TrafficPublicIdleComponent>(vehicle);
        idle.StationState = StationState.IdleAfterStop;
        idle.DeactivateTime = Time.Now;
    }

    /// <summary>
    /// Lets up to <paramref name="most"/> passengers jump out wherever the vehicle stands. With a health of 0, they fall dead.
    /// </summary>
    internal void LetFlee(Entity vehicle, int most = 4, HealthComponent? health = null)
    {
        if (World.CountOf<PavementsReference>() == 0)
            return;
        for (var i = 0; i < most && World.Read<CarCapacityComponent>(vehicle).Aboard > 0; i++)
        {
            World.Write<CarCapacityComponent>(vehicle).AvailableCapacity++;
            var door = ChooseDoor(vehicle);
            var node = World.Single<PavementsReference>().Value.Graph.Nearest(door);
            World.System<PedestrianSpawnerSystem>().LetOut(node, door, health: health);
        }
    }

    protected override void OnUpdate()
    {
        config = World.Config<TrafficPublicSettingsConfig>();
        while (queues.GotIn.TryDequeue(out var vehicle))
            if (World.Exists(vehicle))
                World.Write<CarCapacityComponent>(vehicle).AvailableCapacity--;
        foreach (var rows in vehicles)
        {
            var routes = rows.Read<TrafficFixedRouteComponent>();
            var paths = rows.Read<TrafficPathComponent>();
            var idles = rows.Write<TrafficPublicIdleComponent>();
            var speeds = rows.Write<SpeedComponent>();
            var states = rows.Write<TrafficStateComponent>();
            foreach (var i in rows)
            {
                var stops = World.Read<Buffer<FixedRouteNodeElement>>(routes[i].RouteEntity);
                if (idles[i].StationState == StationState.Default)
                    Approach(ref idles[i], ref speeds[i], stops[routes[i].RouteNodeIndex], paths[i].Progress, routes[i].RouteNodeIndex);
                else
                    // The vehicle may have been pushed on since it stopped, so its stored stop counts.
                    Serve(rows.Entities[i], ref idles[i], stops[idles[i].ServedNode].StopNode);
                if (idles[i].StationState == StationState.Default)
                    states[i].TrafficIdleState &= ~TrafficIdleState.PublicTransportStop;
                else
                    states[i].TrafficIdleState |= TrafficIdleState.PublicTransportStop;
            }
        }
        ServeGuests();
    }

    void ServeGuests()
    {
        foreach (var rows in guests)
            foreach (var i in rows)
                if (rows.Read<TrafficPublicIdleComponent>()[i].StationState != StationState.Default)
                    Serve(rows.Entities[i], ref rows.Write<TrafficPublicIdleComponent>()[i], rows.Read<CustomStopComponent>()[i].StopNode);
    }

    void Approach(ref TrafficPublicIdleComponent idle, ref SpeedComponent speed, in FixedRouteNodeElement stop, float progress, int node)
    {
        if (node != idle.ServedNode)
            idle.ServedNode = -1;
        if (!stop.HasStop || node == idle.ServedNode)
            return;
        var distance = stop.StopProgress - progress;
        speed.Arrive(distance, 0, World.Config<TrafficCarSettingsConfig>());
        if (distance > Reached || speed.Value > Standing)
            return;
        idle.ServedNode = node;
        idle.StationState = StationState.IdleAfterStop;
        idle.DeactivateTime = Time.Now + config.IdleTimeAfterStop;
    }

    void Serve(Entity vehicle, ref TrafficPublicIdleComponent idle, int stop)
    {
        if (idle.StationState == StationState.IdleAfterStop)
        {
            if (Time.Now >= idle.DeactivateTime)
                OpenDoors(vehicle, ref idle);
            return;
        }
        ref var seats = ref World.Write<CarCapacityComponent>(vehicle);
        var called = queues.CountCalledBy(vehicle);
        // Nobody gets into a vehicle without a driver.
        var isFull = seats.AvailableCapacity <= called || World.Has<HasDriverTag>(vehicle) && !World.IsOn<HasDriverTag>(vehicle);
        if (Time.Now >= idle.NextTime && (idle.CurrentPedestrianExitCount > 0 || !isFull))
        {
            idle.NextTime = Time.Now + Draw(config.EnterExitDelay);
            if (idle.CurrentPedestrianExitCount > 0)
            {
                queues.LetOut(stop, ChooseDoor(vehicle));
                idle.CurrentPedestrianExitCount--;
                seats.AvailableCapacity++;
            }
            else if (!queues.Call(stop, vehicle, ChooseDoor(vehicle)).IsNone)
                called++;
        }
        if (Time.Now >= idle.OpenSince + config.LongestIdleTime
            || Time.Now >= idle.DeactivateTime && idle.CurrentPedestrianExitCount == 0 && called == 0
                && (isFull || queues.CountAt(stop) == 0))
            idle.StationState = StationState.Default;
    }

    void OpenDoors(Entity vehicle, ref TrafficPublicIdleComponent idle)
    {
        idle.StationState = StationState.Proccesing;
        idle.OpenSince = Time.Now;
        idle.DeactivateTime = Time.Now + Draw(config.IdleTime);
        // In a world without people, nobody gets out.
        idle.CurrentPedestrianExitCount = World.CountOf<PavementsReference>() == 0 ? 0
            : Math.Min(World.Random.Next(config.MaxPedestrianExitCount + 1), World.Read<CarCapacityComponent>(vehicle).Aboard);
    }

    Vector3 ChooseDoor(Entity vehicle)
    {
        var doors = World.Read<TrafficTemplate>(vehicle).Kind.Doors;
        var place = World.Read<LocalTransform>(vehicle);
        return place.Position + Vector3.Transform(doors[World.Random.Next(doors.Length)], place.Rotation);
    }

    float Draw(Vector2 range) => float.Lerp(range.X, range.Y, World.Random.NextSingle());
}
