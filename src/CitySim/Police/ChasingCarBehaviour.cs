using System.Runtime.InteropServices;
using CitySim.Crowd;
using CitySim.Roads;
using CitySim.Traffic;
using CitySim.Weapons;
using Engine.Drawing;

namespace CitySim.Police;

/// A patrol car behind the player. It decides once a frame where to go, and gets there in the physics steps.
public sealed class ChasingCarBehaviour
{
    /// Metres from the player within which it leaves the lanes, and at which it stands beside him.
    const float Straight = 32, Beside = 7;

    /// Metres a second: the fastest, how much faster than him it comes up, and on the way home.
    const float Fastest = 50, Closing = 14, AtHome = 12;

    const float OutOfSight = 100;

    /// Seconds that it stays behind him.
    const float Headway = 0.4f;

    /// Metres a second, for each second, by which it slows down towards him.
    const float Slowing = 6;

    /// Metres that it drives instead of turning round in the street.
    const float TurningRound = 80;

    /// Of the front wheels, in radians.
    const float MostSteering = 0.65f;

    const float Wheelbase = 2.6f;

    /// What holds whom nobody sees, and how much better it drives then.
    const float AccelerationSpeedMultiplier = 1.5f;

    /// Seconds without getting anywhere after which it backs off, and for how long.
    const double Patience = 1.5, BacksOff = 1.2;

    /// Metres by which it gets on when it isn't stuck.
    const float Away = 12;

    /// Metres beside the lane where it may pass others, and the room that it needs there.
    static readonly float[] besides = [0, -1.65f, -3.3f, -5, 1.65f, -6.6f];
    const float Room = 2, LooksAhead = 45;

    static readonly int traffic = Layers.Find("NpcCar") is var layer and >= 0 ? 1 << layer : 0;

    readonly ChaserWay way = new();
    List<int> paths = [], turned = [];
    readonly PathSearch search;
    readonly RoadMap roads;
    Vector3 left;
    double searchesAt, movedAt, leftAt, backsOffUntil;
    float beside;
    bool isGhost, isHeldUp;

    internal ChasingCarBehaviour(ArcadeVehicleController car, Entity entity, RoadMap roads, PathSearch search)
    {
        (Car, Entity, this.roads, this.search) = (car, entity, roads, search);
        (movedAt, leftAt, left) = (Time.Now, Time.Now, Place);
    }

    public ArcadeVehicleController Car { get; }

    /// Follows it, and has its health. It ends with it when it blows up.
    public Entity Entity { get; }

    /// Its officer's.
    public required Weapon Weapon { get; init; }

    public ChaseState State { get; internal set; }

    /// Of the three, by which each takes a side of its own.
    public int Index { get; internal init; }

    /// Its officer sits in it. Without him it stands.
    public bool IsManned { get; internal set; } = true;

    /// Its officer leans out of his window until then.
    internal double LeansOutUntil { get; set; }

    /// How he is seen in it.
    internal AnimationStateComponent Pose = new() { Move = CrowdMove.Drive, Change = 1 };

    /// Nobody gets into it any more.
    public bool IsBurning { get; internal set; }

    /// The chase has lasted long. Nobody helps it any more, and it only looks for him once he is out of its sight.
    internal bool IsTired { get; set; }

    /// Since when the player hasn't seen it.
    internal double SeenAt { get; private set; } = Time.Now;

    /// Seconds since it last got away from where it was. To and fro is no way.
    internal double StuckFor => Time.Now - leftAt;

    internal float DistanceToTarget { get; private set; }

    Vector3 Place => Car.Transform.Position;

    internal void Update(in ChaseTarget target, List<(Vector3 Place, Vector3 Velocity)> others)
    {
        DistanceToTarget = Vector3.Distance(Place, target.Position);
        var isSeen = PoolEntitySystem.IsSeen(Place);
        if (isSeen)
            SeenAt = Time.Now;
        var isHelped = !isSeen && !IsTired;
        Slip(isHelped, others);
        if (State == ChaseState.Leave && (!IsManned || IsBurning))
        {
            (Car.Throttle, Car.Handbrake) = (0, true);
            return;
        }
        if (State != ChaseState.Leave)
            State = !IsManned || IsBurning || target.Speed < 1.5f && DistanceToTarget < (isHeldUp ? Straight : Beside + 1) ? ChaseState.Stop
                : DistanceToTarget < Straight && IsStraightOn(target.Position) ? ChaseState.Follow : ChaseState.Chase;
        Car.Handbrake = State == ChaseState.Stop;
        // An empty car that he has left behind is stuck, too.
        if (Vector3.DistanceSquared(Place, left) > Away * Away || State == ChaseState.Stop && DistanceToTarget < OutOfSight)
            (left, leftAt) = (Place, Time.Now);
        if (MathF.Abs(Car.Speed) > 1 || State == ChaseState.Stop)
            movedAt = Time.Now;
        else if (Time.Now - movedAt > Patience && Car.Throttle > 0.2f && Time.Now > backsOffUntil + Patience)
            backsOffUntil = Time.Now + BacksOff;
        if (Time.Now < backsOffUntil)
        {
            (Car.Throttle, Car.Steering) = (-1, -Car.Steering * 0.9f);
            return;
        }
        if (State == ChaseState.Follow)
            Close(target, others);
        else if (State != ChaseState.Stop)
            Drive(target, isHelped, others);
    }

