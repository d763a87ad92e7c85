namespace CitySim.Crowd;

/// How many people there are, and where.
public sealed record PedestrianSpawnerConfig
{
    public int MinPedestrianCount { get; init; } = 400;

    /// Metres from the player's camera beyond which nobody lives.
    public float MaxDistance { get; init; } = 160;

    /// Seconds between two rounds, and people in each.
    public float SpawnDelay { get; init; } = 0.25f;

    public int MaxSpawnCountByIteration { get; init; } = 8;

    /// How many of those who come are groups who stand and talk, for so many seconds.
    public float TalkingPedestrianSpawnChance { get; init; } = 0.04f;

    public Vector2 TalkTime { get; init; } = new(10, 50);

    /// Where people like to stand together.
    public Vector2 TalkAreaTime { get; init; } = new(60, 240);
}
