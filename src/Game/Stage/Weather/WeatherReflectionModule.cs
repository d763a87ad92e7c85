using Engine.Drawing;

namespace Veyra.Stage.Weather;

/// What glass mirrors. While the light changes fast, pictures of the city are soon old, and the sky is better.
public sealed class WeatherReflectionModule : WeatherModuleBase
{
    internal Curve Blend { get; set; } = new([new(0, 1)]);

    public override void Tick(in WeatherMoment weather, ref Daylight light) =>
        Graphics.MirroredCity = Math.Clamp(Blend.Evaluate(WeatherTimeModule.timeOfDay), 0, 1);

    public override void Dispose() => Graphics.MirroredCity = 1;
}
