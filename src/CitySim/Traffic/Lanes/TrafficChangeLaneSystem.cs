using CitySim.Roads;
using CitySim.Traffic.Avoidance;
using CitySim.Traffic.Parking;
using CitySim.Transit;

namespace CitySim.Traffic.Lanes;

/// <summary>
/// Lets cars change lanes if the other one is faster or their route needs it. They indicate, wait for a gap and move over. During the
/// change, they count as being in both lanes.
/// </summary>
[UpdateIn<TrafficSimulationGroup>, After<TrafficObstacleSystem>, Before<TrafficCrossingSystem>]
public sealed class TrafficChangeLaneSystem : GameSystem
{
    /// <summary>Speed in metres per second below which a car can't change lanes.</summary>
    const float LeastSpeed = 2;

    /// <summary>Least distance in metres between the bumpers.</summary>
    const float Room = 3;

    /// <summary>Least time in seconds to the car ahead.</summary>
    const float Headway = 0.7f;

    /// <summary>Share of the length of a lane change after which the car is past the one ahead in the old lane.</summary>
    const float PastLeader = 0.6f;

    /// <summary>Seconds after which a driver who is blocked halfway between two lanes gives up the lane change.</summary>
    const double Patience = 4;

    readonly HashSet<int> entered = [];
    Query cars = null!;
    CarsOnPaths on = null!;
    RoadMap roads;
    TrafficChangeLaneConfig config = null!;
    TrafficCarSettingsConfig driving = null!;

    /// <summary>Returns whether a car has just moved over to this lane. It isn't listed there yet.</summary>
    internal bool WasEntered(int lane) => entered.Contains(lane);

    protected override void OnCreate()
    {
        on = World.System<TrafficObstacleSystem>().Cars;
        Require<RoadMap>();
        Require<Config<TrafficChangeLaneConfig>>();
        Require(cars = Query().All<TrafficTag, TrafficChangeLaneComponent, HasDriverTag>()
            .None<TrafficParkingComponent, TrafficOutOfPathTag>().None<TrainComponent, TrafficWagonComponent>());
    }

    protected override void OnUpdate()
    {
        roads = World.Single<RoadMap>();
        config = World.Config<TrafficChangeLaneConfig>();
        driving = World.Config<TrafficCarSettingsConfig>();
        entered.Clear();
        foreach (var rows in cars)
        {
            var changes = rows.Write<TrafficChangeLaneComponent>();
            foreach (var i in rows)
                if (!rows.IsOn<TrafficChangingLaneEventTag>(i))
                {
                    if (!rows.Has<TrafficFixedRouteComponent>())
                        Think(rows, i, ref changes[i]);
                    else if (LaneOnRoute(rows, i) is var lane and >= 0)
                        Begin(rows, i, ref changes[i], lane,
                            LastPlace(rows.Read<TrafficPathComponent>()[i].CurrentGlobalPathIndex) - config.Length.X);
                }
                else if (changes[i].SourcePath < 0)
                    TryToEnter(rows, i, ref changes[i]);
                else if (rows.Read<TrafficPathComponent>()[i] is var path
                    && (changes[i].IsOver(path.Progress, rows.Read<BoundsComponent>()[i].Extents.Z)
                    || !roads.Graph.GetParallelPaths(changes[i].SourcePath).Contains(path.CurrentGlobalPathIndex)))
                    End(rows, i, ref changes[i], config.BlockDurationAfterChangeLane);
                else if (IsBlocked(rows, i))
                    GiveUp(rows, i, ref changes[i]);
        }
    }

    /// <summary>Returns whether a person or something that isn't part of the traffic has kept the car from moving over.</summary>
    static bool IsBlocked(in Rows rows, int row) =>
        rows.Read<TrafficStuckInfoComponent>()[row] is { HeldSince: > 0, StandsSince: > 0 and var since } && Time.Now - since > Patience
        && (float.IsFinite(rows.Read<TrafficRaycastObstacleComponent>()[row].Gap)
            || float.IsFinite(rows.Read<TrafficNpcObstacleComponent>()[row].Gap));

    /// <summary>
    /// Ends a lane change halfway, in the nearer lane, and lets the car reverse so that it can turn out. <see cref="TrafficDetourSystem"/>
    /// then leads it round the obstacle.
    /// </summary>
    void GiveUp(in Rows rows, int row, ref TrafficChangeLaneComponent change)
    {
        var place = rows.Read<LocalTransform>()[row].Position;
        var aside = SideOf(rows.Read<TrafficPathComponent>()[row].CurrentGlobalPathIndex, place, out _);
        if (MathF.Abs(SideOf(change.SourcePath, place, out var progress)) < MathF.Abs(aside))
            SwitchTo(rows, row, change.SourcePath, progress);
        End(rows, row, ref change, config.BlockDurationAfterChangeLane);
        World.System<TrafficAvoidanceSystem>().TryBackUp(rows.Entities[row]);
    }

