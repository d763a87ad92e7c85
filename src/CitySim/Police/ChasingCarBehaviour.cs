using System.Runtime.InteropServices;
using CitySim.Crowd;
using CitySim.Roads;
using CitySim.Traffic;
using CitySim.Weapons;
using Engine.Drawing;

namespace CitySim.Police;

/// <summary>Drives a patrol car that chases the player. It decides once per frame where to go.</summary>
public sealed class ChasingCarBehaviour
{
    /// <summary>Distance in metres to the player within which the car leaves the lanes.</summary>
    const float Straight = 32;

    /// <summary>Distance in metres to the player at which the car stops.</summary>
    const float Beside = 7;

    /// <summary>Greatest speed in metres per second.</summary>
    const float Fastest = 50;

    /// <summary>Speed in metres per second by which the car is faster than the player when it catches up.</summary>
    const float Closing = 14;

    /// <summary>Speed in metres per second on the way home.</summary>
    const float AtHome = 12;

    /// <summary>Distance in metres beyond which a car no longer sees the player, if the chase has lasted long.</summary>
    const float OutOfSight = 100;

    /// <summary>Distance that the car keeps behind the player, as seconds of driving at the current speed.</summary>
    const float Headway = 0.4f;

    /// <summary>Deceleration towards the player, in m/s².</summary>
    const float Slowing = 6;

    /// <summary>Greatest length in metres of a detour that the car accepts to avoid turning round.</summary>
    const float TurningRound = 80;

    /// <summary>Greatest steering angle of the front wheels in radians.</summary>
    const float MostSteering = 0.65f;

    /// <summary>Distance in metres between the axles.</summary>
    const float Wheelbase = 2.6f;

    /// <summary>Speed factor for a car that is out of the player's sight.</summary>
    const float AccelerationSpeedMultiplier = 1.5f;

    /// <summary>Seconds without movement after which the car reverses.</summary>
    const double Patience = 1.5;

    /// <summary>Seconds for which the car reverses.</summary>
    const double BacksOff = 1.2;

    /// <summary>Distance in metres after which the car is no longer stuck.</summary>
    const float Away = 12;

    /// <summary>Distance in metres by which the car or its officer must come nearer to the player for it to count.</summary>
    const float Progress = 1;

    /// <summary>Distances in metres to the right of the lane at which the car may pass others.</summary>
    static readonly float[] besides = [0, -1.65f, -3.3f, -5, 1.65f, -6.6f];
    /// <summary>Free distance in metres that the car needs beside others.</summary>
    const float Room = 2;

    /// <summary>Distance in metres ahead within which the car looks for others.</summary>
    const float LooksAhead = 45;

    static readonly int traffic = Layers.Find("NpcCar") is var layer and >= 0 ? 1 << layer : 0;

    readonly ChaserWay way = new();
    List<int> paths = [], turned = [];
    readonly PathSearch search;
    readonly RoadMap roads;
    Vector3 left;
    double searchesAt, movedAt, leftAt, backsOffUntil, nearestSince;
    float beside, nearest;
    bool isGhost, isHeldUp;

    internal ChasingCarBehaviour(ArcadeVehicleController car, Entity entity, RoadMap roads, PathSearch search)
    {
        (Car, Entity, this.roads, this.search) = (car, entity, roads, search);
        (movedAt, leftAt, left) = (Time.Now, Time.Now, Place);
    }

    public ArcadeVehicleController Car { get; }

    /// <summary>Entity that follows the car and has its health. It is removed when the car explodes.</summary>
    public Entity Entity { get; }

    /// <summary>Weapon of the car's officer.</summary>
    public required Weapon Weapon { get; init; }

    public ChaseState State { get; internal set; }

    /// <summary>Number from 0 to 2, by which each patrol car takes a different side of the player.</summary>
    public int Index { get; internal init; }

    /// <summary>Whether the officer sits in the car. Without the officer, it stands.</summary>
    public bool IsManned { get; internal set; } = true;

    /// <summary>Value of <see cref="IsManned"/> in the last frame, to notice that the door was used.</summary>
    internal bool WasManned { get; set; } = true;

    /// <summary>Game time until which the officer leans out of the window.</summary>
    internal double LeansOutUntil { get; set; }

    /// <summary>Animation of the officer who sits in the car.</summary>
    internal AnimationStateComponent Pose = new() { Move = CrowdMove.Drive, Change = 1 };

    /// <summary>Whether the officer has died, so that the car stays where it is.</summary>
    internal bool HasLostOfficer { get; set; }

    /// <summary>Distance in metres between the player and the officer on foot. Not valid while the car is manned.</summary>
    internal float OfficerAway { get; set; }

    /// <summary>Whether the car burns, so that nobody gets in any more.</summary>
    public bool IsBurning { get; internal set; }

    /// <summary>
    /// Whether the chase has lasted long. Out of the player's sight, the car then no longer drives faster or through the traffic, and it
    /// drives slowly once it has lost sight of the player.
    /// </summary>
    internal bool IsTired { get; set; }

