using CitySim.Core;
using CitySim.Crowd;
using CitySim.Roads;
using CitySim.Traffic.Lanes;
using CitySim.Traffic.Parking;
using CitySim.Transit;

namespace CitySim.Traffic.Avoidance;

/// <summary>Lets drivers pass people and vehicles that stay on the road. Without enough room, they reverse first.</summary>
[UpdateIn<TrafficSimulationGroup>, After<TrafficAvoidanceSystem>, Before<TrafficApproachSystem>]
public sealed class TrafficDetourSystem : GameSystem
{
    /// <summary>Seconds between two checks whether a driver can pass an obstacle.</summary>
    const double Pause = 0.25;

    /// <summary>Seconds after which an obstacle is expected to stay.</summary>
    const double Patience = 6;

    /// <summary>Seconds of waiting after which a driver takes more risks.</summary>
    const double Daring = 7;

    /// <summary>Shortest distance in metres over which a car moves sideways to pass an obstacle.</summary>
    const float ShortestTurn = 2.5f;

    /// <summary>
    /// Longest distance in metres over which a car moves sideways to pass an obstacle. Used if the driver has seen it from afar.
    /// </summary>
    const float LongestTurn = 12;

    /// <summary>Greatest distance in metres by which a car can move sideways without having to drive ahead for it.</summary>
    const float Easy = 1.6f;

    /// <summary>Metres that a car has to drive ahead for each metre that it moves sideways beyond <see cref="Easy"/>.</summary>
    const float Steep = 1.85f;

    /// <summary>Distance in metres beyond the narrow place within which oncoming cars wait for their turn.</summary>
    const float Turn = 6;

    /// <summary>Distance in metres to keep from the obstacle.</summary>
    const float Margin = 0.4f;

    /// <summary>Distance in metres to each side of the lane within which drivers look for a way.</summary>
    const float Aside = 7;

    /// <summary>Half the width of a lane in metres.</summary>
    const float HalfLane = 1.75f;

    /// <summary>Distance in metres from the middle of the last lane to the kerb, including parked cars.</summary>
    const float ToKerb = 4.3f;

    /// <summary>Width in metres of the strip of pavement on which drivers may drive when they take more risks.</summary>
    const float OfPavement = 0.6f;

    /// <summary>Distance in metres from the player within which all parked cars are simulated.</summary>
    const float Known = 90;

    static readonly BoundsComponent somebody = new(default, new Vector3(0.3f, 1, 0.3f)),
        lying = new(default, somebody.Extents + new Vector3(LyingTag.Reach, 0, LyingTag.Reach));

    readonly List<CarOutline> standing = [];
    readonly List<Block> blocks = [];
    TrafficAvoidanceSystem avoidance = null!;
    TrafficCrossingSystem crossings = null!;
    CarsOnPaths on = null!;
    Query cars = null!, all = null!, fallen = null!, onPavement = null!, trains = null!;
    RoadMap roads;
    double nextLook;

    /// <summary>Space that an obstacle takes: metres ahead of the car's middle, and metres to the right of its lane.</summary>
    readonly record struct Block(float From, float To, float Left, float Right)
    {
        internal bool IsInWay(float side, float halfWidth) => Left < side + halfWidth && Right > side - halfWidth;
    }

    protected override void OnCreate()
    {
        Require<RoadMap>();
        Require<CullPointTag>();
        Require<Config<TrafficCarSettingsConfig>>();
        avoidance = World.System<TrafficAvoidanceSystem>();
        crossings = World.System<TrafficCrossingSystem>();
        on = World.System<TrafficObstacleSystem>().Cars;
        all = Query().All<TrafficTag, TrafficPathComponent>();
        fallen = Query().All<LyingTag, LocalTransform>();
        trains = Query().All<TrainComponent, TrafficStuckInfoComponent, TrafficRaycastObstacleComponent>();
        onPavement = Query().All<OnPavementTag, LocalTransform>();
        Require(cars = Query().All<TrafficTag, TrafficPathComponent, HasDriverTag>()
            .None<TrafficParkingComponent, TrafficChangingLaneEventTag>()
            .None<TrainComponent, TrafficWagonComponent>());
    }

