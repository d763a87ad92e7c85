using Engine.Drawing;

namespace Veyra.Stage.Weather;

/// The light of the hour on a clear day, by the game's clock and calendar.
public sealed class WeatherTimeModule : WeatherModuleBase
{
    /// Since the first of January.
    static int days = 121;

    /// In hours, 0 to 24.
    public static float timeOfDay { get; private set; } = 12;

    /// Of the game's clock, in game seconds a second.
    public static float timeRatio { get; private set; } = 1;

    /// In degrees above the horizon.
    internal static float SunHeight => MathF.Asin(SunAndMoon.Sun(days, timeOfDay).Y) * (180 / MathF.PI);

    public static void SetTimeofDay(int second, int minute, int hour, int day, int month, int year, float ratio)
    {
        timeOfDay = hour + minute / 60f + second / 3600f;
        days = new DateOnly(year, month, day).DayOfYear - 1;
        timeRatio = ratio;
    }

    public override void Tick(in WeatherMoment weather, ref Daylight light) => light = Daylight.At(timeOfDay, days);
}
