/*
 * Scales sun, halo and ambient light by the weather, and lets Gloom raise windows, darkness and
 * lamps. Those take the larger value, so dull weather adds nothing to a night that is already
 * darker.
 */
using Engine.Drawing;

namespace Veyra.World.Weather;

/// What clouds leave of the light.
public sealed class WeatherLightingModule : WeatherModuleBase
{
    /// Under dark clouds people put the lights on.
    public override void Tick(in WeatherMoment weather, ref Daylight light) => light = light with
    {
        LitWindows = MathF.Max(light.LitWindows, Gloom(weather) * .3f),
        Darkness = MathF.Max(light.Darkness, Gloom(weather) * .3f),
        Lamps = Vector3.Max(light.Lamps, Daylight.Night.Lamps * (Gloom(weather) * .35f)),
        Sun = light.Sun * weather.DirectLight,
        Halo = light.Halo with { W = light.Halo.W * weather.DirectLight },
        Above = WeatherSkyModule.Grey(light.Above, weather.Cloudiness) * weather.AmbientLight,
        Below = light.Below * weather.AmbientLight,
    };

    /// <summary>
    /// It is 0 from a direct light of 0.4 upwards and 1 from 0.12 downwards; 0.26 gives 0.14 / 0.28
    /// = 0.5.
    /// </summary>
    static float Gloom(in WeatherMoment weather) => Math.Clamp((.4f - weather.DirectLight) / .28f, 0, 1);
}
