using Engine.Drawing;

namespace Veyra.Stage.Weather;

/// The colours of the sky, and the clouds that close it.
public sealed class WeatherSkyModule : WeatherModuleBase
{
    /// What clouds make of white: a little cool.
    static readonly Vector3 tint = new(0.90f, 0.97f, 1.05f);

    /// What clouds and fog throw back of a city's lamps at night.
    static readonly Vector3 cityGlow = new(0.11f, 0.075f, 0.06f);

    /// Of its light the heaviest sky loses so much.
    const float Heaviness = 0.22f;

    /// Times the haze of a clear day, from which on lamps light it up.
    const float ThinFog = 5;

    CloudLayer? clouds;

    public override void Tick(in WeatherMoment weather, ref Daylight light)
    {
        var left = 1 - Heaviness * weather.Gloom;
        var glow = cityGlow * (light.Darkness * (weather.Cloudiness + Math.Clamp((weather.Haze - ThinFog) / ThinFog, 0, 2)));
        light = light with
        {
            Zenith = Grey(light.Zenith, weather.Cloudiness) * left + glow / 3,
            Horizon = Grey(light.Horizon, weather.Cloudiness) * left + glow,
            Haze = Grey(light.Haze, weather.Cloudiness) * left + glow,
            Overcast = weather.Cloudiness,
        };
        if (weather.Cloudiness > 0)
            clouds = clouds.Alive() ?? new SceneObject("Cloud layer").Add<CloudLayer>();
        else
            Dispose();
    }

    public override void Dispose()
    {
        clouds.Alive()?.Object.Destroy();
        clouds = null;
    }

    internal static Vector3 Grey(Vector3 color, float share) =>
        Vector3.Lerp(color, tint * Vector3.Dot(color, new Vector3(0.3f, 0.55f, 0.15f)), share);
}
