namespace CitySim.Crowd.Fear;

/// <summary>Settings for what frightens people, in metres and seconds.</summary>
public sealed record ScaryTriggerConfig
{
    /// <summary>Radius in metres around a frightening place in which people flee.</summary>
    public float Distance { get; init; } = 12;

    /// <summary>Seconds for which a place frightens people.</summary>
    public float Duration { get; init; } = 2;

    /// <summary>Radius in metres around a shot in which people flee.</summary>
    public float ShotDistance { get; init; } = 25;

    /// <summary>Time for which a person runs.</summary>
    public float ImpactDuration { get; init; } = 6;

    /// <summary>Chance from 0 to 1 that a running person in view of the player screams.</summary>
    public float ChanceToScream { get; init; } = 0.2f;

    /// <summary>Most people who scream at the same time.</summary>
    public int ScreamEntityLimit { get; init; } = 4;

    /// <summary>Longest time before the scream.</summary>
    public float ScreamDelay { get; init; } = 1;
}
