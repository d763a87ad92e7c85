namespace Engine.Drawing;

/// Where sun and moon stand over a city at 35° north, by its own time: at 12 the sun is in the south.
public static class SunAndMoon
{
    const float Latitude = 35 * Angles.ToRadians, Tilt = 23.44f * Angles.ToRadians;

    /// Days from new year to spring, when day and night are equally long, and those of a whole year.
    const float Spring = 79.3f, Year = 365.25f;

    /// Towards the sun. Days count from 0 on the first of January.
    public static Vector3 Sun(float day, float hour) =>
        Toward(MathF.Asin(MathF.Sin(Tilt) * MathF.Sin((day + hour / 24 - Spring) / Year * MathF.Tau)), hour);

    /// Always full: up from 18 to 6, and highest at midnight.
    public static Vector3 Moon(float hour) => Toward(0, hour + 12);

    /// A star so many radians above the equator, that is in the south at 12.
    static Vector3 Toward(float declination, float hour)
    {
        var (sin, cos) = MathF.SinCos((hour - 12) / 24 * MathF.Tau);
        var (high, flat) = MathF.SinCos(declination);
        var (sinPlace, cosPlace) = MathF.SinCos(Latitude);
        return new Vector3(-sin * flat, sinPlace * high + cosPlace * flat * cos, cosPlace * high - sinPlace * flat * cos);
    }
}
