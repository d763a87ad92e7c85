/*
 * Dims sun, sky and ground light by the weather's factors and greys the sky light first. It
 * multiplies what it finds, so WeatherTimeModule must set the light anew before it in each frame,
 * or the factors would pile up.
 */
using Engine.Drawing;

namespace Veyra.WeatherModule.Sky;

/// What clouds leave of the light.
public sealed class WeatherLightingModule : WeatherModuleBase
{
    public override void Tick(in WeatherMoment weather, ref Daylight light) => light = light with
    {
        Sun = light.Sun * weather.DirectLight,
        Above = WeatherSkyModule.Grey(light.Above, weather.Cloudiness) * weather.AmbientLight,
        Below = light.Below * weather.AmbientLight,
    };
}
