using Engine.Drawing;
using Veyra.Protocol;

namespace Veyra.Stage.Weather;

/// <summary>
/// Shows rain, snow and hail around the camera, wet streets and lying snow. In dry weather and in homes, none of the objects exist.
/// </summary>
public sealed class WeatherRainModule : WeatherModuleBase
{
    /// <summary>Seconds until wet streets are dry.</summary>
    const float Drying = 90;

    /// <summary>Seconds until lying snow has melted.</summary>
    const float Melting = 240;

    /// <summary>Maximum share of the ground that hail covers.</summary>
    const float HailLying = 0.3f;

    /// <summary>Colour of the lamps while snow reflects their light.</summary>
    static readonly Vector3 inSnow = new(0.95f, 0.78f, 0.58f);

    Rain? rain;
    Snow? snow;
    Hail? hail;
    float wetness, cover;

    public override void Tick(in WeatherMoment weather, ref Daylight light)
    {
        if (SceneManager.UniverseType == SceneTypeEnumProto.Possession)
        {
            Dispose();
            Leap();
            light = light with { Wetness = 0, Snow = 0 };
            return;
        }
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

    /// <summary>Discards the wetness and snow left by earlier weather.</summary>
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
