using CitySim.Roads;
using CitySim.Traffic;

namespace CitySim.Transit;

/// <summary>
/// Keeps buses and trams on the lines around the player. New ones appear with passengers where the player doesn't see it.
/// </summary>
[UpdateIn<SpawnerGroup>, Before<TrafficSpawnerSystem>]
public sealed class TrafficPublicSpawnerSystem : GameSystem
{
    /// <summary>Number of random places that are tried for one vehicle.</summary>
    const int MostTries = 60;

    /// <summary>Least distance in metres to other vehicles.</summary>
    const float Room = 4;

    readonly List<Vector3> others = [];

    /// <summary>Ids of the lines for which no place was found once, so that a fault is reported only once.</summary>
    readonly HashSet<int> looked = [];

    Query routes = null!, vehicles = null!, templates = null!;
    CarsOnPaths cars = null!;
    double spawnTime;

    protected override void OnCreate()
    {
        cars = World.System<TrafficObstacleSystem>().Cars;
        Require<RoadMap>();
        Require<CullPointTag>();
        Require<Config<TrafficPublicSettingsConfig>>();
        Require(routes = Query().All<TrafficPublicRouteSettings, Buffer<FixedRouteNodeElement>>());
        Require(templates = Query().All<TrafficTemplate, TrafficFixedRouteComponent, TemplateTag>().WithTemplates());
        vehicles = Query().All<TrafficFixedRouteComponent, LocalTransform>();
    }

    protected override void OnUpdate()
    {
        if (Time.Now < spawnTime)
            return;
        // The first vehicles may appear anywhere, because the player doesn't see the city yet.
        var isStart = spawnTime == 0;
        spawnTime = Time.Now + World.Config<TrafficPublicSettingsConfig>().SpawnFrequency;
        while (FindAny(isStart) is var (template, route, place))
        {
            Spawn(template, route, place);
            if (!isStart)
                return;
        }
    }

    (Entity Template, Entity Route, PlaceOnRoute Place)? FindAny(bool isStart)
    {
        foreach (var rows in routes)
            foreach (var i in rows)
            {
                var settings = rows.Read<TrafficPublicRouteSettings>()[i];
                FindOthers(rows.Entities[i]);
                if (others.Count < settings.MaxVehicleCount && TemplateFor(settings) is { IsNone: false } template
                    && Find(rows.Read<Buffer<FixedRouteNodeElement>>()[i].Span, settings, template, isStart) is { } place)
                    return (template, rows.Entities[i], place);
            }
        return null;
    }

    void FindOthers(Entity route)
    {
        others.Clear();
        foreach (var rows in vehicles)
            foreach (var i in rows)
                if (rows.Read<TrafficFixedRouteComponent>()[i].RouteEntity == route)
                    others.Add(rows.Read<LocalTransform>()[i].Position);
    }

    Entity TemplateFor(in TrafficPublicRouteSettings line)
    {
        var first = Entity.None;
        foreach (var rows in templates)
            foreach (var i in rows)
                if (World.Has<TrainComponent>(rows.Entities[i]) == (line.TrafficPublicType == Roads.Records.RouteType.Tram))
                {
                    if (rows.Read<TrafficTemplate>()[i].Kind.Name == line.Vehicle)
                        return rows.Entities[i];
                    first = first.IsNone ? rows.Entities[i] : first;
                }
        return first;
    }

    PlaceOnRoute? Find(ReadOnlySpan<FixedRouteNodeElement> way, in TrafficPublicRouteSettings settings, Entity template, bool isStart)
    {
        var roads = World.Single<RoadMap>();
        var cull = World.Config<CullConfig>();
        var center = World.CullPoint;
        var half = World.Read<BoundsComponent>(template).Extents.Z;
        var behind = half;
        if (World.TryRead<Buffer<TrafficWagonElement>>(template, out var wagons))
            foreach (var wagon in wagons.Span)
                behind += World.Read<TrainComponent>(wagon.Entity).WagonOffset;
        for (var i = 0; i < MostTries; i++)
        {
            var node = World.Random.Next(way.Length);
            var path = way[node].PathKey;
            if (!roads.Graph.IsLoaded(path))
                continue;
            var place = new PlaceOnRoute(node, World.Random.NextSingle() * roads.Distances.Of(path)[^1]);
            // The whole vehicle has to stand on one road and before its stop.
            if (roads.Graph.GetPathData(path).EntersCrossroad || place.Progress < behind + Room
                || place.Progress > (way[node].HasStop ? way[node].StopProgress : roads.Distances.Of(path)[^1]) - half - Room
                || roads.Graph.IsBeside(path, way[(node + 1) % way.Length].PathKey)
                && place.Progress > roads.Distances.Of(path)[^1] - PathGraph.RoomForChange)
                continue;
            var position = place.Position(way, roads);
            var state = cull.StateAt(Vector3.DistanceSquared(position, center));
            if ((isStart ? state != CullState.Culled : state == CullState.CloseToCamera && !PoolEntitySystem.IsSeen(position))
                && IsFree(path, place.Progress - behind - Room, place.Progress + half + Room)
                    && IsApart(position, settings.PreferredIntervalDistance))
                return place;
        }
        if (looked.Add(settings.Id) && !HasRoom(way, roads, behind + half + 2 * Room))
            Log.Error($"No road of line {settings.Id} is long enough for its vehicles, so the line isn't served.");
        return null;
    }

