using Engine.Drawing;

namespace Veyra.Stage.Weather;

/// Rain, snow and hail around the camera, and what they leave in the streets. While it is dry there is none of it.
public sealed class WeatherRainModule : WeatherModuleBase
{
    /// Seconds in which streets dry, and in which snow melts.
    const float Drying = 90, Melting = 240;

    /// Hail never covers the ground.
    const float HailLying = 0.3f;

    /// Lamps look whiter over snow, which throws their light about.
    static readonly Vector3 inSnow = new(0.95f, 0.78f, 0.58f);

    Rain? rain;
    Snow? snow;
    Hail? hail;
    float wetness, cover;

    public override void Tick(in WeatherMoment weather, ref Daylight light)
    {
        wetness = Math.Max(Math.Max(weather.Rain, weather.Hail), wetness - Time.Delta / Drying);
        cover = Math.Max(Math.Max(weather.Snow, weather.Hail * HailLying), cover - Time.Delta / Melting);
        light = light with
        {
            Wetness = Math.Max(wetness, cover / 2),
            Snow = cover,
            Lamps = Vector3.Lerp(light.Lamps, light.Lamps.X * inSnow, cover),
            Above = light.Above * (1 + cover * light.Darkness),
        };
        Fall(ref rain, weather.Rain);
        Fall(ref snow, weather.Snow);
        Fall(ref hail, weather.Hail);
    }

    public override void Dispose()
    {
        Fall(ref rain, 0);
        Fall(ref snow, 0);
        Fall(ref hail, 0);
    }

    /// As it is now, without what the weather before has left.
    internal void Leap() => wetness = cover = 0;

    static void Fall<T>(ref T? falling, float density) where T : Downfall, new()
    {
        if (density == 0)
        {
            falling.Alive()?.Object.Destroy();
            falling = null;
            return;
        }
        falling = falling.Alive() ?? new SceneObject(typeof(T).Name).Add<T>();
        falling.Density = density;
    }
}
