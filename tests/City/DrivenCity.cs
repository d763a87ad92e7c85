/*
 * Builds a small simulated city for tests and steps it by hand, so that a test decides when time
 * passes. The constructor bakes the road network into an entity world, sets the spawning limits
 * and starts the traffic; ground, people, single cars and a player's vehicle are added by separate
 * calls. Run then advances the manual clock and steps the game loop frame by frame, and the
 * counting methods read positions and speeds straight from the entities. An exception that reaches
 * the log during a frame is kept and thrown again by Run, so a failing system also fails the test.
 */
using System.Numerics;
using City.Traffic;
using CitySim.Core;
using CitySim.Crowd;
using CitySim.Roads;
using CitySim.Roads.Baking;
using CitySim.Roads.Records;
using CitySim.Roads.Streaming;
using CitySim.Traffic;
using CitySim.Traffic.Parking;
using CitySim.Transit;
using Core;
using Engine;
using Engine.Drawing;
using Engine.Entities;
using Engine.Physics;

namespace CityTests;

/// <summary>
/// The traffic of a city in frames that tests run by hand, with one physics step each. Cars live within reach of the player's camera, or
/// everywhere if there is no reach.
/// </summary>
public sealed class DrivenCity : IDisposable
{
    public const float Step = 0.04f;

    /// <summary>
    /// Weights 9 and 1 belong to the two kinds for ordinary traffic, the rest have 0. The tram
    /// names its second wagon by the Name of another entry, so both strings must change together;
    /// its offset of 9.2 exceeds the wagon length of 8.9 by 0.3.
    /// </summary>
    static readonly CarKind[] kinds =
    [
        new() { ConfigId = 1, Size = new(1.8f, 1.4f, 4.4f), Center = new(0, 0.7f, 0), Axles = [1.3f, -1.3f],
            WheelSide = 0.7f, Weight = 9, Paints = [Color32.Rgb(0)] },
        new() { Name = "Lorry", Size = new(2.3f, 3, 8), Center = new(0, 1.5f, 0), Axles = [2.4f, -2.4f],
            WheelSide = 0.9f, Weight = 1, Paints = [Color32.Rgb(0)] },
        new() { Size = new(1.8f, 1.4f, 4.4f), Center = new(0, 0.7f, 0), Axles = [1.3f, -1.3f], WheelSide = 0.7f,
            Weight = 0, Paints = [Color32.Rgb(0)], Group = TrafficGroupType.Police },
        new()
        {
            Name = "Bus", Size = new(2.5f, 3, 11.2f), Center = new(0, 1.5f, 0), WheelSide = 1, Axles = [3.35f, -2.9f],
            Weight = 0, Paints = [Color32.Rgb(0)], Capacity = 30, Doors = [new(1.8f, 0, 0)],
            Group = TrafficGroupType.PublicTransport,
        },
        new()
        {
            Name = "Tram", Size = new(2.4f, 3, 8.9f), Center = new(0, 1.5f, 0), Axles = [2.4f, -2.4f], Weight = 0,
            Paints = [Color32.Rgb(0)], Capacity = 60, Doors = [new(1.8f, 0, 0)],
            Group = TrafficGroupType.Tram, Bogie = 2.4f, Wagon = "TramRear", WagonOffset = 9.2f,
        },
        new()
        {
            Name = "TramRear", Size = new(2.4f, 3, 8.9f), Center = new(0, 1.5f, 0), Axles = [2.4f, -2.4f],
            Weight = 0, Paints = [Color32.Rgb(0)], Group = TrafficGroupType.Tram,
            Bogie = 2.4f,
        },
        new()
        {
            Name = "Shuttle", Size = new(2.2f, 2.8f, 7), Center = new(0, 1.4f, 0), WheelSide = 0.9f, Axles = [2, -2],
            Weight = 0, Paints = [Color32.Rgb(0)], Capacity = 12, Doors = [new(1.8f, 0, 0)],
            Group = TrafficGroupType.PublicTransport,
        },
        new() { Name = "Taxi", Size = new(1.8f, 1.4f, 4.4f), Center = new(0, 0.7f, 0), Axles = [1.3f, -1.3f], WheelSide = 0.7f,
            Weight = 0, Paints = [Color32.Rgb(0)] },
    ];

    readonly ManualClock clock = new();
    readonly GameLoop loop;
    SceneObject? ground;
    /// <summary>
    /// First exception seen in the log. It is not reset, so each later Run of at least one frame
    /// throws again.
    /// </summary>
    Exception? fault;

