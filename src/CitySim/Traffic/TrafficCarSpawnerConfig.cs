namespace CitySim.Traffic;

/// How many cars there are, and how they come.
public sealed record TrafficCarSpawnerConfig
{
    /// Around the player.
    public int PreferableCount { get; init; } = 250;

    /// Seconds between two rounds, and cars in each.
    public float SpawnDelay { get; init; } = 0.5f;

    public int MaxSpawnCountByIteration { get; init; } = 6;

    /// Metres between a new car and others.
    public float MinSpawnCarDistance { get; init; } = 12;
}
