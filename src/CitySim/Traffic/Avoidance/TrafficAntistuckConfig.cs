namespace CitySim.Traffic.Avoidance;

/// After how many seconds a car that stands is taken away, when nobody sees it.
public sealed record TrafficAntistuckConfig
{
    /// Somebody is in its way, far from the player.
    public float ObstacleStuckTime { get; init; } = 20;

    /// It waits for others to go first, or for room behind the crossroad.
    public float LongestWait { get; init; } = 75;
}