    /// <summary>Game time at which the player last saw the car.</summary>
    internal double SeenAt { get; private set; } = Time.Now;

    /// <summary>Seconds since the car last left its surroundings. Moving to and fro doesn't count.</summary>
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
        // A car that its officer has left behind counts as stuck, too.
        if (Vector3.DistanceSquared(Place, left) > Away * Away
            || State == ChaseState.Stop && DistanceToTarget < OutOfSight && !HasLostOfficer)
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

    /// <summary>
    /// Returns whether the car or its officer is nearer to the player than at any time since the player stopped. While a car circles around
    /// a yard, this soon becomes false.
    /// </summary>
    internal bool GetsNearer(in Rest player)
    {
        var away = IsManned ? DistanceToTarget : OfficerAway;
        if (player.Since == nearestSince && away > nearest - Progress)
            return false;
        (nearest, nearestSince) = (away, player.Since);
        return true;
    }

    /// <summary>
    /// Lets a car that the player doesn't see pass through other cars without a collision, until it is clear of all of them again.
    /// </summary>
    void Slip(bool isHelped, List<(Vector3 Place, Vector3 Velocity)> others)
    {
        const float clear = 5.5f;
        var isAmongThem = false;
        foreach (var (place, _) in others)
            isAmongThem |= Vector3.DistanceSquared(place, Place) is > 1e-4f and < clear * clear;
        isGhost = isHelped || isGhost && isAmongThem;
        Car.Body.ExcludedLayers = isGhost ? traffic : 0;
    }

    /// <summary>Returns whether no house stands between the car and the player.</summary>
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

    /// <summary>Drives up behind the player, with a distance that grows with the speed, so that the player isn't rammed.</summary>
    void Close(in ChaseTarget target, List<(Vector3 Place, Vector3 Velocity)> others)
    {
        var ahead = target.Speed > 1 ? target.Velocity / target.Speed : default;
        // The first car drives to the player's left, the second to the right, and the third behind them.
        var side = new Vector3(ahead.Z, 0, -ahead.X) * (Index switch { 0 => -2.4f, 1 => 2.4f, _ => 0 });
        var gap = Beside + target.Speed * Headway + (Index < 2 ? 0 : 7);
        var goal = target.Position + side + ahead * (MathF.Max(Car.Speed, 0) * Headway - gap);
        var wanted = target.Speed < 1.5f ? MathF.Sqrt(2 * 5 * MathF.Max(DistanceToTarget - Beside, 0))
            : target.Speed + Math.Clamp((DistanceToTarget - gap) * 0.6f, -Closing, Closing);
        // Other cars may already stand where the player has stopped.
        var room = target.Speed < 1.5f ? RoomBefore(goal, others) : LooksAhead;
        isHeldUp = room < 2 && MathF.Abs(Car.Speed) < 1;
        Steer(goal, MathF.Min(wanted, MathF.Sqrt(2 * 6 * MathF.Max(room, 0))));
    }

    /// <summary>Returns the distance in metres to the next car on the straight way to the goal.</summary>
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
        // The car slows down in time for a player who has stopped.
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

    /// <summary>Chooses the position beside the lane where the road is free for longest, and returns that distance in metres.</summary>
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
                // The car meets oncoming cars sooner than others at the same distance.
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
        // For a goal behind it, the car turns round as soon as it is slow enough.
        var steering = local.Z < 0 ? MathF.CopySign(Car.Speed > 9 ? 0.05f : MostSteering, local.X)
            : MathF.Atan(2 * Wheelbase * local.X / (distance * distance));
        Car.Steering = Math.Clamp(steering, -MostSteering, MostSteering);
        if (local.Z < 0)
            wanted = MathF.Min(wanted, 6);
        Car.Throttle = Math.Clamp((wanted - Car.Speed) * 0.6f, -1, 1);
    }

    void FindWay(in ChaseTarget hunted)
    {
        // Predicts where the player will be.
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
            // Turning round may lead to a shorter way.
            if (length > DistanceToTarget + TurningRound && NearestLane(-forward) is { Path: >= 0, Away: < 12 } back
                && search.Find(back.Path, goals, target, turned) && LengthOf(turned) + TurningRound < length)
                (length, paths, turned) = (0, turned, paths);
            if (length == float.MaxValue)
                return;
            // Adds the next lane, because the player moves on.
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

    /// <summary>Returns the next lane, or -1. Ways to parking places are left out.</summary>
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

    /// <summary>Returns the nearest lane in this direction and its distance in metres.</summary>
    (int Path, float Away) NearestLane(Vector3 direction)
    {
        var (path, nearest) = (-1, float.MaxValue);
        foreach (ref readonly var place in CollectionsMarshal.AsSpan(roads.Places))
            if (Vector3.Dot(place.Direction, direction) > 0.3f
                && Vector3.DistanceSquared(place.Position, Place) is var away && away < nearest)
                (path, nearest) = (place.Path, away);
        return (path, MathF.Sqrt(nearest));
    }

    /// <summary>
    /// Fills the span with the lanes near the player, only those in the player's direction if the player moves. Returns their number.
    /// </summary>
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
