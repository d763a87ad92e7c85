namespace CitySim.Crowd;

/// <summary>Settings for the number of people and for where they appear.</summary>
public sealed record PedestrianSpawnerConfig
{
    /// <summary>Wanted number of people around the player.</summary>
    public int MinPedestrianCount { get; init; } = 400;

    /// <summary>Distance in metres from the player's camera beyond which nobody is simulated.</summary>
    public float MaxDistance { get; init; } = 160;

    /// <summary>Seconds between two rounds in which people appear.</summary>
    public float SpawnDelay { get; init; } = 0.25f;

    /// <summary>Most people who appear in one round.</summary>
    public int MaxSpawnCountByIteration { get; init; } = 8;

    /// <summary>Share of the pavement nodes at which a group stands and talks.</summary>
    public float TalkingPedestrianSpawnChance { get; init; } = 0.04f;

    /// <summary>Share of the seats that are taken.</summary>
    public float SeatedShare { get; init; } = 0.3f;

    /// <summary>Share of the shop windows at which a person stands.</summary>
    public float WindowShare { get; init; } = 0.25f;

    /// <summary>Range of seconds for which people stay on a seat or at a shop window.</summary>
    public Vector2 StayTime { get; init; } = new(60, 240);
}
