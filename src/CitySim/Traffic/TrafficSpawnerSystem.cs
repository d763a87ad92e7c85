using CitySim.Core;
using CitySim.Roads;
using CitySim.Traffic.Lanes;
using CitySim.Transit;

namespace CitySim.Traffic;

/// <summary>Keeps the wanted number of cars around the player. New cars appear where the player doesn't see it.</summary>
[UpdateIn<SpawnerGroup>]
public sealed class TrafficSpawnerSystem : GameSystem
{
    /// <summary>Number of random places that are tried for one car.</summary>
    const int MostTries = 200;

    /// <summary>Lowest speed of a driver as a share of the speed limit.</summary>
    const float SlowestDriver = 0.86f;

    /// <summary>Highest speed of a driver as a share of the speed limit.</summary>
    const float FastestDriver = 1.06f;

    /// <summary>Half the length in metres that a new car needs.</summary>
    const float HalfLength = 2.6f;

    /// <summary>Factor for the distance between cars that appear together.</summary>
    const float Apart = 4;

    /// <summary>Distance in metres from the middle of the longest car to a place where it stops.</summary>
    const float Longest = 6;

    /// <summary>Half the width in metres that a new car needs.</summary>
    const float HalfWidth = 1;

    readonly List<SpawnPlace> taken = [];
    Query cars = null!, all = null!, templates = null!;
    CarsOnPaths others = null!;
    TrafficChangeLaneSystem changes = null!;
    double nextSpawnTime;
    Pace pace;

    /// <summary>
    /// Puts a car of this kind on a path, even in view of the player. Returns <c>Entity.None</c> if the place is taken or there is no such
    /// kind.
    /// </summary>
    public Entity Put(string kind, in SpawnPlace place) => Put(FindTemplate((template, _) => template.Kind.Name == kind), place);

    /// <summary>Puts a car of the model with this number on a path in the same way.</summary>
    internal Entity Put(int model, in SpawnPlace place) => Put(FindTemplate((_, look) => look.Value == model), place);

    Entity Put(Entity template, in SpawnPlace place)
    {
        if (template.IsNone || !IsFree(place, World.Config<TrafficCarSpawnerConfig>().MinSpawnCarDistance))
            return Entity.None;
        var (pose, model, settings) = Describe(template, place);
        var car = World.Instantiate(template);
        World.Write<LocalTransform>(car) = pose;
        World.Write<PreviousTransform>(car) = new PreviousTransform(pose.Position, pose.Rotation);
        World.Write<CarModelComponent>(car) = model;
        World.Write<TrafficPathComponent>(car) = World.Single<RoadMap>().PathAt(place);
        World.Write<TrafficSettingsComponent>(car) = settings;
        return car;
    }

    /// <summary>Keeps a place free for something that another system puts there in this frame.</summary>
    internal void Reserve(int path, float progress) => taken.Add(new SpawnPlace(path, progress, default, default));

    /// <summary>Removes cars until at most this number remains. Cars that the player sees or hears stay.</summary>
    public void Thin(int most)
    {
        const float near = 40;
        if (World.CountOf<CullPointTag>() == 0)
            return;
        var center = World.CullPoint;
        var surplus = CountNear(center) - most;
        foreach (var rows in cars)
            foreach (var i in rows)
                if (surplus > 0 && rows.Read<LocalTransform>()[i].Position is var place
                    && Vector3.DistanceSquared(place, center) > near * near && !PoolEntitySystem.IsSeen(place))
                {
                    World.Switch<PooledEventTag>(rows.Entities[i], true);
                    surplus--;
                }
    }

    /// <summary>
    /// Removes all cars within this distance at once, parked ones as well, even in view of the player. Buses and trams stay.
    /// </summary>
    public void SendAway(Vector3 center, float distance)
    {
        foreach (var rows in all)
            foreach (var i in rows)
                if (Vector3.DistanceSquared(rows.Read<LocalTransform>()[i].Position, center) < distance * distance)
                    World.Switch<PooledEventTag>(rows.Entities[i], true);
    }