    /// Whom nobody sees nobody holds up: it drives through the others, until it is out of them again.
    void Slip(bool isHelped, List<(Vector3 Place, Vector3 Velocity)> others)
    {
        const float clear = 5.5f;
        var isAmongThem = false;
        foreach (var (place, _) in others)
            isAmongThem |= Vector3.DistanceSquared(place, Place) is > 1e-4f and < clear * clear;
        isGhost = isHelped || isGhost && isAmongThem;
        Car.Body.ExcludedLayers = isGhost ? traffic : 0;
    }

    /// And not round a corner: no house is between them.
    bool IsStraightOn(Vector3 target)
    {
        if (Graphics.FromAbove is not { } map)
            return way.IsEmpty || DistanceToTarget < Beside * 1.5f || way.Left < Straight
                || Vector3.Distance(way.Ahead(DistanceToTarget).Place, target) < 9;
        for (var at = 2f; at < DistanceToTarget; at += 2)
            if (map.HeightAt(Vector3.Lerp(Place, target, at / DistanceToTarget)) > 0)
                return false;
        return true;
    }

    /// Behind him, and the faster he is the farther: he is pressed, not rammed.
    void Close(in ChaseTarget target, List<(Vector3 Place, Vector3 Velocity)> others)
    {
        var ahead = target.Speed > 1 ? target.Velocity / target.Speed : default;
        // The first comes up on his left, the next on his right, the third behind them.
        var side = new Vector3(ahead.Z, 0, -ahead.X) * (Index switch { 0 => -2.4f, 1 => 2.4f, _ => 0 });
        var gap = Beside + target.Speed * Headway + (Index < 2 ? 0 : 7);
        var goal = target.Position + side + ahead * (MathF.Max(Car.Speed, 0) * Headway - gap);
        var wanted = target.Speed < 1.5f ? MathF.Sqrt(2 * 5 * MathF.Max(DistanceToTarget - Beside, 0))
            : target.Speed + Math.Clamp((DistanceToTarget - gap) * 0.6f, -Closing, Closing);
        // Where he stands there may be a colleague already, or a queue.
        var room = target.Speed < 1.5f ? RoomBefore(goal, others) : LooksAhead;
        isHeldUp = room < 2 && MathF.Abs(Car.Speed) < 1;
        Steer(goal, MathF.Min(wanted, MathF.Sqrt(2 * 6 * MathF.Max(room, 0))));
    }

    /// Metres to the next car on a straight way.
    float RoomBefore(Vector3 goal, List<(Vector3 Place, Vector3 Velocity)> others)
    {
        const float carLength = 5;
        var direction = Vector3.Normalize((goal - Place) with { Y = 0 } + new Vector3(0, 0, 1e-6f));
        var room = LooksAhead;
        foreach (var (place, _) in others)
            if (Vector3.Dot(place - Place, direction) is > 0.5f and var ahead && Vector3.Distance(place, Place + direction * ahead) < Room)
                room = MathF.Min(room, ahead - carLength);
        return room;
    }

    void Drive(in ChaseTarget target, bool isHelped, List<(Vector3 Place, Vector3 Velocity)> others)
    {
        if (way.IsEmpty || Time.Now >= searchesAt || way.Left < 12 || way.Follow(Place) > 15)
            FindWay(target);
        if (way.IsEmpty)
        {
            Steer(target.Position, 10);
            return;
        }
        way.Follow(Place);
        var speed = MathF.Max(Car.Speed, 0);
        var better = isHelped ? AccelerationSpeedMultiplier : 1;
        Car.Power = better * better;
        var wanted = State == ChaseState.Leave || IsTired && DistanceToTarget > OutOfSight ? AtHome
            : MathF.Min(MathF.Min(Fastest, MathF.Max(target.Speed, 14) + Closing * better), way.MostSpeed() * better);
        // Whoever waits for it isn't overshot.
        if (State == ChaseState.Chase)
            wanted = MathF.Min(wanted,
                MathF.Sqrt(target.Speed * target.Speed + 2 * Slowing * MathF.Max(DistanceToTarget - Straight / 2, 4)));
        var (goal, direction) = way.Ahead(Math.Clamp(speed * 0.55f, 5, 20));
        if (isGhost)
            beside = 0;
        else if (Pass(direction, others) is var free && free < LooksAhead)
            wanted = MathF.Min(wanted, MathF.Sqrt(2 * 8 * MathF.Max(free - 6, 0)));
        Steer(goal + new Vector3(direction.Z, 0, -direction.X) * beside, wanted);
    }

