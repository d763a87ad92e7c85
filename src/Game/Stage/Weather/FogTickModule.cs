using Engine.Drawing;

namespace Veyra.Stage.Weather;

/// <summary>Adjusts the visibility to the weather's haze.</summary>
public sealed class FogTickModule : WeatherModuleBase
{
    public override void Tick(in WeatherMoment weather, ref Daylight light) =>
        light = light with { HazeDensity = light.HazeDensity * weather.Haze };
}
