using CitySim.Core;
using CitySim.Roads;

namespace CitySim.Traffic;

/// <summary>
/// Decides which cars may enter a crossroad. A car waits for its light, for cars that cross its way, and until there is space behind the
/// crossroad, so nobody stops in the middle. Higher priority goes first, then cars from the right, then the longest wait, so no two cars
/// wait for each other.
/// </summary>
[UpdateIn<TrafficSimulationGroup>, After<TrafficObstacleSystem>]
public sealed class TrafficCrossingSystem : GameSystem
{
    /// <summary>Seconds of waiting after which a car's priority rises by one, so that it gets its turn beside an endless stream.</summary>
    const double Patience = 8;

    /// <summary>
    /// Seconds of waiting after which people who are about to cross the street let a car go first, and drivers a marked vehicle.
    /// </summary>
    const double Politeness = 12;

    /// <summary>Seconds of waiting for space behind the crossroad after which a car looks for another route.</summary>
    const double NextIdea = 10;

    /// <summary>Seconds between two attempts of a waiting car to find another route.</summary>
    const double IdeaPause = 2;

    /// <summary>Greatest width of a crossroad in metres.</summary>
    const float Crossroad = 40;

    /// <summary>
    /// Seconds of driving before a crossroad within which a marked vehicle keeps others from crossing its way. They need about that long to
    /// cross it.
    /// </summary>
    const float Foresight = 5;

    /// <summary>Seconds for which others wait for a marked vehicle that stands and could go.</summary>
    const double Courtesy = 3;

    /// <summary>Distance in metres from the line before a crossroad to the far side of its crosswalk.</summary>
    const float Crosswalk = 5;

    readonly List<Request> requests = [];
    readonly List<Outsider> outsiders = [];
    Query cars = null!;
    CarsOnPaths on = null!;

    /// <summary>For each path, the number of cars that may enter it but haven't reached it yet.</summary>
    int[] coming = [];

    /// <summary>For each path, whether a car that goes first is waiting to enter it.</summary>
    bool[] claimed = [];

    /// <summary>
    /// For each lane behind a crossroad, whether it is kept free for a vehicle that has waited long, such as a bus that needs much space.
    /// </summary>
    bool[] reserved = [];

    /// <summary>For each path, whether its first driver has waited so long that people at the kerb let the car go.</summary>
    bool[] letGo = [];

    /// <summary>For each path, the number of its last request, counted from 1; 0 if there is none.</summary>
    int[] lastFor = [];
    /// <summary>For each request, the number of the previous request for the same path; 0 if there is none.</summary>
    readonly List<int> before = [];

    readonly record struct Request(Entity Car, int Path, double Since, double Rank, bool IsFull);

    /// <summary>
    /// A way through a crossroad that a marked vehicle takes or may take. <c>Rear</c> is the place of its rear along the path. Cars on
    /// paths with a higher priority don't wait for it.
    /// </summary>
    readonly record struct Outsider(int Path, float Rear, int Priority);

    /// <summary>Returns whether people at the kerb let a car go that wants to enter the path through a crossroad.</summary>
    internal bool IsLetGo(int path) => path < letGo.Length && letGo[path];

    /// <summary>
    /// Lets a car enter the crossroad ahead if that is free, even if something else still stands between the car and the line. Returns
    /// whether it may.
    /// </summary>
    internal bool LetIn(Entity car)
    {
        var roads = World.Single<RoadMap>();
        var path = World.Read<TrafficPathComponent>(car).NextGlobalPathIndex;
        ref var crossing = ref World.Write<TrafficCrossingComponent>(car);
        if (crossing.Allowed == path)
            return true;
        var view = new CrossingViewJob { World = World, Roads = roads, On = on, Config = World.Config<TrafficCarSettingsConfig>() };
        if (!LightAllows(roads, path) || IsPromised(roads, path) || IsInWayOfOutsider(roads, path)
            || !view.FirstInside(path, 0, 0).IsNone || !view.HasSpaceBehind(path, World.Read<BoundsComponent>(car).Extents.Z, out _))
            return false;
        coming[path]++;
        crossing.Allowed = path;
        return true;
    }

    /// <summary>Returns whether a car is about to enter the path through a crossroad.</summary>
    internal bool IsComing(int path) => path < coming.Length && coming[path] > 0;

    protected override void OnCreate()
    {
        on = World.System<TrafficObstacleSystem>().Cars;
        Require<RoadMap>();
        Require<Config<TrafficCarSettingsConfig>>();
        Require(cars = Query().All<TrafficTag, TrafficPathComponent, TrafficCrossingComponent>());
    }

