using Engine.Drawing;

namespace Veyra.World.Weather;

/// Rain around the camera, and wet streets. While it is dry there is none of it.
public sealed class WeatherRainModule : WeatherModuleBase
{
    /// Seconds in which streets dry.
    const float Drying = 90;

    Rain? rain;
    float wetness;

    public override void Tick(in WeatherMoment weather, ref Daylight light)
    {
        wetness = Math.Max(weather.Rain, wetness - Time.Delta / Drying);
        light = light with { Wetness = wetness };
        if (weather.Rain == 0)
        {
            Dispose();
            return;
        }
        rain = rain.Alive() ?? new SceneObject("Rain").Add<Rain>();
        rain.Density = weather.Rain;
    }

    public override void Dispose()
    {
        rain.Alive()?.Object.Destroy();
        rain = null;
    }
}
