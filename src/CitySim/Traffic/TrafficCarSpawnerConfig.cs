namespace CitySim.Traffic;

/// <summary>Settings for the number of cars around the player and for how they appear.</summary>
public sealed record TrafficCarSpawnerConfig
{
    /// <summary>Wanted number of cars within the simulated area.</summary>
    public int PreferableCount { get; init; } = 250;

    /// <summary>Seconds between two rounds in which cars appear.</summary>
    public float SpawnDelay { get; init; } = 0.5f;

    /// <summary>Most cars that appear in one round.</summary>
    public int MaxSpawnCountByIteration { get; init; } = 6;

    /// <summary>Least distance in metres between a new car and others.</summary>
    public float MinSpawnCarDistance { get; init; } = 12;
}
