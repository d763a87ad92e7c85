using Veyra.Config;

namespace Veyra.Play.Phone.Jobs;

/// When one can work, by the server's clock: whether now, and how long it is until that changes.
public readonly record struct WorkHours(bool HasStarted, long Until)
{
    const long Day = 24 * 60 * 60;

    /// Times are seconds of Unix time. After closing time it begins tomorrow.
    public static WorkHours Of(WorkApp work, long now)
    {
        var start = now - now % Day + work.startTime.hour * 3600 + work.startTime.minute * 60 + work.startTime.second;
        // One that began yesterday may still go on.
        if (start > now && start - Day + work.duration * 60 > now)
            start -= Day;
        var end = start + work.duration * 60;
        return now < start ? new(false, start) : now < end ? new(true, end) : new(false, start + Day);
    }

    public static bool IsOn(WorkApp work, int dayOfWeek) => work.dayOfWeek.Count == 0 || work.dayOfWeek.Contains(dayOfWeek);

    /// "Begins in" or "Ends in".
    public string Label => HasStarted ? "#FindJobAPP_13" : "#FindJobAPP_6";

    public string Left(long now) => Timer.GetTimeStringHHMMSS((int)Math.Max(Until - now, 0));
}
