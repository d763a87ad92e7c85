using Engine.Drawing;
using Veyra.Protocol;

namespace Veyra.Stage.Weather;

/// <summary>Controls the weather and the light that results from it and the time of day.</summary>
public sealed class WeatherProxy : BaseManager<WeatherProxy>
{
    const string Volumes = "Config/Weather/Weather.asset";
    const int DefaultStartUpWeather = 1;

    /// <summary>Strength of the glow around bright surfaces during the day.</summary>
    const float GlowByDay = 0.12f;

    /// <summary>Strength of the glow around lamps and windows at night.</summary>
    const float GlowByNight = 0.5f;

    /// <summary>Height of the sun in degrees below which it is night.</summary>
    const float NightFrom = -4.5f;

    /// <summary>Seconds for a change of the weather.</summary>
    const float Change = 40;

    readonly Dictionary<int, WeatherSingleVolume> weatherVolumes = [];
    readonly NightDriver nightDriver = new();
    readonly WeatherReflectionModule reflections = new();
    readonly WeatherRainModule downfall = new();
    readonly GameLoop loop = GameLoop.Current;
    readonly UnderwaterModule underwater = new();
    readonly WeatherModuleBase[] modules;
    WeatherVolumes plan = new();
    WeatherSingleVolume current = new();
    readonly LookLayer look = new(new PictureLook());
    readonly PictureLook lookBefore = new();
    WeatherMoment before, now;
    float share = 1;
    int planned;

    public WeatherProxy() => modules = [new WeatherTimeModule(), new WeatherSkyModule(), new WeatherLightingModule(),
        reflections, downfall, new FogTickModule(), nightDriver];

    static event Action<int, int>? onWeatherChange;

    /// <summary>Time of day from 0 to 1, starting at midnight.</summary>
    public static float dayTime => WeatherTimeModule.timeOfDay / 24;

    /// <summary>Whether the sun is well below the horizon.</summary>
    public static bool isNight => WeatherTimeModule.SunHeight < NightFrom;

    /// <summary>Returns the type of the current weather, or 0 before there is any.</summary>
    public static int GetCurrentWeatherType() => p_instance?.current.weatherType ?? 0;

    /// <summary>The current state of the weather, also during a change.</summary>
    public static WeatherMoment Now => p_instance?.now ?? default;

    /// <summary>Adds a listener for changes of the weather. It receives the old and the new type.</summary>
    public static void RegisterOnWeatherChange(Action<int, int> listener) => onWeatherChange += listener;

    public static void UnRegisterOnWeatherChange(Action<int, int> listener) => onWeatherChange -= listener;

    /// <summary>Changes the weather gradually, starting from its current state. Returns false if the type doesn't exist.</summary>
    public static bool ChangeWeather(int nextWeather)
    {
        var sky = p_instance!;
        if (!sky.weatherVolumes.TryGetValue(nextWeather, out var next))
        {
            MLog.Error?.Log(LogModule.Gameplay + "No Weather " + nextWeather);
            return false;
        }
        var old = sky.current.weatherType;
        if (old == nextWeather)
            return true;
        sky.before = sky.now;
        sky.lookBefore.Approach(sky.look.Look, 1);
        sky.current = next;
        sky.share = old == 0 ? 1 : 0;
        onWeatherChange?.Invoke(old, nextWeather);
        return true;
    }

    protected override async Task OnInit()
    {
        plan = await LoaderManager.LoadAssetAsync<WeatherVolumes>(Volumes) ?? plan;
        foreach (var volume in plan.volumes)
            if (!weatherVolumes.TryAdd(volume.weatherType, volume))
                MLog.Error?.Log(LogModule.Gameplay + "Weather " + volume.weatherType + " is Repeat, Skipped");
        if (weatherVolumes.Count == 0)
            MLog.Error?.Log(LogModule.Gameplay + "No Weather Config ,It is not allowed");
        else
            ChangeWeather(DefaultStartUpWeather);
        nightDriver.Groups = plan.arrayNightData;
        reflections.Blend = plan.ReflectionProbeBlend;
        Graphics.Looks.Insert(0, look);
        Listen(PlaceEvents.EnterScene, OnEnterScene);
        loop.AfterLate += Submerge;
    }

    protected override void OnUpdate(float deltaTime)
    {
        FollowPlan();
        share = Math.Min(share + deltaTime / Change, 1);
        now = current.At(WeatherTimeModule.timeOfDay);
        var eased = share * share * (3 - 2 * share);
        if (share < 1)
            now = WeatherMoment.Mix(before, now, eased);
        look.Look.Approach(lookBefore, 1);
        look.Look.Approach(current.look, eased);
        var light = Graphics.Daylight;
        foreach (var module in modules)
            module.Tick(now, ref light);
        Graphics.Daylight = light;
        look.Look.Glow = GlowByDay + GlowByNight * light.Darkness;
    }

    /// <summary>Called after the camera has moved, so that no picture from below the surface has the light from above it.</summary>
    void Submerge()
    {
        var light = Graphics.Daylight;
        underwater.Tick(now, ref light);
        Graphics.Daylight = light;
    }

    protected override void OnShutdown()
    {
        loop.AfterLate -= Submerge;
        Graphics.Looks.Remove(look);
        foreach (var module in modules)
            module.Dispose();
    }

    /// <summary>Applies the current weather without a transition when the player enters a scene.</summary>
    void OnEnterScene(EnterSceneRes reply)
    {
        FollowPlan();
        share = 1;
        nightDriver.Leap();
        downfall.Leap();
    }

    /// <summary>Follows the planned weather. If the weather was changed otherwise, that lasts until the next planned change.</summary>
    void FollowPlan()
    {
        var isWinter = DayTimeManager.GameTime.Month is > 10 or < 4;
        if (DayTimeManager.GetServerTimeSeconds() is not (> 0 and var seconds) || plan.TypeAt(seconds, isWinter) is not (> 0 and var next)
            || next == planned)
            return;
        ChangeWeather(next);
        // The first weather is applied at once, because the player still sees the loading screen.
        if (planned == 0)
            share = 1;
        planned = next;
    }
}
