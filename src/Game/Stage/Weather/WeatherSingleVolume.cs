using Engine.Drawing;

namespace Veyra.Stage.Weather;

/// What one weather does to a clear day.
public sealed class WeatherSingleVolume
{
    public int weatherType;

    /// Factors on the light of sun and moon, and on that of the sky.
    public float directLightIntensityModifier = 1, ambientIntensityModifier = 1;

    /// Share of the sky, from 0 to 1.
    public float cloudCoverage;

    /// Factor on the haze of a clear day, by the hour.
    public Curve intensityFogCurve = new([new(0, 1)]);

    /// From 0 to 1, as they are seen and heard.
    public float rainDensity, hail, snow, wind = 0.3f, thunder;

    /// What it does to the finished picture.
    public PictureLook look = new();

    internal WeatherMoment At(float hour) => new()
    {
        DirectLight = directLightIntensityModifier,
        AmbientLight = ambientIntensityModifier,
        Haze = intensityFogCurve.Evaluate(hour),
        Cloudiness = cloudCoverage,
        Rain = rainDensity,
        Hail = hail,
        Snow = snow,
        Wind = wind,
        Thunder = thunder,
    };
}