    protected override void OnUpdate()
    {
        if (Time.Now < nextLook)
            return;
        nextLook = Time.Now + Pause;
        roads = World.Single<RoadMap>();
        standing.Clear();
        foreach (var rows in fallen)
            foreach (var i in rows)
                standing.Add(new CarOutline(new LocalTransform(rows.Read<LocalTransform>()[i].Position, Quaternion.Identity), lying));
        foreach (var person in RuntimeEntityAuthoring.Running)
            if (person.Stay.Seconds > Patience && !person.IsInVehicle)
                standing.Add(new CarOutline(new LocalTransform(person.Transform.Position, Quaternion.Identity), somebody));
        foreach (var marker in CarMarker.Running)
            if ((marker.IsLeft || IsOnWrongSide(marker)) && marker.HasSize())
                standing.Add(new CarOutline(marker));
        foreach (var rows in cars)
            foreach (var i in rows)
                if (rows.Read<TrafficRaycastObstacleComponent>()[i].Loose.Alive() is { } thing
                    && TrafficRaycastObstacleComponent.LiesStill(thing))
                    standing.Add(new CarOutline(new LocalTransform(thing.Bounds.Center, Quaternion.Identity),
                        new BoundsComponent(default, thing.Bounds.Size / 2)));
        if (standing.Count == 0)
            return;
        foreach (var rows in cars)
            foreach (var i in rows)
                if (IsKeptWaiting(rows, i))
                    rows.Write<TrafficPathComponent>()[i].Detour = FindWayRound(rows, i);
        // Trams never find a way round.
        foreach (var rows in trains)
            foreach (var i in rows)
                if (Dares(rows, i) && rows.Read<TrafficRaycastObstacleComponent>()[i].Marker is { IsLeft: true })
                    NoteBlocker(rows, i);
    }

    static void NoteBlocker(in Rows rows, int row)
    {
        if (rows.Read<TrafficRaycastObstacleComponent>()[row].Marker is { BlocksSince: 0 } marker)
            marker.BlocksSince = Time.Now;
    }

    /// <summary>Returns whether the vehicle drives against the traffic in its lane.</summary>
    bool IsOnWrongSide(CarMarker marker)
    {
        const float near = 1.5f, along = 10;
        if (marker.SpeedOverGround.Length() < 0.5f)
            return false;
        var (place, least) = (marker.Transform.Position, near * near);
        var isWrong = false;
        foreach (var lane in roads.Places)
            if (lane.Position - place is var way && MathF.Abs(Vector3.Dot(way, lane.Direction)) < along
                && (way - lane.Direction * Vector3.Dot(way, lane.Direction)).LengthSquared() is var aside && aside < least)
                (least, isWrong) = (aside, Vector3.Dot(lane.Direction, Vector3.Normalize(marker.SpeedOverGround)) < -0.7f);
        return isWrong;
    }

    /// <summary>
    /// Returns whether an obstacle blocks the car now or will soon. A car beside its lane first tries for a while to get back.
    /// </summary>
    bool IsKeptWaiting(in Rows rows, int row)
    {
        var speed = rows.Read<SpeedComponent>()[row].Value;
        var gap = MathF.Min(rows.Read<TrafficNpcObstacleComponent>()[row].Gap, rows.Read<TrafficRaycastObstacleComponent>()[row].Gap);
        return float.IsFinite(gap) && !rows.Read<TrafficStateComponent>()[row].IsIdle
            && rows.Read<TrafficAvoidanceComponent>()[row].State == AvoidanceState.Default
            && (speed == 0 || !rows.Read<TrafficPathComponent>()[row].Detour.IsOn)
            && (!rows.IsOn<TrafficOutOfPathTag>(row) || speed == 0 && Dares(rows, row));
    }

    static bool Dares(in Rows rows, int row) =>
        rows.Read<TrafficStuckInfoComponent>()[row].HeldSince is var since and > 0 && Time.Now - since > Daring;