    /// <summary>
    /// The order matters: change edits the network before it is baked, and Graph can only be read
    /// once baking has put it into the world. If a world is passed in, usesWorkers has no effect,
    /// and Dispose disposes of that world too.
    /// </summary>
    public DrivenCity(int size, int cars, bool usesWorkers = true, float reach = 10_000,
        Action<RoadNetwork>? change = null, bool hasLines = false, bool streams = false,
        RoadNetwork? network = null, EntityWorld? world = null)
    {
        loop = new GameLoop(clock);
        World = world ?? new EntityWorld(typeof(TrafficTag).Assembly) { UsesWorkers = usesWorkers };
        network ??= TrafficPlan.Make(size);
        change?.Invoke(network);
        var sections = streams ? RoadBaker.BakeSections(network, World, static fault => throw new InvalidDataException(fault)) : [];
        if (!streams)
            RoadBaker.Bake(network, World, static fault => throw new InvalidDataException(fault));
        World.SetConfig(new CullConfig { MaxDistance = reach, VisibleDistance = reach / 2 });
        World.SetConfig(new TrafficParkingConfig { ParkedShare = 0 });
        World.SetConfig(new TrafficCarSpawnerConfig { PreferableCount = cars, MinSpawnCarDistance = 9 });
        TrafficInitializer.Initialize(World, new RoadMap(Graph), kinds);
        if (hasLines)
            TrafficPublicInitializer.Initialize(World);
        if (streams)
            LoadRoads(sections);
        Simulation = new SimulationLoop(World);
        Cars = World.Query().All<TrafficTag>();
        // Subscribed last, so exceptions logged during construction are not kept for Run.
        Log.Written += Note;
    }

    public EntityWorld World { get; }

    public SimulationLoop Simulation { get; }

    public PathGraph Graph => World.Single<PathGraphReference>().Graph;

    public Query Cars { get; }

    public float FrameLength { get; set; } = Step;

    /// <summary>Adds a ground for wheels, and lets physics move solid cars.</summary>
    public void PaveAll()
    {
        // The ground box is 1 high with its middle at -0.5, so its top lies at height 0. It
        // reaches 1000 to each side of the origin.
        PhysicsWorld.RunIn(loop);
        ground = new SceneObject("ground");
        (ground.Add<BoxCollider>().Size, ground.Get<BoxCollider>()!.Center) = (new(2000, 1, 2000), new(0, -0.5f, 0));
    }

    /// <summary>Puts a standing car onto a path, which it will leave for the next one.</summary>
    public Entity Put(int path, float progress, int next = -1, int model = 0)
    {
        var place = World.Single<RoadMap>().PlaceAt(path, progress);
        // Stays Entity.None if no template has this model; if several have it, the last one found
        // wins.
        var template = Entity.None;
        foreach (var rows in World.Query().All<TrafficTemplate, TemplateTag, CarModelComponent>().WithTemplates())
            foreach (var i in rows)
                if (rows.Read<CarModelComponent>()[i].Value == model)
                    template = rows.Entities[i];
        var car = World.Instantiate(template);
        // Heading is measured from the Z axis towards X: direction (0, 0, 1) gives 0 and (1, 0, 0)
        // gives a quarter turn.
        Move(car, place.Position, MathF.Atan2(place.Direction.X, place.Direction.Z));
        World.Write<TrafficPathComponent>(car) = World.Single<RoadMap>().PathAt(place) with { NextGlobalPathIndex = next };
        // Without a given next path the request is switched on, so that one gets chosen; with one,
        // it is off and the choice of the caller stands.
        World.Switch<TrafficNextTrafficNodeRequestTag>(car, next < 0);
        return car;
    }

    /// <summary>
    /// Writes the previous transform as well, so that the jump does not look like a movement from
    /// the old place within one frame.
    /// </summary>
    public void Move(Entity car, Vector3 place, float heading)
    {
        var rotation = Quaternion.CreateFromYawPitchRoll(heading, 0, 0);
        World.Write<LocalTransform>(car) = new LocalTransform(place, rotation);
        World.Write<PreviousTransform>(car) = new PreviousTransform(place, rotation);
    }

    /// <summary>Puts a car onto a parking place, from which it drives off again after its stay.</summary>
    public Entity Park(int place)
    {
        var way = Graph.Places[place].WayIn;
        // The last distance of the way in is its full length, so the car stands at the end of that
        // path.
        var car = Put(way, World.Single<RoadMap>().Distances.Of(way)[^1]);
        World.Write<TrafficParkingComponent>(car) = new TrafficParkingComponent(place);
        World.Switch<TrafficParkingComponent>(car, true);
        return car;
    }

    /// <summary>
    /// Puts a vehicle that a player moves onto a path, turned by an angle in degrees. The test moves it with <see cref="Drive"/> and
    /// removes it.
    /// </summary>
    public RigidBody PutPlayer(int path, float progress, float turn = 0)
    {
        // Created inactive and switched on only after collider, body and marker are attached, so
        // that it never takes part half built.
        var (place, car) = (World.Single<RoadMap>().PlaceAt(path, progress), new SceneObject("player", active: false));
        car.Transform.SetPose(place.Position,
            Quaternion.CreateFromYawPitchRoll(MathF.Atan2(place.Direction.X, place.Direction.Z) + turn * Angles.ToRadians, 0, 0));
        (car.Add<BoxCollider>().Center, car.Get<BoxCollider>()!.Size) = (new Vector3(0, 0.7f, 0), new Vector3(1.8f, 1.4f, 4.4f));
        var body = car.Add<RigidBody>();
        body.IsKinematic = true;
        car.Add<CarMarker>();
        car.IsActive = true;
        return body;
    }

