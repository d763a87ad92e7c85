namespace CitySim.Traffic.Avoidance;

/// <summary>Seconds after which standing cars are removed when nobody sees them.</summary>
public sealed record TrafficAntistuckConfig
{
    /// <summary>Seconds after which a car is removed if it is blocked by an obstacle and far from the player.</summary>
    public float ObstacleStuckTime { get; init; } = 20;

    /// <summary>
    /// Seconds after which all other standing cars are removed, for example those that wait for space behind a crossroad.
    /// </summary>
    public float LongestWait { get; init; } = 75;
}
