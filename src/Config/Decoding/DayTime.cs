/*
 * Holds a time of day as three plain numbers without range checks; the copy constructor gives an
 * independent copy.
 */
namespace Veyra.Config;

public sealed class DayTime
{
    public DayTime() { }

    public DayTime(DayTime other)
    {
        hour = other.hour;
        minute = other.minute;
        second = other.second;
    }

    public int hour { get; set; }

    public int minute { get; set; }

    public int second { get; set; }
}
