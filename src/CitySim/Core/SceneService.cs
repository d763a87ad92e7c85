using CitySim.Crowd;
using CitySim.Crowd.Bodies;
using CitySim.Crowd.Doors;
using CitySim.Crowd.Fear;
using CitySim.Police;
using CitySim.Props;
using CitySim.Roads;
using CitySim.Roads.Baking;
using CitySim.Roads.Records;
using CitySim.Roads.Streaming;
using CitySim.Traffic;
using CitySim.Traffic.Collisions;
using CitySim.Traffic.Far;
using CitySim.Traffic.Parking;
using CitySim.Transit;
using Engine.Assets;
using Engine.Drawing;
using Engine.Sound;

namespace CitySim.Core;

/// <summary>
/// Starts, pauses and ends the simulation of a city when the game asks for it. It is a component of the city's hub object.
/// </summary>
public sealed class SceneService : Behaviour
{
    readonly List<AssetHandle> assets = [];
    readonly List<Task> loading = [];
    SimulationLoop? simulation;
    Action<float>? progress;

    /// <summary>If true, the next city that is loaded has no traffic and no people.</summary>
    public static bool IsDeserted { get; set; }

    protected override void OnEnable()
    {
        MetrovaEvent.Subscribe(CityEvents.LoadScene, LoadScene);
        MetrovaEvent.Subscribe(CityEvents.TrafficActive, SetActive);
        MetrovaEvent.Subscribe(CityEvents.Resting, SetResting);
    }

    protected override void OnDisable()
    {
        MetrovaEvent.Unsubscribe(CityEvents.LoadScene, LoadScene);
        MetrovaEvent.Unsubscribe(CityEvents.TrafficActive, SetActive);
        MetrovaEvent.Unsubscribe(CityEvents.Resting, SetResting);
        End();
    }

    void LoadScene(string? sceneName, Action<float> report) => ChangeScene(sceneName, report).Forget();

    async Task ChangeScene(string? sceneName, Action<float> report)
    {
        // The phases of a frame can only be changed before the frame begins.
        await Frame.Next();
        End();
        progress = report;
        try
        {
            if (!string.IsNullOrEmpty(sceneName))
                await Begin(sceneName);
        }
        finally
        {
            progress = null;
            report(1);
        }
    }

    /// <summary>Starts traffic and people on a road network that is made at run time instead of loaded from a file.</summary>
    public async Task Show(RoadNetwork network)
    {
        await Frame.Next();
        End();
        await Begin("these roads", () =>
        {
            RoadBaker.Bake(network, DefaultWorldUtils.DefaultWorld!, Log.Warning);
            return Task.CompletedTask;
        }, isCity: false);
    }

    /// <summary>Ends the simulation and unloads its assets.</summary>
    public void Stop() => End();

    Task Begin(string sceneName) => Begin(sceneName, () => EntityLoaderManager.LoadSceneAwait(sceneName));

