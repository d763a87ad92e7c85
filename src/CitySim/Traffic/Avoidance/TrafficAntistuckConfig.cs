namespace CitySim.Traffic.Avoidance;

/// <summary>Seconds after which standing cars are removed when nobody sees them.</summary>
public sealed record TrafficAntistuckConfig
{
    /// <summary>Time for cars far from the player that are blocked by an obstacle.</summary>
    public float ObstacleStuckTime { get; init; } = 20;

    /// <summary>Time for all other cars, for example those that wait for space behind a crossroad.</summary>
    public float LongestWait { get; init; } = 75;
}