    protected override void OnCreate()
    {
        others = World.System<TrafficObstacleSystem>().Cars;
        changes = World.System<TrafficChangeLaneSystem>();
        Require<RoadMap>();
        Require<CullPointTag>();
        Require<Config<TrafficCarSpawnerConfig>>();
        Require(templates = Query().All<TrafficTemplate, TemplateTag>().None<TrainComponent, CarCapacityComponent>().WithTemplates());
        all = Query().All<TrafficTag, LocalTransform>().None<TrainComponent, TrafficWagonComponent, CarCapacityComponent>();
        // Parked cars and vehicles of public transport don't count.
        cars = Query().All<TrafficTag, HasDriverTag, LocalTransform>().None<TrainComponent, CarCapacityComponent>();
    }

    protected override void OnUpdate()
    {
        var center = World.CullPoint;
        var isNew = pace.IsNewAt(center);
        if (!isNew && Time.Now < nextSpawnTime)
            return;
        var config = World.Config<TrafficCarSpawnerConfig>();
        nextSpawnTime = Time.Now + pace.Note(center, config.SpawnDelay);
        var count = CountNear(center);
        var isStart = isNew || count == 0;
        var wanted = (int)(config.PreferableCount * Bustle.Cars);
        var missing = wanted - count;
        if (Bustle.Cars < 1)
            Thin(wanted);
        for (var left = isStart ? missing : Math.Min(missing, config.MaxSpawnCountByIteration); left > 0; left--)
        {
            var template = ChooseTemplate();
            if (Find(World.Read<TrafficTypeComponent>(template).TrafficGroup, config, isStart) is { } place)
                Spawn(template, place);
        }
        taken.Clear();
    }

    /// <summary>Returns the number of cars in the simulated area. Those beyond it are about to be removed.</summary>
    int CountNear(Vector3 center)
    {
        var cull = World.Config<CullConfig>();
        var count = 0;
        foreach (var rows in cars)
            foreach (var i in rows)
                if (cull.StateAt(Vector3.DistanceSquared(rows.Read<LocalTransform>()[i].Position, center)) != CullState.Culled)
                    count++;
        return count;
    }

    SpawnPlace? Find(TrafficGroupType group, TrafficCarSpawnerConfig config, bool isStart)
    {
        var roads = World.Single<RoadMap>();
        var places = roads.Places;
        var cull = World.Config<CullConfig>();
        var center = World.CullPoint;
        for (var i = 0; i < MostTries && places.Count > 0; i++)
        {
            var place = places[World.Random.Next(places.Count)];
            if (place.Chance < 1 && World.Random.NextSingle() >= place.Chance)
                continue;
            var distance = Vector3.Distance(place.Position, center);
            var state = cull.StateAt(distance * distance);
            if ((state == CullState.CloseToCamera || isStart && state == CullState.InViewOfCamera)
                && (roads.Graph.GetPathData(place.Path).TrafficGroup & group) != 0
                && IsFree(place, config.MinSpawnCarDistance, isStart ? 1 : Apart)
                && !others.WouldBrakeFor(SpeedAt(place), place.Path, place.Progress - HalfLength, roads.Distances,
                    World.Config<TrafficCarSettingsConfig>())
                && (isStart || pace.Allows(distance, cull.MaxDistance) || !PoolEntitySystem.IsSeen(place.Position)))
                return place;
        }
        return null;
    }

