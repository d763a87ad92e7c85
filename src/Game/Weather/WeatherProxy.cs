using Engine.Drawing;
using Veyra.Framework.Core;
using Veyra.Framework.Manager;
using Veyra.Gameplay.Modules.BigWorld;
using Veyra.MLogRuntime;
using Veyra.NetModule;

namespace Veyra.WeatherModule.Sky;

/// The sky: which weather it is, and the light that comes from it at this hour.
public sealed class WeatherProxy : BaseManager<WeatherProxy>
{
    const string Volumes = "Config/Weather/Weather.asset";
    const int defaultStartUpWeather = 1;

    /// Seconds from one weather to the next.
    const float Change = 40;

    readonly Dictionary<int, WeatherSingleVolume> weatherVolumes = [];
    readonly WeatherModuleBase[] modules = [new WeatherTimeModule(), new WeatherSkyModule(), new WeatherLightingModule(), new WeatherRainModule(), new FogTickModule(), new UnderwaterModule()];
    WeatherVolumes plan = new();
    WeatherSingleVolume current = new();
    WeatherMoment before, now;
    float share = 1;
    int planned;

    static event Action<int, int>? onWeatherChange;

    /// 0 before the first.
    public static int GetCurrentWeatherType() => p_instance?.current.weatherType ?? 0;

    /// How hard it rains now, from 0 to 1.
    public static float Rain => p_instance?.now.Rain ?? 0;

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
        (sky.before, sky.current, sky.share) = (sky.now, next, old == 0 ? 1 : 0);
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
            ChangeWeather(defaultStartUpWeather);
        EventManager.Subscribe<EnterSceneRes>(EventId.EnterScene, OnEnterScene);
    }

    protected override void OnUpdate(float deltaTime)
    {
        FollowPlan();
        share = Math.Min(share + deltaTime / Change, 1);
        now = current.At(WeatherTimeModule.timeOfDay);
        if (share < 1)
            now = WeatherMoment.Mix(before, now, share * share * (3 - 2 * share));
        var light = Graphics.Daylight;
        foreach (var module in modules)
            module.Tick(now, ref light);
        Graphics.Daylight = light;
    }

    protected override void OnShutdown()
    {
        EventManager.Unsubscribe<EnterSceneRes>(EventId.EnterScene, OnEnterScene);
        foreach (var module in modules)
            module.Dispose();
    }

    /// Who was away finds it as it is now.
    void OnEnterScene(EnterSceneRes reply)
    {
        FollowPlan();
        share = 1;
    }

    /// What somebody else chooses holds until the plan goes on.
    void FollowPlan()
    {
        if (DayTimeManager.GetServerTimeSeconds() is not (> 0 and var seconds) || plan.TypeAt(seconds) is not (> 0 and var next) || next == planned)
            return;
        ChangeWeather(next);
        // The server's first word comes while he sees the loading screen.
        if (planned == 0)
            share = 1;
        planned = next;
    }
}