    /// <summary>
    /// Creates the world, loads all assets and starts the simulation. Breakable props and doors exist only if <paramref name="isCity"/> is
    /// true.
    /// </summary>
    async Task Begin(string sceneName, Func<Task> load, bool isCity = true)
    {
        var world = DefaultWorldUtils.CreateWorld();
        loading.Clear();
        var mapping = MapRoads(world, load());
        var crowded = LoadCrowd();
        var transits = LoadTransit();
        var carFile = Load<CarCatalogue>(CarCatalogue.Path);
        var lampFile = Load<LampCatalogue>(LampCatalogue.Path);
        var doorFile = isCity ? Load<DoorCatalogue>(DoorCatalogue.Path) : null;
        var propFile = isCity ? Load<PropCatalogue>(PropCatalogue.Path) : null;
        var engine = Load<SoundClip>("Audio/Vehicle/Engine_1500rpm.sound");
        var tyres = Load<SoundClip>("Audio/Vehicle/Roll.sound");
        var siren = Load<SoundClip>("Audio/Vehicle/Siren.sound");
        var horn = Load<SoundClip>("Audio/Vehicle/Horn.sound");
        var heldHorn = Load<SoundClip>("Audio/Vehicle/Horn_Held.sound");
        var murmur = Load<SoundClip>("Audio/Ambient_Crowd.sound");
        var screams = LoadAll("Audio/Voice/Man_Scream_0.sound", "Audio/Voice/Woman_Scream_0.sound");
        var cries = Task.WhenAll(LoadTakes("Audio/Voice/Man_Hurt"), LoadTakes("Audio/Voice/Woman_Hurt"));
        var lines = Task.WhenAll(LoadTakes("Audio/Voice/Man_Line"), LoadTakes("Audio/Voice/Woman_Line"));
        var steps = LoadTakes("Audio/Body/Step_Concrete");
        var stop = Load<SoundClip>("Audio/Vehicle/Stop.sound");
        var door = Load<SoundClip>("Audio/Vehicle/Door_Close.sound");
        var crashes = LoadAll("Audio/Vehicle/Crash_0.sound", "Audio/Vehicle/Crash_1.sound");
        var ignition = Load<SoundClip>("Audio/Vehicle/Start.sound");
        // All assets load at the same time: one after the other, each would take a frame.
        await Task.WhenAll([.. loading, mapping, crowded, transits, screams, cries, lines, steps, crashes]);
        var (cars, lamps) = (await carFile, await lampFile);
        var doors = doorFile == null ? null : await doorFile;
        var props = propFile == null ? null : await propFile;
        var poses = await crowded;
        var transit = await transits;
        // Systems and phases can only be added before a frame begins.
        await Frame.Next();
        if (!DefaultWorldUtils.Holds(world))
            return;
        if (cars == null || await mapping is not { } roads)
        {
            Log.Error($"There is no traffic: '{sceneName}' has no {(cars == null ? "cars" : "roads")}.");
            return;
        }
        TrafficInitializer.Initialize(world, roads, cars.Kinds);
        TrafficPublicInitializer.Initialize(world);
        if (world.CountOf<RoadSections>() > 0)
            await LoadRoads(world);
        var drawn = world.AddSystem<TrafficDrawSystem, PresentationGroup>().Drawn = new DrawnCars(cars);
        if (!IsDeserted)
            world.AddSystem<FarTrafficSystem, PresentationGroup>().Drawn = new FarTraffic(cars);
        var patrols = world.AddSystem<ChaserPresentationSystem, PresentationGroup>();
        (patrols.Siren, patrols.Door) = (await siren, await door);
        world.AddSystem<ArcadeVehicleDrawSystem, PresentationGroup>().Drawn = drawn;
        world.AddSystem<OpenDoorDrawSystem, PresentationGroup>().Doorway = cars.Doorway;
        var sounds = world.AddSystem<TrafficSoundSystem, PresentationGroup>();
        (sounds.Engine, sounds.Tyres, sounds.Kinds) = (await engine, await tyres, cars.Kinds);
        var horns = world.AddSystem<TrafficHornSoundSystem, PresentationGroup>();
        (horns.Horn, horns.HeldHorn, horns.Bell, horns.Kinds) = (await horn, await heldHorn, transit.Bell, cars.Kinds);
        world.AddSystem<TransitSoundSystem, PresentationGroup>().Clips = transit;
        world.AddSystem<CrashSoundSystem, PresentationGroup>().Clips = await crashes;
        var parking = world.AddSystem<ParkingSoundSystem, PresentationGroup>();
        (parking.Stop, parking.Door, parking.Ignition, parking.Kinds) = (await stop, await door, await ignition, cars.Kinds);
        if (poses != null)
        {
            PedestrianInitializer.Initialize(world, poses.Catalogue);
            world.System<PedestrianMovementSystem>().Poses = poses;
            world.AddSystem<CrowdSoundSystem, PresentationGroup>().Clip = await murmur;
            var voices = world.AddSystem<ScreamSystem, PresentationGroup>();
            (voices.Clips, voices.Cries) = (await screams, await cries);
            world.System<PedestrianDeathSystem>().Voices = voices;
            world.AddSystem<TalkSoundSystem, PresentationGroup>().Lines = await lines;
            world.AddSystem<StepSoundSystem, PresentationGroup>().Steps = await steps;
            world.System<PedestrianDeathSystem>().Bodies = world.AddSystem<PersonBodySystem, FrameEndGroup>();
            var people = world.AddSystem<PedestrianDrawSystem, PresentationGroup>().Drawn = new DrawnPeople(poses);
            var drivers = world.AddSystem<DriverDrawSystem, PresentationGroup>();
            (drivers.Drawn, drivers.Kinds) = (people, cars);
            if (doors != null)
                world.AddSystem<DoorDrawSystem, PresentationGroup>().Drawn = new DrawnDoors(doors);
        }
        if (props != null)
            world.Add(world.Create(), new PropMap(props.Kinds));
        if (lamps != null)
            world.AddSystem<LampDrawSystem, PresentationGroup>().Drawn = new DrawnLamps(lamps, world);
        world.System<SpawnerGroup>().Enabled = !IsDeserted;
        simulation = new SimulationLoop(world);
        // The player may have gone indoors in the meantime.
        if (DefaultWorldUtils.IsResting)
            simulation.SetResting(true);
        // One frame of simulation puts the first cars on the roads before the player sees them.
        await Frame.Next();
    }

