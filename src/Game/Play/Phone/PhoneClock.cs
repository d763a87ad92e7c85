namespace Veyra.Play.Phone;

/// <summary>
/// The time shown on the phone. An hour of game time lasts two and a half minutes, so the clock advances in steps of ten minutes.
/// </summary>
sealed class PhoneClock
{
    const int Step = 10;

    /// <summary>The displayed time, as the number of ten-minute steps since midnight; -1 before the first update.</summary>
    int shown = -1;

    /// <summary>Returns the new text if the displayed time has changed, otherwise null.</summary>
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
