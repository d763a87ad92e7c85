/*
 * Replaces the light with a dim blue one while the player is in water and the main camera is no
 * higher than that water's surface; otherwise the light passes through unchanged.
 */
using Engine.Drawing;

namespace Veyra.World.Weather;

/// Whoever looks from below the surface sees a few metres of blue.
public sealed class UnderwaterModule : WeatherModuleBase
{
    static readonly Vector3 deep = new(.10f, .33f, .42f), bright = new(.30f, .62f, .70f);

    public override void Tick(in WeatherMoment weather, ref Daylight light)
    {
        if (PlayerManager.Controller?.WaterDetectionComp is not { IsInWater: true } water
            || Camera.Main is not { } camera || camera.Transform.Position.Y > water.WaterSurfaceHeight)
            return;
        // Falls from 1 at no darkness to 0.25 at a darkness of 1, so the water is never quite
        // black.
        var day = 1 - 0.75f * light.Darkness;
        // Of Sun, Above and Below only the length of the vector survives; their hue is replaced.
        light = light with
        {
            Sun = bright * light.Sun.Length() * 0.3f,
            Above = bright * light.Above.Length(),
            Below = deep * light.Below.Length(),
            Halo = default,
            Zenith = deep * day,
            Horizon = deep * day,
            Haze = deep * day,
            HazeDensity = 0.12f,
            Overcast = 1,
        };
    }
}
