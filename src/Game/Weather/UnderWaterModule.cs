/*
 * Replaces haze, horizon and zenith with water colours while the camera is under water, and leaves
 * the light alone otherwise. It needs the Horizon that earlier modules have set, so it belongs
 * after them.
 */
using System.Numerics;
using Engine.Drawing;
using Veyra.Gameplay.Modules.BigWorld;

namespace Veyra.WeatherModule.Sky;

/// Who dives sees a few metres of water, and light above it.
public sealed class UnderWaterModule : WeatherModuleBase
{
    static readonly Vector3 deep = new(0.13f, 0.40f, 0.50f), shallow = new(0.36f, 0.70f, 0.76f);

    public override void Tick(in WeatherMoment weather, ref Daylight light)
    {
        if (!CameraManager.IsUnderWater)
            return;
        // The weighted brightness of the horizon, so that water is dark at night: a grey horizon
        // of 0.5 gives 0.5 * 1.2 = 0.6.
        var brightness = Math.Clamp(Vector3.Dot(light.Horizon, new Vector3(0.3f, 0.55f, 0.15f)) * 1.2f, 0, 1);
        light = light with { Haze = deep * brightness, HazeDensity = 0.16f, Horizon = deep * brightness, Zenith = shallow * brightness, Overcast = 1 };
    }
}
