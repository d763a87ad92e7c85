namespace Veyra.WeatherModule.Sky;

/// The game's clock as the sky reads it.
public static class WeatherTimeModule
{
    /// In hours, 0 to 24.
    public static float timeOfDay { get; private set; } = 12;

    /// Of the game's clock, in game seconds a second.
    public static float timeRatio { get; private set; } = 1;

    public static void SetTimeofDay(int second, int minute, int hour, float ratio) =>
        (timeOfDay, timeRatio) = (hour + minute / 60f + second / 3600f, ratio);
}
