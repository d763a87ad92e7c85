using Engine.Drawing;

namespace Veyra.Stage.Weather;

/// <summary>Sets the colours of the sky and draws the clouds.</summary>
public sealed class WeatherSkyModule : WeatherModuleBase
{
    /// <summary>Colour of white clouds, which is slightly cool.</summary>
    static readonly Vector3 tint = new(0.90f, 0.97f, 1.05f);

    /// <summary>Light of the city's lamps that clouds and fog reflect at night.</summary>
    static readonly Vector3 cityGlow = new(0.11f, 0.075f, 0.06f);

    /// <summary>Share of the sky's light that the darkest clouds absorb.</summary>
    const float Heaviness = 0.22f;

    /// <summary>Haze, relative to a clear day, from which fog reflects the light of lamps.</summary>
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