    /// <summary>
    /// Returns whether no other car is within this distance. Cars that appear in the same round don't know each other's speed, so their
    /// distance is <paramref name="apart"/> times as long.
    /// </summary>
    bool IsFree(in SpawnPlace place, float distance, float apart = 1)
    {
        if (changes.WasEntered(place.Path))
            return false;
        foreach (ref readonly var car in others.On(place.Path))
            if (MathF.Abs(car.Progress - place.Progress) < distance)
                return false;
        foreach (var other in taken)
            if (other.Path == place.Path && MathF.Abs(other.Progress - place.Progress) < distance * apart)
                return false;
        // Vehicles of players and other marked vehicles may stand on the road.
        return !CarMarker.IsAnyOn(place.Position, place.Direction * HalfLength, HalfWidth);
    }

    /// <summary>
    /// Returns the speed at which a new car already drives: that of its lane, unless it has to stop for others or at the next line.
    /// </summary>
    float SpeedAt(in SpawnPlace place)
    {
        var (roads, driving) = (World.Single<RoadMap>(), World.Config<TrafficCarSettingsConfig>());
        var limit = roads.Graph.GetRouteNodes(place.Path)[roads.Distances.NodeAfter(place.Path, place.Progress) - 1].SpeedLimit;
        var speed = new SpeedComponent { CurrentLimit = MathF.Min(limit, driving.MaxSpeed) * SlowestDriver };
        speed.Arrive(roads.Distances.Of(place.Path)[^1] - place.Progress - Longest, 0, driving);
        foreach (ref readonly var car in others.EverybodyOn(place.Path))
            if (car.Progress > place.Progress)
                speed.Arrive(car.Rear - place.Progress - Longest - limit * driving.Headway, car.Speed, driving);
        return speed.CurrentLimit;
    }

    void Spawn(Entity template, in SpawnPlace place)
    {
        taken.Add(place);
        var (pose, model, settings) = Describe(template, place);
        var commands = Commands<EndInitializationCommands>();
        var car = commands.Instantiate(template);
        commands.Set(car, pose);
        commands.Set(car, new PreviousTransform(pose.Position, pose.Rotation));
        commands.Set(car, model);
        commands.Set(car, World.Single<RoadMap>().PathAt(place));
        commands.Set(car, settings);
        commands.Set(car, new SpeedComponent { Value = SpeedAt(place) });
    }

    /// <summary>Returns pose, paint and random driving style of a new car.</summary>
    (LocalTransform, CarModelComponent, TrafficSettingsComponent) Describe(Entity template, in SpawnPlace place)
    {
        var paints = World.Read<TrafficTemplate>(template).Kind.Paints;
        var rotation = Quaternion.CreateFromYawPitchRoll(MathF.Atan2(place.Direction.X, place.Direction.Z), 0, 0);
        var model = World.Read<CarModelComponent>(template) with { Paint = paints[World.Random.Next(paints.Length)] };
        var settings = World.Read<TrafficSettingsComponent>(template);
        settings.Haste = float.Lerp(SlowestDriver, FastestDriver, World.Random.NextSingle());
        settings.Acceleration *= settings.Haste * settings.Haste;
        return (new LocalTransform(place.Position, rotation), model, settings);
    }

    Entity FindTemplate(Func<TrafficTemplate, CarModelComponent, bool> isWanted)
    {
        foreach (var rows in templates)
            foreach (var i in rows)
                if (isWanted(rows.Read<TrafficTemplate>()[i], rows.Read<CarModelComponent>()[i]))
                    return rows.Entities[i];
        return Entity.None;
    }

    /// <summary>Returns a random template, weighted by how often each kind appears.</summary>
    internal Entity ChooseTemplate()
    {
        var sum = 0f;
        foreach (var rows in templates)
            foreach (var i in rows)
                sum += rows.Read<TrafficTemplate>()[i].Kind.Weight;
        var drawn = World.Random.NextSingle() * sum;
        var chosen = Entity.None;
        foreach (var rows in templates)
            foreach (var i in rows)
                if (drawn >= 0)
                {
                    chosen = rows.Entities[i];
                    drawn -= rows.Read<TrafficTemplate>()[i].Kind.Weight;
                }
        return chosen;
    }
}