    /// <summary>Moves the player's vehicle to this place on a path during the next frame.</summary>
    public void Drive(RigidBody player, int path, float progress)
    {
        // The heading comes from the path alone, so a turn given to PutPlayer is lost with the
        // first call.
        var place = World.Single<RoadMap>().PlaceAt(path, progress);
        player.MoveTo(place.Position, Quaternion.CreateFromYawPitchRoll(MathF.Atan2(place.Direction.X, place.Direction.Z), 0, 0));
    }

    /// <summary>Adds people within reach, in metres, of the camera. The default covers the whole city.</summary>
    public void AddPeople(int count, float talking = 0.04f, float reach = 10_000)
    {
        World.SetConfig(new PedestrianSpawnerConfig
            { MinPedestrianCount = count, MaxDistance = reach, TalkingPedestrianSpawnChance = talking });
        PedestrianInitializer.Initialize(World,
            new CrowdCatalogue { Figures = [new CrowdFigure { Outfits = [new()] }], Colors = [default] });
    }

    void LoadRoads(RoadSection[] sections)
    {
        var streaming = World.System<TrafficRoadStreamingSystem>();
        // Save and load each section, because the game also reads them from files.
        var read = sections.Select(static section =>
        {
            using var file = new EntityWorld();
            file.Add(file.Create(), section);
            return Task.FromResult<RoadSection?>(RoadSections.Read(new EntityScene(file.Save())));
        }).ToArray();
        // The tasks are already completed, so a section is available at once, and its number is
        // its index in the baked array.
        streaming.Source = section => read[section];
        streaming.Follow(int.MaxValue);
    }

    /// <summary>Returns the place of the car that has the most other cars within the given distance in metres.</summary>
    public Vector3 Busiest(float distance)
    {
        var places = new List<Vector3>();
        foreach (var rows in Cars)
            foreach (var i in rows)
                places.Add(rows.Read<LocalTransform>()[i].Position);
        // Each car also counts itself, which adds one to all and leaves the order as it is. Throws
        // if there are no cars.
        return places.MaxBy(place => places.Count(other => Vector3.Distance(place, other) < distance));
    }

    public int CountDriving()
    {
        var count = 0;
        foreach (var rows in Cars)
            foreach (var i in rows)
                if (rows.Read<SpeedComponent>()[i].Value > 0.5f)
                    count++;
        return count;
    }

    /// <summary>Counts people who are inside a moving car.</summary>
    public int CountInCars()
    {
        var count = 0;
        foreach (var people in World.Query().All<StateComponent, LocalTransform>())
            foreach (var i in people)
                foreach (var rows in Cars)
                    foreach (var car in rows)
                    {
                        var way = people.Read<LocalTransform>()[i].Position - rows.Read<LocalTransform>()[car].Position;
                        // Cheap test first: beyond 10 m nobody can be inside, as even the longest
                        // kind, 11.2 m, reaches less than 6 m from its middle.
                        if (way.LengthSquared() > 100 || rows.Read<SpeedComponent>()[car].Value < 0.5f)
                            continue;
                        var bounds = rows.Read<BoundsComponent>()[car];
                        // Turns the offset into the car's own axes, where the box is upright. With
                        // a half length of 2.2, a person 2 m ahead of the box's middle is inside
                        // and one at 2.5 m is not. Height is ignored.
                        var local = Vector3.Abs(Vector3.Transform(way, Quaternion.Conjugate(rows.Read<LocalTransform>()[car].Rotation))
                            - bounds.Center);
                        count += local.X < bounds.Extents.X && local.Z < bounds.Extents.Z ? 1 : 0;
                    }
        return count;
    }

    public void Run(int frames = 1)
    {
        for (var i = 0; i < frames; i++)
        {
            // A little more than a frame, so that rounding never costs a step.
            clock.Advance(FrameLength + 1e-9);
            loop.Step();
            // Checked after each frame, so the run stops at the frame that failed.
            if (fault != null)
                throw new InvalidOperationException("A system failed.", fault);
        }
    }

    /// <summary>
    /// Keeps only the first exception, as later ones often follow from it; messages without one
    /// change nothing.
    /// </summary>
    void Note(Core.LogLevel level, string text, Exception? exception) => fault ??= exception;

    public void Dispose()
    {
        // The log outlives this city, so it must let go of it. The simulation goes before the
        // world it runs on.
        Log.Written -= Note;
        Simulation.Dispose();
        World.Dispose();
        ground?.DestroyNow();
    }
}