    Detour FindWayRound(in Rows rows, int row)
    {
        ref readonly var path = ref rows.Read<TrafficPathComponent>()[row];
        var half = rows.Read<BoundsComponent>()[row].Extents;
        FindBlocks(path, rows.Read<LocalTransform>()[row].Position);
        var first = new Block(float.PositiveInfinity, 0, 0, 0);
        foreach (var block in blocks)
            if (block.IsInWay(0, half.X + Margin) && block.From < first.From)
                first = block;
        if (float.IsInfinity(first.From))
            return default;
        // Obstacles close behind the first one are passed together with it.
        var end = first.To;
        foreach (var block in blocks)
            if (block.IsInWay(0, half.X + Margin) && block.From < end + half.Z * 2 + Detour.Back)
                end = MathF.Max(end, block.To);
        end += half.Z;
        if (!HasRoomBehind(rows, row, end + Detour.Back))
            return default;
        var dares = Dares(rows, row);
        var (best, wanted) = (0f, 0f);
        var leader = rows.Read<TrafficObstacleComponent>()[row] is { Gap: var gap, ObstacleEntity: var ahead } && gap < end
            ? World.Read<TrafficPathComponent>(ahead).Detour.Side : 0;
        foreach (var block in blocks)
            foreach (var side in (ReadOnlySpan<float>)[block.Left - half.X - Margin, block.Right + half.X + Margin])
                // A car doesn't pass on the other side of one that is already passing.
                if ((best == 0 || MathF.Abs(side) < MathF.Abs(best)) && side * leader >= 0 && IsFree(side, half, end)
                    && IsRoad(path, first.From, side, half.X, dares))
                {
                    wanted = wanted == 0 || MathF.Abs(side) < MathF.Abs(wanted) ? side : wanted;
                    if (IsLeftFreeByCars(rows, row, side, end, dares))
                        best = side;
                }
        var room = first.From - half.Z - 1;
        // A car that waits for oncoming traffic stops where it can still turn out.
        rows.Write<TrafficAvoidanceComponent>()[row].Room = 2.6f + RoomFor(wanted);
        if (wanted == 0 && dares)
            NoteBlocker(rows, row);
        if (wanted == 0 && dares || room < RoomFor(best == 0 ? wanted : best))
        {
            avoidance.TryBackUp(rows.Entities[row]);
            return default;
        }
        return best == 0 || !MayReach(rows, row, end + Detour.Back) ? default
            : new Detour(best, path.Progress, path.Progress + Math.Clamp(room, ShortestTurn, LongestTurn), path.Progress + end);
    }

    /// <summary>Returns the distance in metres ahead that a car needs to move over by this many metres.</summary>
    static float RoomFor(float side) => MathF.Max(0, (MathF.Abs(side) - Easy) * Steep);

    void FindBlocks(in TrafficPathComponent path, Vector3 place)
    {
        const float far = 30;
        var way = new WayAhead(roads);
        blocks.Clear();
        foreach (var outline in standing)
        {
            if (Vector3.DistanceSquared(outline.Position, place) > far * far)
                continue;
            var block = new Block(float.MaxValue, float.MinValue, float.MaxValue, float.MinValue);
            for (var point = 0; point < outline.Count; point++)
                if (way.To(path, outline[point], Aside, out var side) is var ahead and > 0)
                    block = new Block(MathF.Min(block.From, ahead), MathF.Max(block.To, ahead),
                        MathF.Min(block.Left, side), MathF.Max(block.Right, side));
            if (block.From < float.MaxValue)
                blocks.Add(block);
        }
    }

    /// <summary>Returns whether there is room behind the obstacle to return to the lane.</summary>
    bool HasRoomBehind(in Rows rows, int row, float end)
    {
        ref readonly var path = ref rows.Read<TrafficPathComponent>()[row];
        var half = rows.Read<BoundsComponent>()[row].Extents.Z;
        var toEnd = roads.Distances.Of(path.CurrentGlobalPathIndex)[^1] - path.Progress;
        return !on.IsQueueWithin(path.CurrentGlobalPathIndex, path.Progress, end + half)
            && !on.IsQueueWithin(path.NextGlobalPathIndex, -toEnd, end + half) && (toEnd > end + half
            || path.NextGlobalPathIndex is var next and >= 0 && roads.Graph.GetPathData(next).Place < 0);
    }

    /// <summary>Returns whether the car stays before the crossroad while it passes the obstacle, or may enter it now.</summary>
    bool MayReach(in Rows rows, int row, float end)
    {
        ref readonly var path = ref rows.Read<TrafficPathComponent>()[row];
        return roads.Distances.Of(path.CurrentGlobalPathIndex)[^1] - path.Progress > end + rows.Read<BoundsComponent>()[row].Extents.Z
            || path.NextGlobalPathIndex < 0 || !roads.Graph.GetPathData(path.NextGlobalPathIndex).EntersCrossroad
            || crossings.LetIn(rows.Entities[row]);
    }

    bool IsFree(float side, Vector3 half, float end)
    {
        foreach (var block in blocks)
            if (block.From < end + half.Z && block.IsInWay(side, half.X + Margin - 0.01f))
                return false;
        return true;
    }

