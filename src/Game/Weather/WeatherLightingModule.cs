using Engine.Drawing;

namespace Veyra.WeatherModule.Sky;

/// The light of an hour in a weather.
static class WeatherLightingModule
{
    internal static Daylight Light(float hour, WeatherSingleVolume weather)
    {
        var clear = Daylight.At(hour);
        return clear with
        {
            Sun = clear.Sun * weather.directLightIntensityModifier,
            Above = Grey(clear.Above, weather.cloudCoverage) * weather.ambientIntensityModifier,
            Below = clear.Below * weather.ambientIntensityModifier,
            Zenith = Grey(clear.Zenith, weather.cloudCoverage),
            Horizon = Grey(clear.Horizon, weather.cloudCoverage),
            Haze = Grey(clear.Haze, weather.cloudCoverage),
            HazeDensity = clear.HazeDensity * weather.haze,
        };
    }

    static Vector3 Grey(Vector3 color, float share) => Vector3.Lerp(color, new Vector3(Vector3.Dot(color, new Vector3(0.3f, 0.55f, 0.15f))) * 0.92f, share);
}