    void Think(in Rows rows, int row, ref TrafficChangeLaneComponent change)
    {
        if (OpenLaneBeside(rows, row) is var open and >= 0 && double.IsFinite(change.CheckTimeStamp))
        {
            Begin(rows, row, ref change, open, LastPlace(rows.Read<TrafficPathComponent>()[row].CurrentGlobalPathIndex) - config.Length.X);
            return;
        }
        // A detour round an obstacle comes before a lane change.
        if (Time.Now < change.CheckTimeStamp || rows.Read<TrafficPathComponent>()[row].Detour.IsOn)
            return;
        // The first decision is only scheduled, so that not all cars decide at the same time.
        var isFirst = change.CheckTimeStamp == 0;
        change.CheckTimeStamp = Time.Now + float.Lerp(config.CheckFrequency.X, config.CheckFrequency.Y, World.Random.NextSingle());
        ref readonly var path = ref rows.Read<TrafficPathComponent>()[row];
        var speed = rows.Read<SpeedComponent>()[row];
        var lanes = roads.Graph.GetParallelPaths(path.CurrentGlobalPathIndex);
        if (isFirst || lanes.IsEmpty || speed.Value < LeastSpeed
            || path.Progress + speed.Value * config.SignalDuration + LengthAt(speed.Value) > LastPlace(path.CurrentGlobalPathIndex))
            return;
        var own = CountAhead(path.CurrentGlobalPathIndex, path.Progress, out var next);
        var gap = next.Rear - path.Progress - rows.Read<BoundsComponent>()[row].Extents.Z;
        var isBlocked = rows.Read<TrafficRaycastObstacleComponent>()[row] is { Speed: < LeastSpeed } marked && float.IsFinite(marked.Gap);
        var isWhim = config.RandomChangeLaneChance > 0 && World.Random.NextSingle() < config.RandomChangeLaneChance;
        if (!isBlocked && !isWhim && (own == 0 || gap > config.MinDistanceToLastCarInLane))
            return;
        var isSlow = speed.LaneLimit - next.Speed > config.MaxSpeedDiff;
        var (best, least) = (-1, int.MaxValue);
        foreach (var lane in lanes)
            if (roads.Distances.IsOpenAhead(lane, path.Progress, rows.Read<TrafficTypeComponent>()[row].TrafficGroup)
                && CountAhead(lane, path.Progress, out var other) is var count && count < least
                && (isBlocked || isWhim || own - count >= config.MinCarDiffToChangeLane
                    || isSlow && other.Speed - next.Speed > config.MaxSpeedDiff))
                (best, least) = (lane, count);
        if (best < 0)
            return;
        Begin(rows, row, ref change, best);
    }

    /// <summary>Returns an open lane beside the car if its own is closed to it, now or soon; otherwise -1.</summary>
    int OpenLaneBeside(in Rows rows, int row)
    {
        ref readonly var path = ref rows.Read<TrafficPathComponent>()[row];
        var group = rows.Read<TrafficTypeComponent>()[row].TrafficGroup;
        if (!roads.Distances.IsOpenAhead(path.CurrentGlobalPathIndex, path.Progress, group))
            foreach (var beside in roads.Graph.GetParallelPaths(path.CurrentGlobalPathIndex))
                if (roads.Distances.IsOpenAhead(beside, path.Progress, group))
                    return beside;
        return -1;
    }

    void Begin(in Rows rows, int row, ref TrafficChangeLaneComponent change, int lane, float waitsAt = 0)
    {
        (change.TargetPathGlobalIndex, change.SourcePath, change.Since, change.WaitsAt) = (lane, -1, Time.Now, waitsAt);
        change.Side = -SideOf(lane, rows.Read<LocalTransform>()[row].Position, out _);
        rows.Switch<TrafficChangingLaneEventTag>(row, true);
    }

    /// <summary>Returns the lane beside the car on which its route continues, or -1 if it has to stay.</summary>
    int LaneOnRoute(in Rows rows, int row)
    {
        var route = rows.Read<TrafficFixedRouteComponent>()[row];
        var way = World.Read<Buffer<FixedRouteNodeElement>>(route.RouteEntity).Span;
        var current = rows.Read<TrafficPathComponent>()[row].CurrentGlobalPathIndex;
        return way[route.RouteNodeIndex].PathKey == current && route.Next(way) is var next
            && roads.Graph.IsBeside(current, next) ? next : -1;
    }

    int CountAhead(int lane, float progress, out CarHashData next)
    {
        var count = 0;
        next = new CarHashData(Entity.None, float.MaxValue, 0, float.MaxValue);
        foreach (ref readonly var car in on.EverybodyOn(lane))
            if (car.Progress > progress)
            {
                count++;
                if (car.Progress < next.Progress)
                    next = car;
            }
        return count;
    }

