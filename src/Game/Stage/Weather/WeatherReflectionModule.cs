using Engine.Drawing;

namespace Veyra.Stage.Weather;

/// <summary>
/// Sets how strongly surfaces reflect the city instead of only the sky. While the light changes quickly, images of the city would be
/// outdated.
/// </summary>
public sealed class WeatherReflectionModule : WeatherModuleBase
{
    internal Curve Blend { get; set; } = new([new(0, 1)]);

    public override void Tick(in WeatherMoment weather, ref Daylight light) =>
        Graphics.MirroredCity = Math.Clamp(Blend.Evaluate(WeatherTimeModule.timeOfDay), 0, 1);

    public override void Dispose() => Graphics.MirroredCity = 1;
}
