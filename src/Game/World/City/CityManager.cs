using CitySim.Crowd;
using CitySim.Navigation;
using CitySim.Traffic;
using CitySim.Traffic.Parking;
using CitySim.Transit;
using Engine.Entities;

namespace Veyra.World.City;

/// <summary>Loads the city simulation when the player enters a city, and unloads it when the player leaves.</summary>
public sealed class CityManager : BaseManager<CityManager>
{
    /// <summary>Seconds to wait for the simulation to load before the game continues without traffic.</summary>
    const double LongestWait = 10;

    const string EntityScene = "EntitySubScene";

    static bool dotsGroupsDisabled;

    readonly FallenThings fallen = new();
    readonly Pursuit pursuit = new();
    readonly BurningCars burning = new();
    Task changing = Task.CompletedTask;
    string? curCityFilePath;
    SceneObject? curCityHub;

    /// <summary>
    /// True for a city without people and traffic, as for races. Takes effect at the next call of <see cref="ChangeCity"/>.
    /// </summary>
    public static bool IsDeserted { get; set; }

    /// <summary>
    /// Loads the city in the given scene folder. A scene without a city only unloads the last one. <paramref name="onProgress"/> is called
    /// after each step.
    /// </summary>
    public static Task ChangeCity(string? filePath, Action? onProgress = null) =>
        InTurn(manager => manager.Change(LoaderManager.ContainsKey(HubPath(filePath)) ? filePath : null, onProgress));

    /// <summary>
    /// Loads the people of the city and calculates their poses, which takes longer than everything else that the city needs. They stay
    /// loaded.
    /// </summary>
    public static async Task PrepareCrowd()
    {
        if (await LoaderManager.LoadAssetAsync<CrowdCatalogue>(CrowdCatalogue.Path) is { } crowd)
            await crowd.CalculatePoses();
    }

    /// <summary>
    /// Pauses the simulation while the player is indoors, and ends any police chase. <see cref="ChangeCity"/> resumes it.
    /// </summary>
    public static Task Rest() => InTurn(static manager =>
    {
        MetrovaEvent.SendEvent(CityEvents.StopChase);
        MetrovaEvent.SendEvent(CityEvents.Resting, true);
        manager.burning.End();
        DotsCollliderRender.Clear();
        return Task.CompletedTask;
    });

    public static Task Clear() => InTurn(static manager => manager.Leave());

    /// <summary>Stops the traffic and hides the simulation until a city is loaded.</summary>
    public static void DisableSystem()
    {
        if (dotsGroupsDisabled)
            return;
        SetDotsGroupsEnabled(false);
        dotsGroupsDisabled = true;
    }

    static void EnableSystem()
    {
        if (dotsGroupsDisabled)
            SetDotsGroupsEnabled(true);
        dotsGroupsDisabled = false;
    }

    public static void SetDotsGroupsEnabled(bool enabled)
    {
        MetrovaEvent.SendEvent(CityEvents.TrafficActive, enabled);
        if (DefaultWorldUtils.DefaultWorld is { } world)
            world.System<PresentationGroup>().Enabled = enabled;
    }

    static void PlayBlow(Vector3 place) => AudioManager.Play3DAudioAtPos("Car_Hit_Person", place);

    /// <summary>
    /// Moves an empty vehicle to where the simulation has towed it. Only the client that controls the vehicle does so, and only if no other
    /// player is near enough to see it.
    /// </summary>
    static void Tow(CarMarker marker, LocalTransform place)
    {
        const float seen = 100;
        if (marker.Get<Vehicle>() is not { VehicleNetTransformComp.MarkerState: VehicleNetMarkerState.LocalNoDriver } vehicle)
            return;
        foreach (var other in PedManager.PedList.Values)
            if (other.Alive() != null && Vector3.Distance(other.Transform.Position, vehicle.Transform.Position) < seen)
                return;
        vehicle.Transform.SetPose(place.Position, place.Rotation);
    }

    static string HubPath(string? city) => $"{city}/City/Hub.prefab";

    /// <summary>Queues the change behind earlier ones. A failed change doesn't stop the next.</summary>
    static Task InTurn(Func<CityManager, Task> change)
    {
        return p_instance is { } manager && Define.openTraffic ? manager.changing = After(manager.changing) : Task.CompletedTask;

        async Task After(Task last)
        {
            await last.ConfigureAwait(ConfigureAwaitOptions.ContinueOnCapturedContext | ConfigureAwaitOptions.SuppressThrowing);
            await change(manager);
        }
    }

    protected override Task OnInit()
    {
        StreamingSceneManager.CityChange = ChangeCity;
        return Task.CompletedTask;
    }

    protected override void OnUpdate(float deltaTime)
    {
        (Bustle.People, Bustle.Cars) = StreetHours.At(DayTimeManager.Hour, WeatherProxy.Now.Rain);
        pursuit.Update();
        burning.Update();
    }

    async Task Change(string? filePath, Action? onProgress)
    {
        if (filePath == curCityFilePath && SceneService.IsDeserted == IsDeserted)
        {
            if (filePath != null)
            {
                MetrovaEvent.SendEvent(CityEvents.Resting, false);
                EnableSystem();
            }
            return;
        }
        if (curCityFilePath != null)
            await Leave();
        if (filePath == null)
            return;
        SceneService.IsDeserted = IsDeserted;
        curCityHub = await LoaderManager.InstantiateAsync(HubPath(filePath));
        onProgress?.Invoke();
        await Frame.Next();
        await Load(EntityScene, onProgress);
        if (DefaultWorldUtils.DefaultWorld is { } world)
        {
            world.System<NavMeshObstacleLoader>().Ways = NavmeshManager.Ways;
            world.System<PedestrianSpawnerSystem>().Homes = [.. Config.ConfigLoader.InitNpcMap.Values.Select(static home => home.position)];
        }
        fallen.Begin();
        pursuit.Begin();
        MetrovaEvent.Subscribe(CityEvents.PedestrianRunOver, PlayBlow);
        MetrovaEvent.Subscribe(CityEvents.VehicleTowed, Tow);
        burning.Begin();
        EnableSystem();
        curCityFilePath = filePath;
    }

    async Task Leave()
    {
        if (curCityHub.Alive() != null)
            await Load(null, null);
        DisableSystem();
        await EntityLoaderManager.Clear();
        await Frame.Next();
        MetrovaEvent.Clear();
        fallen.End();
        burning.End();
        DotsCollliderRender.Clear();
        LoaderManager.ReleaseAsset(curCityHub);
        curCityHub = null;
        curCityFilePath = null;
    }

    static async Task Load(string? scene, Action? onProgress)
    {
        var isLoaded = false;
        MetrovaEvent.SendEvent(CityEvents.LoadScene, scene, progress =>
        {
            onProgress?.Invoke();
            isLoaded |= progress >= 1;
        });
        for (var end = Time.UnscaledNow + LongestWait; !isLoaded; await Frame.Next())
            if (Time.UnscaledNow > end)
            {
                MLog.Error?.Log(LogModule.Scene + $"The city's simulation takes too long to load '{scene}'; the game goes on without it.");
                return;
            }
    }
}
