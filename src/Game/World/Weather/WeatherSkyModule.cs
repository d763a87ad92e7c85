/*
 * Blends the sky's colours towards a cool grey by the cloudiness, and keeps one cloud layer in the
 * scene for as long as there are clouds.
 */
using Engine.Drawing;

namespace Veyra.World.Weather;

/// The colours of the sky, and the clouds that close it.
public sealed class WeatherSkyModule : WeatherModuleBase
{
    /// What clouds make of white: a little cool.
    static readonly Vector3 tint = new(0.90f, 0.97f, 1.05f);

    CloudLayer? clouds;

    public override void Tick(in WeatherMoment weather, ref Daylight light)
    {
        light = light with
        {
            Zenith = Grey(light.Zenith, weather.Cloudiness),
            Horizon = Grey(light.Horizon, weather.Cloudiness),
            Haze = Grey(light.Haze, weather.Cloudiness),
            Overcast = weather.Cloudiness,
        };
        // The layer is reused from tick to tick and made anew only if there is none alive.
        if (weather.Cloudiness > 0)
            clouds = clouds.Alive() ?? new SceneObject("Cloud layer").Add<CloudLayer>();
        else
            Dispose();
    }

    /// <summary>
    /// Also runs on each cloudless tick, so it must cope with having no layer.
    /// </summary>
    public override void Dispose()
    {
        clouds.Alive()?.Object.Destroy();
        clouds = null;
    }

    /// <summary>
    /// The weights add up to 1, so white at full share becomes exactly the tint, while a share of 0
    /// leaves the colour as it is.
    /// </summary>
    internal static Vector3 Grey(Vector3 color, float share) =>
        Vector3.Lerp(color, tint * Vector3.Dot(color, new Vector3(0.3f, 0.55f, 0.15f)), share);
}