    protected override void OnUpdate()
    {
        var roads = World.Single<RoadMap>();
        if (coming.Length != roads.Graph.Count)
            (coming, claimed, reserved, letGo, lastFor) = (new int[roads.Graph.Count], new bool[roads.Graph.Count],
                new bool[roads.Graph.Count], new bool[roads.Graph.Count], new int[roads.Graph.Count]);
        Array.Clear(coming);
        Array.Clear(claimed);
        Array.Clear(reserved);
        Array.Clear(letGo);
        FindOutsiders(roads);
        Collect(roads);
        requests.Sort(static (a, b) => a.Rank != b.Rank ? b.Rank.CompareTo(a.Rank) : a.Car.Index.CompareTo(b.Car.Index));
        for (var i = 0; i < requests.Count; i++)
        {
            ref var last = ref lastFor[requests[i].Path];
            before.Add(last);
            last = i + 1;
        }
        foreach (var request in requests)
            Decide(roads, request);
        foreach (var request in requests)
            lastFor[request.Path] = 0;
        before.Clear();
        requests.Clear();
    }

    void Collect(RoadMap roads)
    {
        var config = World.Config<TrafficCarSettingsConfig>();
        Parallel(cars, new CrossingViewJob { World = World, Roads = roads, On = on, Config = config });
        foreach (var rows in cars)
        {
            var paths = rows.Read<TrafficPathComponent>();
            var crossings = rows.Write<TrafficCrossingComponent>();
            foreach (var i in rows)
                if (crossings[i].View.IsConcerned)
                    Ask(roads, rows, i, paths[i].NextGlobalPathIndex,
                        config.ShortestStop(rows.Read<SpeedComponent>()[i].Value), ref crossings[i]);
        }
    }

    void Ask(RoadMap roads, in Rows rows, int row, int next, float shortestStop, ref TrafficCrossingComponent crossing)
    {
        ref readonly var view = ref crossing.View;
        // If the car in front at the same line may not enter, this one can't either.
        if (!view.Ahead.IsNone && World.Read<TrafficCrossingComponent>(view.Ahead).Allowed < 0)
        {
            crossing.Allowed = -1;
            return;
        }
        letGo[next] |= crossing.Since > 0 && Time.Now - crossing.Since > Politeness;
        var (isGreen, waitsForPeople) = (LightAllows(roads, next), WaitsForPeople(rows, row, view.ToLine));
        if (crossing.Allowed >= 0 && !waitsForPeople
            && (view.ToLine < shortestStop || isGreen && !IsInWayOfOutsider(roads, next)))
        {
            coming[next]++;
            return;
        }
        crossing.Allowed = -1;
        if (!view.IsNear)
            return;
        if (crossing.Since == 0)
            crossing.Since = Time.Now;
        if (isGreen && !waitsForPeople)
            requests.Add(new Request(rows.Entities[row], next, crossing.Since,
                roads.Graph.GetPathData(next).Priority + Math.Floor((Time.Now - crossing.Since) / Patience), view.IsFull));
    }

    /// <summary>Returns whether the car stands before people on the crosswalk at its line. Others go first then.</summary>
    static bool WaitsForPeople(in Rows rows, int row, float toLine) =>
        rows.Read<SpeedComponent>()[row].Value == 0 && rows.Read<TrafficNpcObstacleComponent>()[row].Gap < toLine + Crosswalk;

    void Decide(RoadMap roads, in Request request)
    {
        ref var crossing = ref World.Write<TrafficCrossingComponent>(request.Car);
        if (IsReserved(roads, request.Path))
            return;
        if (request.IsFull)
        {
            crossing.Blocker = crossing.View.Behind;
            if (Time.Now - request.Since > Patience * 2)
                foreach (var behind in roads.Graph.GetConnectedPaths(request.Path))
                    reserved[behind] = true;
            if (Time.Now - request.Since > NextIdea && Time.Now >= crossing.NextIdea)
            {
                crossing.NextIdea = Time.Now + IdeaPause;
                World.Switch<TrafficNextTrafficNodeRequestTag>(request.Car, true);
            }
            return;
        }
        crossing.Blocker = Entity.None;
        if (HasOtherOnTheRight(roads, request))
            return;
        var isPromised = IsPromised(roads, request.Path) || IsInWayOfOutsider(roads, request.Path);
        crossing.Blocker = isPromised ? Entity.None : crossing.View.Inside;
        if (isPromised || !crossing.Blocker.IsNone)
        {
            claimed[request.Path] = true;
            return;
        }
        coming[request.Path]++;
        crossing.Allowed = request.Path;
    }

    bool IsReserved(RoadMap roads, int path)
    {
        foreach (var behind in roads.Graph.GetConnectedPaths(path))
            if (reserved[behind])
                return true;
        return false;
    }

