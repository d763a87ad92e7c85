namespace CitySim.Transit;

/// <summary>State of a bus or tram at a stop.</summary>
public enum StationState
{
    /// <summary>The vehicle is driving.</summary>
    Default,

    /// <summary>The vehicle stands with closed doors.</summary>
    IdleAfterStop,

    /// <summary>The doors are open: people get out first, then others get in.</summary>
    Proccesing,
}
