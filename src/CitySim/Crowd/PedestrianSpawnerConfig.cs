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

    /// At how many places of the pavements a group stands and talks, and how many seats and shop windows have somebody.
    public float TalkingPedestrianSpawnChance { get; init; } = 0.04f;

    public float SeatedShare { get; init; } = 0.3f;

    public float WindowShare { get; init; } = 0.25f;

    /// For so many seconds.
    public Vector2 StayTime { get; init; } = new(60, 240);
}
