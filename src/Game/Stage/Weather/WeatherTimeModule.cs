using Engine.Drawing;

namespace Veyra.Stage.Weather;

/// <summary>Calculates the light of a clear day from the game's date and time.</summary>
public sealed class WeatherTimeModule : WeatherModuleBase
{
    /// <summary>Days since the first of January.</summary>
    static int days = 121;

    /// <summary>Time of day in hours, from 0 to 24.</summary>
    public static float timeOfDay { get; private set; } = 12;

    /// <summary>Seconds of game time per second of real time.</summary>
    public static float timeRatio { get; private set; } = 1;

    /// <summary>Height of the sun above the horizon in degrees.</summary>
    internal static float SunHeight => MathF.Asin(SunAndMoon.Sun(days, timeOfDay).Y) * (180 / MathF.PI);

    public static void SetTimeofDay(int second, int minute, int hour, int day, int month, int year, float ratio)
    {
        timeOfDay = hour + minute / 60f + second / 3600f;
        days = new DateOnly(year, month, day).DayOfYear - 1;
        timeRatio = ratio;
    }

    public override void Tick(in WeatherMoment weather, ref Daylight light) => light = Daylight.At(timeOfDay, days);
}
