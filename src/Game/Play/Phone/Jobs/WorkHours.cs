using Veyra.Config;

namespace Veyra.Play.Phone.Jobs;

/// <summary>The opening hours of a job by the server's clock: whether it is open, and when that changes.</summary>
public readonly record struct WorkHours(bool HasStarted, long Until)
{
    const long Day = 24 * 60 * 60;

    /// <summary>Time at which a job closes that is always open.</summary>
    const long Never = long.MaxValue;

    /// <summary>Calculates the hours. All times are Unix times in seconds. After closing time, the result refers to the next day.</summary>
    public static WorkHours Of(WorkApp work, long now)
    {
        if (work.duration * 60 >= Day)
            return new(true, Never);
        var start = now - now % Day + work.startTime.hour * 3600 + work.startTime.minute * 60 + work.startTime.second;
        // A shift that began yesterday may still be running.
        if (start > now && start - Day + work.duration * 60 > now)
            start -= Day;
        var end = start + work.duration * 60;
        return now < start ? new(false, start) : now < end ? new(true, end) : new(false, start + Day);
    }

    public static bool IsOn(WorkApp work, int dayOfWeek) => work.dayOfWeek.Count == 0 || work.dayOfWeek.Contains(dayOfWeek);

    /// <summary>Text before the remaining time: "Begins in", "Ends in", or "At any hour" if the job is always open.</summary>
    public string Label => Until == Never ? "#FindJobAPP_16" : HasStarted ? "#FindJobAPP_13" : "#FindJobAPP_6";

    /// <summary>The remaining time as text; empty if the job is always open.</summary>
    public string Left(long now) => Until == Never ? "" : Timer.GetTimeStringHHMMSS((int)Math.Max(Until - now, 0));
}
