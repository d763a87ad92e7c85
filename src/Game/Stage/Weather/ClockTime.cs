/*
 * Holds a time of day and orders it by its seconds since midnight, while equality, which the
 * record supplies, compares the three parts.
 */
namespace Veyra.Stage.Weather;

public readonly record struct ClockTime(int hours, int minutes, int seconds) : IComparable<ClockTime>
{
    public static readonly ClockTime DayStartTime = new(0, 0, 0), DayOverTime = new(23, 59, 59);

    /// <summary>
    /// 1:30:00 gives (60 + 30) * 60 = 5400.
    /// </summary>
    int Total => (hours * 60 + minutes) * 60 + seconds;

    public int CompareTo(ClockTime other) => Total.CompareTo(other.Total);

    public static bool operator <(ClockTime a, ClockTime b) => a.Total < b.Total;

    public static bool operator <=(ClockTime a, ClockTime b) => a.Total <= b.Total;

    public static bool operator >(ClockTime a, ClockTime b) => a.Total > b.Total;

    public static bool operator >=(ClockTime a, ClockTime b) => a.Total >= b.Total;
}
