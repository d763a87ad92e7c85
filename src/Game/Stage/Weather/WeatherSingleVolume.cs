using Engine.Drawing;

namespace Veyra.Stage.Weather;

/// <summary>Defines a type of weather by its differences from a clear day.</summary>
public sealed class WeatherSingleVolume
{
    public int weatherType;

    /// <summary>Factor for the light of the sun and the moon.</summary>
    public float directLightIntensityModifier = 1;

    /// <summary>Factor for the light of the sky.</summary>
    public float ambientIntensityModifier = 1;

    /// <summary>Share of the sky that is covered by clouds, from 0 to 1.</summary>
    public float cloudCoverage;

    /// <summary>Factor for the haze of a clear day, by hour.</summary>
    public Curve intensityFogCurve = new([new(0, 1)]);

    /// <summary>Intensities of rain, hail, snow, wind and thunder, from 0 to 1.</summary>
    public float rainDensity, hail, snow, wind = 0.3f, thunder;

    /// <summary>Changes to the colours and the shape of the 3D picture in this weather.</summary>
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
