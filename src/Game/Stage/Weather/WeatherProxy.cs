using Engine.Drawing;
using Veyra.Protocol;

namespace Veyra.Stage.Weather;

/// The sky: which weather it is, and the light that comes from it at this hour.
public sealed class WeatherProxy : BaseManager<WeatherProxy>
{
    const string Volumes = "Config/Weather/Weather.asset";
    const int DefaultStartUpWeather = 1;

    /// How much bright things shine over their edges; at night lamps and windows do.
    const float GlowByDay = 0.12f, GlowByNight = 0.5f;

    /// Degrees.
    const float NightFrom = -4.5f;

    /// Seconds from one weather to the next.
    const float Change = 40;

    readonly Dictionary<int, WeatherSingleVolume> weatherVolumes = [];
    readonly NightDriver nightDriver = new();
    readonly WeatherReflectionModule reflections = new();
    readonly WeatherRainModule downfall = new();
    readonly WeatherModuleBase[] modules;
    WeatherVolumes plan = new();
    WeatherSingleVolume current = new();
    readonly LookLayer look = new(new PictureLook());
    readonly PictureLook lookBefore = new();
    WeatherMoment before, now;
    float share = 1;
    int planned;

    public WeatherProxy() => modules = [new WeatherTimeModule(), new WeatherSkyModule(), new WeatherLightingModule(),
        reflections, downfall, new FogTickModule(), new UnderwaterModule(), nightDriver];

    static event Action<int, int>? onWeatherChange;

    /// Share of the day that has passed, from 0 at midnight.
    public static float dayTime => WeatherTimeModule.timeOfDay / 24;

    /// The sun is well below the horizon.
    public static bool isNight => WeatherTimeModule.SunHeight < NightFrom;

    /// 0 before the first.
    public static int GetCurrentWeatherType() => p_instance?.current.weatherType ?? 0;

    /// Also on the way from one weather to the next.
    public static WeatherMoment Now => p_instance?.now ?? default;

    /// Hears the weather that was and the one that comes.
    public static void RegisterOnWeatherChange(Action<int, int> listener) => onWeatherChange += listener;

    public static void UnRegisterOnWeatherChange(Action<int, int> listener) => onWeatherChange -= listener;

    /// Comes slowly, from whatever the weather is like now.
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

    protected override void OnShutdown()
    {
        Graphics.Looks.Remove(look);
        foreach (var module in modules)
            module.Dispose();
    }

    /// Who was away finds it as it is now.
    void OnEnterScene(EnterSceneRes reply)
    {
        FollowPlan();
        share = 1;
        nightDriver.Leap();
        downfall.Leap();
    }

    /// What somebody else chooses holds until the plan goes on.
    void FollowPlan()
    {
        var isWinter = DayTimeManager.GameTime.Month is > 10 or < 4;
        if (DayTimeManager.GetServerTimeSeconds() is not (> 0 and var seconds) || plan.TypeAt(seconds, isWinter) is not (> 0 and var next)
            || next == planned)
            return;
        ChangeWeather(next);
        // The server's first word comes while he sees the loading screen.
        if (planned == 0)
            share = 1;
        planned = next;
    }
}
