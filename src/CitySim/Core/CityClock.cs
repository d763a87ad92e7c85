namespace CitySim.Core;

/// <summary>The clock that all players in this city share.</summary>
public static class CityClock
{
    /// <summary>Returns the time in seconds. The game replaces it by the server's time.</summary>
    public static Func<double> Now { get; set; } = static () => Time.Now;
}
