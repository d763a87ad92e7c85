using Engine.Drawing;

namespace Veyra.Stage.Weather;

/// <summary>Reduces the light of the sun and the sky by the clouds.</summary>
public sealed class WeatherLightingModule : WeatherModuleBase
{
    /// <summary>Under dark clouds, lamps and windows are also lit during the day.</summary>
    public override void Tick(in WeatherMoment weather, ref Daylight light) => light = light with
    {
        LitWindows = MathF.Max(light.LitWindows, weather.Gloom * .3f),
        Darkness = MathF.Max(light.Darkness, weather.Gloom * .3f),
        Lamps = Vector3.Max(light.Lamps, Daylight.Night.Lamps * (weather.Gloom * .35f)),
        Sun = light.Sun * weather.DirectLight,
        Halo = light.Halo with { W = light.Halo.W * weather.DirectLight },
        Above = WeatherSkyModule.Grey(light.Above, weather.Cloudiness) * weather.AmbientLight,
        Below = light.Below * weather.AmbientLight,
        Aside = light.Aside * (1 - weather.Cloudiness / 2),
    };
}