    /// <summary>Returns whether some road of the route is long enough. Roads that aren't loaded yet count as long enough.</summary>
    static bool HasRoom(ReadOnlySpan<FixedRouteNodeElement> way, in RoadMap roads, float length)
    {
        foreach (ref readonly var element in way)
            if (!roads.Graph.IsLoaded(element.PathKey)
                || !roads.Graph.GetPathData(element.PathKey).EntersCrossroad && roads.Distances.Of(element.PathKey)[^1] > length)
                return true;
        return false;
    }

    /// <summary>
    /// Returns whether a vehicle can stand on this part of the path without forcing others to brake hard, also in the lane beside a stop.
    /// </summary>
    bool IsFree(int path, float from, float to)
    {
        var distances = World.Single<RoadMap>().Distances;
        foreach (ref readonly var car in cars.On(path))
            if (car.Front > from && car.Rear < to)
                return false;
        return !cars.WouldBrakeFor(0, path, from, distances, World.Config<TrafficCarSettingsConfig>())
            && (distances.LaneUnder(path) is not { Lane: >= 0 } share || IsFree(share.Lane, from + share.Shift, to + share.Shift));
    }

    bool IsApart(Vector3 position, float distance)
    {
        foreach (var other in others)
            if (Vector3.DistanceSquared(other, position) < distance * distance)
                return false;
        return true;
    }

    void Spawn(Entity template, Entity route, PlaceOnRoute place)
    {
        var roads = World.Single<RoadMap>();
        var way = World.Read<Buffer<FixedRouteNodeElement>>(route).Span;
        var start = roads.PlaceAt(way[place.Node].PathKey, place.Progress);
        var rotation = Quaternion.CreateFromYawPitchRoll(MathF.Atan2(start.Direction.X, start.Direction.Z), 0, 0);
        var capacity = World.Read<CarCapacityComponent>(template);
        capacity.AvailableCapacity = World.Random.Next(capacity.MaxCapacity / 3, capacity.MaxCapacity);
        var vehicle = World.Instantiate(template);
        var middle = start.Progress;
        Reserve(start.Path, middle);
        if (World.TryRead<Buffer<TrafficWagonElement>>(vehicle, out var wagons))
            foreach (var wagon in wagons.Span)
                Reserve(start.Path, middle -= World.Read<TrainComponent>(wagon.Entity).WagonOffset);
        World.Write<LocalTransform>(vehicle) = new LocalTransform(start.Position, rotation);
        World.Write<PreviousTransform>(vehicle) = new PreviousTransform(start.Position, rotation);
        World.Write<CarCapacityComponent>(vehicle) = capacity;
        World.Write<TrafficPathComponent>(vehicle) = roads.PathAt(start);
        World.Write<TrafficFixedRouteComponent>(vehicle) =
            new TrafficFixedRouteComponent { RouteEntity = route, RouteNodeIndex = place.Node };
        if (World.Has<TrainComponent>(vehicle))
            World.System<RailSimpleMovementSystem>().Join(vehicle);
    }

    /// <summary>Keeps cars from appearing here in the same frame, also in the lane beside a stop.</summary>
    void Reserve(int path, float progress)
    {
        var spawner = World.System<TrafficSpawnerSystem>();
        spawner.Reserve(path, progress);
        if (World.Single<RoadMap>().Distances.LaneUnder(path) is { Lane: >= 0 } share)
            spawner.Reserve(share.Lane, progress + share.Shift);
    }
}