    /// <summary>
    /// Returns whether the car would stay on the road: in its own lane, on a crossroad, in lanes beside it, or at the kerb where nobody
    /// parks.
    /// </summary>
    bool IsRoad(in TrafficPathComponent path, float ahead, float side, float halfWidth, bool dares)
    {
        const float along = 10, parallel = 0.9f;
        if (MathF.Abs(side) + halfWidth > Aside)
            return false;
        if (MathF.Abs(side) + halfWidth < HalfLane || roads.Graph.GetPathData(path.CurrentGlobalPathIndex).EntersCrossroad)
            return true;
        var lane = roads.PlaceAt(path.CurrentGlobalPathIndex, path.Progress + ahead);
        var right = new Vector3(lane.Direction.Z, 0, -lane.Direction.X);
        var last = 0f;
        foreach (var place in roads.Places)
            if (place.Position - lane.Position is var way && MathF.Abs(Vector3.Dot(way, lane.Direction)) < along
                && MathF.Abs(Vector3.Dot(place.Direction, lane.Direction)) > parallel
                && Vector3.Dot(way, right) * MathF.Sign(side) is > HalfLane and < Aside and var off)
                last = MathF.Max(last, off);
        var edge = MathF.Abs(side) + halfWidth - last;
        if (edge < HalfLane)
            return true;
        var eye = World.CullPoint;
        return edge < ToKerb + (dares ? OfPavement : 0) && Vector3.DistanceSquared(lane.Position, eye) < Known * Known
            && IsLeftFreeByPeople(path, side, halfWidth);
    }

    /// <summary>Returns whether no people stand on the pavement where the car would drive. They aren't expected to move.</summary>
    bool IsLeftFreeByPeople(in TrafficPathComponent path, float side, float halfWidth)
    {
        const float far = 20;
        var way = new WayAhead(roads);
        var place = roads.PlaceAt(path.CurrentGlobalPathIndex, path.Progress).Position;
        foreach (var rows in onPavement)
            foreach (var i in rows)
                if (rows.Read<LocalTransform>()[i].Position is var person && Vector3.DistanceSquared(person, place) < far * far
                    && way.To(path, person, Aside, out var off) > 0 && MathF.Abs(off - side) < halfWidth + Margin)
                    return false;
        return true;
    }

    /// <summary>
    /// Returns whether other cars leave the space free for as long as passing takes. A driver who takes more risks only considers cars that
    /// can't brake in time, but takes turns with those waiting on the other side.
    /// </summary>
    bool IsLeftFreeByCars(in Rows rows, int row, float side, float end, bool dares)
    {
        const float step = 0.5f, room = Detour.Back * 0.7f;
        ref readonly var path = ref rows.Read<TrafficPathComponent>()[row];
        var half = rows.Read<BoundsComponent>()[row].Extents;
        var config = World.Config<TrafficCarSettingsConfig>();
        var since = rows.Read<TrafficStuckInfoComponent>()[row].StandsSince;
        var lane = roads.PlaceAt(path.CurrentGlobalPathIndex, path.Progress);
        var right = new Vector3(lane.Direction.Z, 0, -lane.Direction.X);
        foreach (var others in all)
            foreach (var i in others)
            {
                ref readonly var car = ref others.Read<LocalTransform>()[i];
                ref readonly var other = ref others.Read<TrafficPathComponent>()[i];
                var way = car.Position - lane.Position;
                if (others.Entities[i] == rows.Entities[row] || way.LengthSquared() > 10000
                    || other.CurrentGlobalPathIndex == path.CurrentGlobalPathIndex && other.Progress < path.Progress)
                    continue;
                var heading = Vector3.Transform(Vector3.UnitZ, car.Rotation);
                var size = others.Read<BoundsComponent>()[i].Extents;
                var (ahead, aside) = (MathF.Abs(Vector3.Dot(heading, lane.Direction)), MathF.Abs(Vector3.Dot(heading, right)));
                var (length, width) = (size.Z * ahead + size.X * aside, size.X * ahead + size.Z * aside);
                var speed = others.Read<SpeedComponent>()[i].Value;
                var isFirst = others.Has<TrafficStuckInfoComponent>() && Vector3.Dot(heading, lane.Direction) < 0
                    && (speed > 0 || others.Read<TrafficStuckInfoComponent>()[i].StandsSince < since);
                var seconds = dares ? config.StoppingDistance(speed) / MathF.Max(speed, 0.1f) : (end + Detour.Back) / config.LostSpeed;
                for (var time = 0f; time <= seconds; time += step)
                {
                    var then = way + heading * (speed * time);
                    if (Vector3.Dot(then, lane.Direction) is var at
                        && at > -half.Z - length && at < end + length + room + (isFirst ? Turn : 0)
                        && MathF.Abs(Vector3.Dot(then, right) - side) < half.X + width + Margin / 2)
                        return false;
                }
            }
        return true;
    }
}
