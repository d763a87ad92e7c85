namespace CitySim.Core;

/// The time of all who play in this city.
public static class CityClock
{
    /// In seconds.
    public static Func<double> Now { get; set; } = static () => Time.Now;
}