    void TryToEnter(in Rows rows, int row, ref TrafficChangeLaneComponent change)
    {
        var waited = Time.Now - change.Since;
        if (waited < config.SignalDuration)
            return;
        ref readonly var old = ref rows.Read<TrafficPathComponent>()[row];
        var speed = rows.Read<SpeedComponent>()[row].Value;
        var lane = change.TargetPathGlobalIndex;
        var aside = SideOf(lane, rows.Read<LocalTransform>()[row].Position, out var progress);
        var mustChange = change.WaitsAt > 0;
        var isTooLate = progress + LengthAt(speed) > LastPlace(lane) + 0.5f;
        // Gives up if the car has reached a new path or a queue in the meantime.
        if (!mustChange && (waited > config.LongestSignal || speed < LeastSpeed || isTooLate) || mustChange && isTooLate && speed == 0
            || !roads.Graph.GetParallelPaths(old.CurrentGlobalPathIndex).Contains(lane))
        {
            End(rows, row, ref change, config.CheckFrequency.Y);
            World.System<TrafficCustomPathService>().RecalculateTarget(rows.Entities[row]);
            return;
        }
        var halfLength = rows.Read<BoundsComponent>()[row].Extents.Z;
        if (isTooLate || !mustChange && !CanPassLeader(rows, row, speed)
            || !IsFree(lane, progress, halfLength, speed, mustChange && waited > config.Patience) || !entered.Add(lane))
            return;
        (change.SourcePath, change.Shift) = (old.CurrentGlobalPathIndex, old.Progress - progress);
        (change.Side, change.Start, change.End, change.WaitsAt) = (aside, progress, progress + LengthAt(speed), 0);
        SwitchTo(rows, row, lane, progress);
    }

    /// <summary>
    /// Returns whether the car is far enough behind the one ahead to get past it. Otherwise, it would stop halfway and block both lanes.
    /// </summary>
    bool CanPassLeader(in Rows rows, int row, float speed)
    {
        var (car, marked) = (rows.Read<TrafficObstacleComponent>()[row], rows.Read<TrafficRaycastObstacleComponent>()[row]);
        var room = MathF.Min(car.Gap + car.Speed * config.Duration, marked.Gap + marked.Speed * config.Duration);
        return room > LengthAt(speed) * PastLeader + driving.StandingGap;
    }

    void SwitchTo(in Rows rows, int row, int lane, float progress)
    {
        ref var path = ref rows.Write<TrafficPathComponent>()[row];
        path = path with
        {
            CurrentGlobalPathIndex = lane, NextGlobalPathIndex = -1, Progress = progress,
            LocalPathNodeIndex = roads.Distances.NodeAfter(lane, progress), Detour = default,
        };
        rows.Switch<TrafficNextTrafficNodeRequestTag>(row, true);
    }

    /// <summary>
    /// Returns whether the car can change lanes without forcing another one to brake hard. After a long wait, a small gap is enough.
    /// </summary>
    bool IsFree(int lane, float progress, float halfLength, float speed, bool isImpatient)
    {
        foreach (ref readonly var car in on.EverybodyOn(lane))
            if (car.Progress > progress ? car.Rear - progress - halfLength < Gap(speed, car.Speed)
                : progress - halfLength - car.Front < Gap(car.Speed, speed))
                return false;
        foreach (var before in roads.Distances.WaysInto(lane))
            foreach (ref readonly var car in on.EverybodyOn(before))
                if (progress - halfLength + roads.Distances.Of(before)[^1] - car.Front < Gap(car.Speed, speed))
                    return false;
        return true;

        float Gap(float speed, float ahead) => isImpatient ? Room / 2 + driving.ShortestStop(speed) : GapBehind(speed, ahead);
    }

    float GapBehind(float speed, float ahead) =>
        Room + speed * Headway + MathF.Max(0, driving.StoppingDistance(speed) - driving.StoppingDistance(ahead));

    static void End(in Rows rows, int row, ref TrafficChangeLaneComponent change, float pause)
    {
        change = new TrafficChangeLaneComponent { CheckTimeStamp = Time.Now + pause, SourcePath = -1 };
        rows.Switch<TrafficChangingLaneEventTag>(row, false);
    }

    float LengthAt(float speed) => Math.Clamp(speed * config.Duration, config.Length.X, config.Length.Y);

    float LastPlace(int path) => roads.Distances.Of(path)[^1] - config.MaxDistanceToEndOfPath;

    /// <summary>Returns how many metres to the right of a lane the place lies.</summary>
    float SideOf(int lane, Vector3 place, out float progress)
    {
        progress = roads.Distances.ProgressAt(lane, place);
        var at = roads.PlaceAt(lane, progress);
        return Vector3.Dot(place - at.Position, new Vector3(at.Direction.Z, 0, -at.Direction.X));
    }
}
