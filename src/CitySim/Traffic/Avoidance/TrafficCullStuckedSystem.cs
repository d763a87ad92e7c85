using CitySim.Roads;
using CitySim.Traffic.Parking;
using CitySim.Transit;

namespace CitySim.Traffic.Avoidance;

/// <summary>Measures how long cars have stood, and removes those that are stuck as soon as nobody sees them.</summary>
[UpdateIn<TrafficSimulationGroup>(Place.Last)]
public sealed class TrafficCullStuckedSystem : GameSystem
{
    /// <summary>Distance in metres to an obstacle within which it blocks the car.</summary>
    const float Close = 6;

    /// <summary>Speed in metres per second from which a vehicle ahead counts as driving on.</summary>
    const float Moving = 0.5f;

    /// <summary>Distance in metres after which the car is no longer stuck.</summary>
    const float Away = 10;

    /// <summary>Distance in metres to a light within which drivers accept that vehicles before them wait for it, too.</summary>
    const float NearLight = 30;

    /// <summary>Seconds between two searches for stuck cars.</summary>
    const double Pause = 0.1;

    Query cars = null!;
    double last;

    protected override void OnCreate()
    {
        Require<RoadMap>();
        Require<Config<TrafficAntistuckConfig>>();
        Require(cars = Query()
            .All<TrafficTag, TrafficStuckInfoComponent, HasDriverTag>()
            .None<PooledEventTag, TrafficParkingComponent, TrafficWagonComponent>());
    }

    /// <summary>Measures anew, because cars don't move while the city is paused.</summary>
    protected override void OnStartRunning()
    {
        last = Time.Now;
        foreach (var rows in cars)
            rows.Write<TrafficStuckInfoComponent>().Clear();
    }

    protected override void OnUpdate()
    {
        var passed = Time.Now - last;
        if (passed < Pause)
            return;
        last = Time.Now;
        var config = World.Config<TrafficAntistuckConfig>();
        var roads = World.Single<RoadMap>();
        foreach (var rows in cars)
        {
            var speeds = rows.Read<SpeedComponent>();
            var states = rows.Read<TrafficStateComponent>();
            var paths = rows.Read<TrafficPathComponent>();
            var places = rows.Read<LocalTransform>();
            var infos = rows.Write<TrafficStuckInfoComponent>();
            foreach (var i in rows)
            {
                ref var info = ref infos[i];
                var place = places[i].Position;
                if (states[i].IsIdle || Vector3.DistanceSquared(info.HeldAt, place) > Away * Away)
                    (info.HeldSince, info.AnnoyedSince) = (0, 0);
                if (rows.Read<TrafficRaycastObstacleComponent>()[i].Speed > Moving)
                    info.AnnoyedSince = 0;
                if (speeds[i].Value > 0.3f || states[i].IsIdle)
                {
                    (info.StandsSince, info.PushesSince, info.BeforeLight) = (0, 0, 0);
                    continue;
                }
                if (info.StandsSince == 0)
                    info.StandsSince = Time.Now;
                var isHeld = IsHeld(rows, i);
                if (!isHeld)
                    info.HeldSince = rows.Read<TrafficAvoidanceComponent>()[i].State == AvoidanceState.Default ? 0 : info.HeldSince;
                else if (info.HeldSince == 0)
                    (info.HeldSince, info.HeldAt) = (Time.Now, place);
                var waitsForLight = paths[i].NextGlobalPathIndex is var next and >= 0
                    && roads.Graph.LightOf(next) is LightState.Red or LightState.RedYellow or LightState.Yellow;
                if (info.HeldSince == 0 && waitsForLight)
                    info.BeforeLight += passed;
                if (info.HeldSince == 0 || waitsForLight && IsAtLine(rows, i, roads) || isHeld && !IsAnnoying(rows, i))
                    info.AnnoyedSince = 0;
                else if (info.AnnoyedSince == 0)
                    info.AnnoyedSince = Time.Now;
                // In view of the player, a blocked queue stays: it must still be there when the player turns round.
                if ((info.HeldSince > 0 && Time.Now - info.HeldSince > config.ObstacleStuckTime && !rows.IsOn<InViewOfCameraTag>(i)
                    || Time.Now - info.StandsSince - info.BeforeLight > config.LongestWait)
                    && !IsSeen(rows, i))
                    rows.Switch<PooledEventTag>(i, true);
            }
        }
    }

    /// <summary>
    /// Returns whether the car is near the line before a crossroad and nobody on foot stands between them. People beyond the line cross the
    /// street.
    /// </summary>
    static bool IsAtLine(in Rows rows, int row, in RoadMap roads)
    {
        ref readonly var path = ref rows.Read<TrafficPathComponent>()[row];
        var toLine = roads.Distances.Of(path.CurrentGlobalPathIndex)[^1] - path.Progress - rows.Read<BoundsComponent>()[row].Extents.Z;
        return toLine < MathF.Min(rows.Read<TrafficNpcObstacleComponent>()[row].Gap, NearLight);
    }

    /// <summary>
    /// Returns whether what holds the car has no reason to be there, unlike pedestrians on a crosswalk and vehicles that wait themselves.
    /// </summary>
    bool IsAnnoying(in Rows rows, int row) =>
        rows.Read<TrafficNpcObstacleComponent>()[row] is { Gap: < Close, UsesCrosswalk: false }
        || rows.Read<TrafficRaycastObstacleComponent>()[row] is { Gap: < Close, Speed: < Moving, Marker: not { Waits: true } }
        || rows.Read<TrafficObstacleComponent>()[row] is { Gap: < Close, ObstacleEntity: var ahead }
            && World.TryRead<TrafficStuckInfoComponent>(ahead, out var other) && other.AnnoyedSince > 0;

    bool IsSeen(in Rows rows, int row)
    {
        if (rows.Has<Buffer<TrafficWagonElement>>())
            foreach (var wagon in rows.Read<Buffer<TrafficWagonElement>>()[row].Span)
                if (PoolEntitySystem.IsSeen(World.Read<LocalTransform>(wagon.Entity).Position))
                    return true;
        return PoolEntitySystem.IsSeen(rows.Read<LocalTransform>()[row].Position);
    }

    /// <summary>
    /// Returns whether the car is blocked by a person, by a vehicle outside the traffic, or by a car that is blocked itself.
    /// </summary>
    bool IsHeld(in Rows rows, int row)
    {
        if (rows.Read<TrafficNpcObstacleComponent>()[row].Gap < Close || rows.Read<TrafficRaycastObstacleComponent>()[row].Gap < Close)
            return true;
        var obstacle = rows.Read<TrafficObstacleComponent>()[row];
        return obstacle.Gap < Close && World.TryRead<TrafficStuckInfoComponent>(obstacle.ObstacleEntity, out var other)
            && other.HeldSince > 0;
    }
}
