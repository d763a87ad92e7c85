using CitySim.Traffic;

namespace CitySim.Transit;

/// Halts buses and trams at their stops, and lets them go on when all are out and in.
[UpdateIn<TrafficSimulationGroup>, After<TrafficApproachSystem>, Before<TrafficWagonSyncSystem>]
public sealed class TrafficPublicIdleSystem : GameSystem
{
    /// Metres from the stop within which it counts as reached, and metres a second at which a vehicle stands.
    const float Reached = 1, Standing = 0.05f;

    Query vehicles = null!;

    protected override void OnCreate()
    {
        Require<Config<TrafficPublicSettingsConfig>>();
        Require(vehicles = Query().All<TrafficPublicIdleComponent, TrafficFixedRouteComponent, TrafficPathComponent, SpeedComponent>());
    }

    protected override void OnUpdate()
    {
        foreach (var rows in vehicles)
        {
            var routes = rows.Read<TrafficFixedRouteComponent>();
            var paths = rows.Read<TrafficPathComponent>();
            var idles = rows.Write<TrafficPublicIdleComponent>();
            var speeds = rows.Write<SpeedComponent>();
            var states = rows.Write<TrafficStateComponent>();
            foreach (var i in rows)
            {
                ref readonly var stop = ref World.Read<Buffer<FixedRouteNodeElement>>(routes[i].RouteEntity)[routes[i].RouteNodeIndex];
                if (idles[i].StationState == StationState.Default)
                    Approach(ref idles[i], ref speeds[i], stop, paths[i].Progress, routes[i].RouteNodeIndex);
                else
                    Serve(rows.Entities[i], ref idles[i], stop);
                if (idles[i].StationState == StationState.Default)
                    states[i].TrafficIdleState &= ~TrafficIdleState.PublicTransportStop;
                else
                    states[i].TrafficIdleState |= TrafficIdleState.PublicTransportStop;
            }
        }
    }

    void Approach(ref TrafficPublicIdleComponent idle, ref SpeedComponent speed, in FixedRouteNodeElement stop, float progress, int node)
    {
        if (node != idle.ServedNode && idle.ServedNode >= 0)
            idle.ServedNode = -1;
        if (!stop.HasStop || node == idle.ServedNode)
            return;
        var distance = stop.StopProgress - progress;
        speed.Arrive(distance, 0, World.Config<TrafficCarSettingsConfig>());
        if (distance > Reached || speed.Value > Standing)
            return;
        idle.ServedNode = node;
        idle.StationState = StationState.IdleAfterStop;
        idle.DeactivateTime = Time.Now + World.Config<TrafficPublicSettingsConfig>().IdleTimeAfterStop;
    }

    void Serve(Entity vehicle, ref TrafficPublicIdleComponent idle, in FixedRouteNodeElement stop)
    {
        if (Time.Now < idle.DeactivateTime)
            return;
        var config = World.Config<TrafficPublicSettingsConfig>();
        if (idle.StationState == StationState.IdleAfterStop)
        {
            idle.StationState = StationState.Proccesing;
            idle.OpenSince = Time.Now;
            idle.DeactivateTime = Time.Now + float.Lerp(config.IdleTime.X, config.IdleTime.Y, World.Random.NextSingle());
            idle.CurrentPedestrianExitCount = Math.Min(World.Random.Next(config.MaxPedestrianExitCount + 1),
                World.Read<CarCapacityComponent>(vehicle).Aboard);
            return;
        }
        if (idle.CurrentPedestrianExitCount == 0 || Time.Now > idle.OpenSince + config.LongestIdleTime)
            idle.StationState = StationState.Default;
    }
}