    /// <summary>
    /// Returns whether an equal request comes from the right. Four cars can block each other like this, until the first one's priority
    /// rises.
    /// </summary>
    bool HasOtherOnTheRight(RoadMap roads, in Request request)
    {
        var own = roads.PlaceAt(request.Path, 0);
        foreach (var meeting in roads.Distances.MeetingsOf(request.Path))
        {
            if (lastFor[meeting.Path] == 0 || meeting.Path == request.Path)
                continue;
            var place = roads.PlaceAt(meeting.Path, 0);
            var way = place.Position - own.Position;
            // Cars from the opposite direction and those that turn off alongside don't count as coming from the right.
            if (way.LengthSquared() >= Crossroad * Crossroad || MathF.Abs(Vector3.Dot(place.Direction, own.Direction)) >= 0.5f
                || Vector3.Dot(way, new Vector3(own.Direction.Z, 0, -own.Direction.X)) <= 1)
                continue;
            for (var i = lastFor[meeting.Path]; i > 0; i = before[i - 1])
                if (requests[i - 1].Rank == request.Rank && !requests[i - 1].IsFull)
                    return true;
        }
        return false;
    }

    /// <summary>Returns whether a car on a conflicting path has permission to enter or goes first.</summary>
    bool IsPromised(RoadMap roads, int path)
    {
        foreach (var meeting in roads.Distances.MeetingsOf(path))
            if (coming[meeting.Path] > 0 || claimed[meeting.Path])
                return true;
        return false;
    }

    /// <summary>Finds the ways of all marked vehicles that are about to drive through a crossroad or already do.</summary>
    void FindOutsiders(RoadMap roads)
    {
        const float along = 0.7f;
        outsiders.Clear();
        foreach (ref readonly var marked in on.Marked)
        {
            if (marked.Facing < along)
                continue;
            if (roads.Graph.GetPathData(marked.Path).EntersCrossroad)
            {
                if (marked.Marker.Rest.Seconds > Courtesy || !IsLikelyWay(roads, marked))
                    continue;
                outsiders.Add(new Outsider(marked.Path, marked.Car.Rear, int.MaxValue));
            }
            FindCrossroad(roads, marked, marked.Path, roads.Distances.Of(marked.Path)[^1] - marked.Car.Front);
        }
    }

    /// <summary>
    /// Returns whether no other path through the crossroad fits the vehicle better. Where paths begin together, the one with the highest
    /// priority counts, which leads straight on.
    /// </summary>
    bool IsLikelyWay(RoadMap roads, in MarkedOnPath marked)
    {
        foreach (ref readonly var other in on.Marked)
            if (other.Marker == marked.Marker && roads.Graph.GetPathData(other.Path).EntersCrossroad && Fit(other) > Fit(marked))
                return false;
        return true;

        float Fit(in MarkedOnPath marked) => marked.Facing * 20 + roads.Graph.GetPathData(marked.Path).Priority;
    }

    /// <summary>
    /// Adds the ways through the next crossroad if the vehicle is close and may drive. <paramref name="toEnd"/> is the distance in metres
    /// from its front to the end of the path.
    /// </summary>
    void FindCrossroad(RoadMap roads, in MarkedOnPath marked, int path, float toEnd)
    {
        if (toEnd > CrossingViewJob.Notice + marked.Car.Speed * Foresight)
            return;
        foreach (var next in roads.Graph.GetConnectedPaths(path))
            if (roads.Graph.GetPathData(next) is { EntersCrossroad: true, Priority: var priority, Light: var light })
            {
                var waited = marked.Marker.Rest.Seconds;
                var hasWaitedLong = waited > Politeness && !marked.Marker.IsLeft;
                letGo[next] |= hasWaitedLong;
                var isLetIn = light < 0 && hasWaitedLong && waited % Politeness < Courtesy * 2;
                if (LightAllows(roads, next) && (waited < Courtesy || isLetIn || !LightAllowed(roads, next)))
                    outsiders.Add(new Outsider(next, float.NegativeInfinity, isLetIn ? int.MaxValue : priority));
            }
            else if (roads.Graph.GetPathData(next).Lane < 0)
                FindCrossroad(roads, marked, next, toEnd + roads.Distances.Of(next)[^1]);
    }

    /// <summary>Returns whether a car on this path would cross the way of a marked vehicle that goes first.</summary>
    bool IsInWayOfOutsider(RoadMap roads, int path)
    {
        foreach (var outsider in outsiders)
            if (outsider.Priority >= roads.Graph.GetPathData(path).Priority)
                foreach (var meeting in roads.Distances.MeetingsOf(path))
                    if (meeting.Path == outsider.Path && outsider.Rear < meeting.End)
                        return true;
        return false;
    }

    /// <summary>Returns whether the light before the path was already green when a driver who waited there could have seen it.</summary>
    static bool LightAllowed(RoadMap roads, int path) =>
        roads.Graph.GetPathData(path).Light is var light
        && (light < 0 || roads.Graph.StateOf(light, Time.Now - Courtesy) == LightState.Green);

    internal static bool LightAllows(RoadMap roads, int path) => roads.Graph.LightOf(path) is LightState.Green or LightState.Uninitialized;
}
