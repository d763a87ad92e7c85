using Engine.Drawing;

namespace Veyra.WeatherModule.Sky;

/// The light of the hour on a clear day, by the game's clock.
public sealed class WeatherTimeModule : WeatherModuleBase
{
    /// In hours, 0 to 24.
    public static float timeOfDay { get; private set; } = 12;

    /// Of the game's clock, in game seconds a second.
    public static float timeRatio { get; private set; } = 1;

    public static void SetTimeofDay(int second, int minute, int hour, float ratio) =>
        (timeOfDay, timeRatio) = (hour + minute / 60f + second / 3600f, ratio);

    public override void Tick(in WeatherMoment weather, ref Daylight light) => light = Daylight.At(timeOfDay);
}