    /// Chooses the side on which the road is free for the longest, and tells how far that is.
    float Pass(Vector3 direction, List<(Vector3 Place, Vector3 Velocity)> others)
    {
        var right = new Vector3(direction.Z, 0, -direction.X);
        var (lane, _) = way.Ahead(0);
        var (best, chosen, free) = (float.MinValue, beside, 0f);
        foreach (var side in besides)
        {
            var until = LooksAhead;
            foreach (var (place, velocity) in others)
            {
                var away = place - Place;
                var ahead = Vector3.Dot(away, direction);
                if (ahead < 1 || ahead > LooksAhead || MathF.Abs(Vector3.Dot(place - lane, right) - side) > Room)
                    continue;
                // Who comes towards it is there the sooner.
                var theirs = Vector3.Dot(velocity, direction);
                until = MathF.Min(until, theirs < -1 ? ahead * 0.5f : ahead + theirs);
            }
            if (until - MathF.Abs(side) * 1.5f - MathF.Abs(side - beside) is var worth && worth > best)
                (best, chosen, free) = (worth, side, until);
        }
        beside += Math.Clamp(chosen - beside, -5 * Time.Delta, 5 * Time.Delta);
        return free;
    }

    void Steer(Vector3 goal, float wanted)
    {
        var local = Car.Transform.ToLocal(goal);
        var distance = MathF.Max(MathF.Sqrt(local.X * local.X + local.Z * local.Z), 1);
        // What lies behind is reached by turning round, as soon as it is slow enough for that.
        var steering = local.Z < 0 ? MathF.CopySign(Car.Speed > 9 ? 0.05f : MostSteering, local.X)
            : MathF.Atan(2 * Wheelbase * local.X / (distance * distance));
        Car.Steering = Math.Clamp(steering, -MostSteering, MostSteering);
        if (local.Z < 0)
            wanted = MathF.Min(wanted, 6);
        Car.Throttle = Math.Clamp((wanted - Car.Speed) * 0.6f, -1, 1);
    }

    void FindWay(in ChaseTarget hunted)
    {
        // To where he will be.
        var target = hunted.Position + hunted.Velocity * MathF.Min(DistanceToTarget / 40, 2.5f);
        searchesAt = Time.Now + 0.8;
        var forward = Car.Transform.Forward;
        var start = !way.IsEmpty && way.Follow(Place) < 15 ? way.Path : NearestLane(forward).Path;
        if (start < 0)
            return;
        if (State == ChaseState.Leave)
            WanderFrom(start);
        else
        {
            Span<int> goals = stackalloc int[8];
            goals = goals[..LanesNear(hunted with { Position = target }, goals)];
            var length = search.Find(start, goals, target, paths) ? LengthOf(paths) : float.MaxValue;
            // Turning round may be shorter.
            if (length > DistanceToTarget + TurningRound && NearestLane(-forward) is { Path: >= 0, Away: < 12 } back
                && search.Find(back.Path, goals, target, turned) && LengthOf(turned) + TurningRound < length)
                (length, paths, turned) = (0, turned, paths);
            if (length == float.MaxValue)
                return;
            // To where he will be in a moment.
            if (NextLane(paths[^1], turn: 0) is var next and >= 0)
                paths.Add(next);
        }
        way.Lead(roads.Graph, paths, Place);
    }

    void WanderFrom(int path)
    {
        paths.Clear();
        paths.Add(path);
        while (paths.Count < 5 && NextLane(paths[^1], turn: paths.Count) is var next and >= 0)
            paths.Add(next);
    }

    /// Not into a parking place.
    int NextLane(int path, int turn)
    {
        var all = roads.Graph.GetConnectedPaths(path);
        for (var i = 0; i < all.Length; i++)
            if (all[(i + turn) % all.Length] is var next && roads.Graph.GetPathData(next).Place < 0)
                return next;
        return -1;
    }

    float LengthOf(List<int> paths)
    {
        var length = 0f;
        foreach (var path in paths)
            length += roads.Graph.GetPathData(path).PathLength;
        return length;
    }

    /// That leads there, and how far away it is.
    (int Path, float Away) NearestLane(Vector3 direction)
    {
        var (path, nearest) = (-1, float.MaxValue);
        foreach (ref readonly var place in CollectionsMarshal.AsSpan(roads.Places))
            if (Vector3.Dot(place.Direction, direction) > 0.3f
                && Vector3.DistanceSquared(place.Position, Place) is var away && away < nearest)
                (path, nearest) = (place.Path, away);
        return (path, MathF.Sqrt(nearest));
    }

    /// In his direction; of both while he stands.
    int LanesNear(in ChaseTarget target, Span<int> lanes)
    {
        const float near = 14;
        var (count, nearest, least) = (0, -1, float.MaxValue);
        foreach (ref readonly var place in CollectionsMarshal.AsSpan(roads.Places))
        {
            if (target.Speed > 3 && Vector3.Dot(place.Direction, target.Velocity) < 0)
                continue;
            var away = Vector3.DistanceSquared(place.Position, target.Position);
            if (away < near * near && count < lanes.Length && !lanes[..count].Contains(place.Path))
                lanes[count++] = place.Path;
            if (away < least)
                (nearest, least) = (place.Path, away);
        }
        if (count == 0 && nearest >= 0)
            lanes[count++] = nearest;
        return count;
    }
}
