namespace Veyra.Gameplay.Config;

public sealed class DayTime
{
    public DayTime() { }

    public DayTime(DayTime other) => (hour, minute, second) = (other.hour, other.minute, other.second);

    public int hour { get; set; }

    public int minute { get; set; }

    public int second { get; set; }
}
