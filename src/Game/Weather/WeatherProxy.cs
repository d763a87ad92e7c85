using Engine;
using Engine.Drawing;
using Veyra.Framework.Core;
using Veyra.Framework.Manager;
using Veyra.MLogRuntime;

namespace Veyra.WeatherModule.Sky;

/// The sky: which weather it is, and the light that comes from it at this hour.
[StandIn("rain, clouds by weather, the sky's own pictures, sounds and reflections")]
public sealed class WeatherProxy : BaseManager<WeatherProxy>
{
    const string Volumes = "Config/Weather/Weather.asset";
    const int defaultStartUpWeather = 1;

    /// Seconds from one weather to the next.
    const float Change = 12;

    readonly Dictionary<int, WeatherSingleVolume> weatherVolumes = [];
    WeatherSingleVolume from = new(), to = new();
    float share = 1;

    static event Action<int, int>? onWeatherChange;

    /// 0 before the first.
    public static int GetCurrentWeatherType() => p_instance?.to.weatherType ?? 0;

    /// Hears the weather that was and the one that comes.
    public static void RegisterOnWeatherChange(Action<int, int> listener) => onWeatherChange += listener;

    public static void UnRegisterOnWeatherChange(Action<int, int> listener) => onWeatherChange -= listener;

    public static bool ChangeWeather(int nextWeather)
    {
        var sky = p_instance!;
        if (!sky.weatherVolumes.TryGetValue(nextWeather, out var next))
        {
            MLog.Error?.Log(LogModule.Gameplay + "No Weather " + nextWeather);
            return false;
        }
        var old = sky.to.weatherType;
        if (old == nextWeather)
            return true;
        // The first one is there at once.
        (sky.from, sky.to, sky.share) = (sky.to, next, old == 0 ? 1 : 0);
        onWeatherChange?.Invoke(old, nextWeather);
        return true;
    }

    protected override async Task OnInit()
    {
        foreach (var volume in (await LoaderManager.LoadAssetAsync<WeatherVolumes>(Volumes))?.volumes ?? [])
            if (!weatherVolumes.TryAdd(volume.weatherType, volume))
                MLog.Error?.Log(LogModule.Gameplay + "Weather " + volume.weatherType + " is Repeat, Skipped");
        if (weatherVolumes.Count == 0)
            MLog.Error?.Log(LogModule.Gameplay + "No Weather Config ,It is not allowed");
        else
            ChangeWeather(defaultStartUpWeather);
    }

    protected override void OnUpdate(float deltaTime)
    {
        share = Math.Min(share + deltaTime / Change, 1);
        var light = WeatherLightingModule.Light(WeatherTimeModule.timeOfDay, to);
        Graphics.Daylight = share < 1 ? Daylight.Mix(WeatherLightingModule.Light(WeatherTimeModule.timeOfDay, from), light, share) : light;
    }
}