    /// <summary>Returns the map of the roads once they are loaded, or null if there are none.</summary>
    static async Task<RoadMap?> MapRoads(EntityWorld world, Task loading)
    {
        await loading;
        if (!DefaultWorldUtils.Holds(world) || world.CountOf<PathGraphReference>() == 0)
            return null;
        var graph = world.Single<PathGraphReference>().Graph;
        return await Task.Run(() => new RoadMap(graph));
    }

    /// <summary>Loads the roads around the camera before the traffic starts.</summary>
    static async Task LoadRoads(EntityWorld world)
    {
        var streaming = world.System<TrafficRoadStreamingSystem>();
        streaming.Source = RoadSections.Load;
        world.CullPoint = Camera.Main?.Transform.Position ?? default;
        while (DefaultWorldUtils.Holds(world) && !streaming.Follow(int.MaxValue))
            await Frame.Next();
    }

    /// <summary>Loads the crowd and its poses. Returns null if there are no people.</summary>
    async Task<CrowdPoses?> LoadCrowd() =>
        await Load<CrowdCatalogue>(CrowdCatalogue.Path) is { } crowd ? await crowd.CalculatePoses() : null;

    async Task<TransitClips> LoadTransit()
    {
        var clips = await LoadAll("Audio/Vehicle/Tram_Roll.sound", "Audio/Vehicle/Tram_Motor.sound", "Audio/Vehicle/Tram_Squeal.sound",
            "Audio/Vehicle/Tram_Bell.sound", "Audio/Vehicle/Doors_Open.sound", "Audio/Vehicle/Doors_Close.sound");
        return new TransitClips
        {
            Roll = clips[0], Motor = clips[1], Squeal = clips[2], Bell = clips[3], DoorsOpen = clips[4], DoorsClose = clips[5],
        };
    }

    Task<SoundClip?[]> LoadAll(params string[] paths) => Task.WhenAll(paths.Select(Load<SoundClip>));

    /// <summary>Loads all recordings of a sound. Their files are numbered from 0.</summary>
    async Task<SoundClip[]> LoadTakes(string name)
    {
        var paths = new List<string>();
        while ($"{name}_{paths.Count}.sound" is var path && AssetStore.With(path).Has(path))
            paths.Add(path);
        return [.. (await LoadAll([.. paths])).OfType<SoundClip>()];
    }

    Task<T?> Load<T>(string path) where T : class
    {
        var task = Read<T>(path);
        loading.Add(task);
        return task;
    }

    async Task<T?> Read<T>(string path) where T : class
    {
        var store = AssetStore.With(path);
        if (!store.Has(path))
        {
            Log.Warning($"'{path}' is missing. The city is loaded without it.");
            return null;
        }
        var handle = store.Load(path);
        assets.Add(handle);
        await handle;
        // The share of loaded assets. The added 10 keeps it below 1 until everything is done.
        progress?.Invoke(assets.Count(static asset => asset.IsDone) / (assets.Count + 10f));
        return handle.Get<T>();
    }

    void SetActive(bool isActive) => simulation?.SetTrafficActive(isActive);

    void SetResting(bool isResting)
    {
        simulation?.SetResting(isResting);
        DefaultWorldUtils.SetResting(isResting);
    }

    void End()
    {
        simulation?.Dispose();
        simulation = null;
        DefaultWorldUtils.DisposeWorld();
        foreach (var asset in assets)
            asset.Release();
        assets.Clear();
    }
}
