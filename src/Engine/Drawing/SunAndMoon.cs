namespace Engine.Drawing;

/// <summary>
/// Calculates the directions to the sun and moon for a city at 35° north, in local solar time: the sun is in the south at 12.
/// </summary>
public static class SunAndMoon
{
    const float Latitude = 35 * Angles.ToRadians, Tilt = 23.44f * Angles.ToRadians;

    /// <summary>Days from 1 January to the spring equinox.</summary>
    const float Spring = 79.3f;

    const float Year = 365.25f;

    /// <summary>Returns the direction towards the sun. Days count from 0 on 1 January.</summary>
    public static Vector3 Sun(float day, float hour) =>
        Toward(MathF.Asin(MathF.Sin(Tilt) * MathF.Sin((day + hour / 24 - Spring) / Year * MathF.Tau)), hour);

    /// <summary>
    /// Returns the direction towards the moon, which is always full: it rises at 18, is highest at midnight and sets at 6.
    /// </summary>
    public static Vector3 Moon(float hour) => Toward(0, hour + 12);

    /// <summary>
    /// Returns the angle in radians by which the stars have turned from east to west. In a year they turn once more than the sun.
    /// </summary>
    internal static float StarsTurned(float day, float hour) => (hour / 24 + (day + hour / 24) / Year) % 1 * MathF.Tau;

    /// <summary>
    /// Returns the direction towards a star that is in the south at 12. The declination is its angle above the celestial equator in
    /// radians.
    /// </summary>
    static Vector3 Toward(float declination, float hour)
    {
        var (sin, cos) = MathF.SinCos((hour - 12) / 24 * MathF.Tau);
        var (high, flat) = MathF.SinCos(declination);
        var (sinPlace, cosPlace) = MathF.SinCos(Latitude);
        return new Vector3(-sin * flat, sinPlace * high + cosPlace * flat * cos, cosPlace * high - sinPlace * flat * cos);
    }
}
