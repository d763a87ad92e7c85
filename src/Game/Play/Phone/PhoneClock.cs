namespace Veyra.Play.Phone;

/// The time that a phone shows. An hour of the city lasts as long as two minutes and a half, so it goes in steps.
sealed class PhoneClock
{
    const int Step = 10;

    /// In steps since midnight.
    int shown = -1;

    /// The new text when it has changed, or null.
    internal string? Next()
    {
        var now = DayTimeManager.GetClockTime();
        var time = (now.hours * 60 + now.minutes) / Step;
        if (time == shown)
            return null;
        shown = time;
        return $"{now.hours:00}:{now.minutes / Step * Step:00}";
    }
}
