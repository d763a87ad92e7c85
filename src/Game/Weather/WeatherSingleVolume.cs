namespace Veyra.WeatherModule.Sky;

/// What one weather does to the light of a clear day.
public sealed class WeatherSingleVolume
{
    public int weatherType;

    /// Factors on the light of sun and moon, on that of the sky, and on the haze.
    public float directLightIntensityModifier = 1, ambientIntensityModifier = 1, haze = 1;

    /// How grey the sky is, from 0 to 1.
    public float cloudCoverage;
}
