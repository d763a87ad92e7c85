using Engine.Drawing;

namespace Veyra.Stage.Weather;

/// How far one sees.
public sealed class FogTickModule : WeatherModuleBase
{
    public override void Tick(in WeatherMoment weather, ref Daylight light) =>
        light = light with { HazeDensity = light.HazeDensity * weather.Haze };
}
