using Engine.Drawing;

namespace Veyra.Stage.Weather;

/// <summary>
/// Changes the light while the camera is under water: the view is limited to a few metres of blue, with a minimum of light at night.
/// </summary>
public sealed class UnderwaterModule : WeatherModuleBase
{
    static readonly Vector3 deep = new(.10f, .33f, .42f), bright = new(.30f, .62f, .70f);

    /// <summary>Minimum light from above.</summary>
    const float Shimmer = 0.42f;

    /// <summary>Minimum light from the ground.</summary>
    const float Pale = 0.3f;

    public override void Tick(in WeatherMoment weather, ref Daylight light)
    {
        if (LocalPlayer.Body?.GetComp<WaterDetectionComp>() is not { IsInWater: true } water
            || Camera.Main is not { } camera || camera.Transform.Position.Y > water.WaterSurfaceHeight)
            return;
        var day = 1 - 0.6f * light.Darkness;
        light = light with
        {
            Sun = bright * light.Sun.Length() * 0.3f,
            Above = bright * MathF.Max(light.Above.Length(), Shimmer),
            Below = deep * MathF.Max(light.Below.Length(), Pale),
            Halo = default,
            Zenith = Vector3.Lerp(deep, bright, 0.5f * light.Darkness) * day,
            Horizon = deep * day,
            Haze = deep * day,
            HazeDensity = 0.12f,
            Overcast = 1,
        };
    }
}
