namespace CitySim.Crowd.Fear;

/// What frightens people. Metres and seconds.
public sealed record ScaryTriggerConfig
{
    /// Around a place that frightens, and how long it does.
    public float Distance { get; init; } = 12;

    public float Duration { get; init; } = 2;

    /// Around a shot.
    public float ShotDistance { get; init; } = 25;

    /// How long somebody runs.
    public float ImpactDuration { get; init; } = 6;

    /// Whoever runs may scream, if the player sees him and not too many do already.
    public float ChanceToScream { get; init; } = 0.2f;

    public int ScreamEntityLimit { get; init; } = 4;

    /// The longest time before he does.
    public float ScreamDelay { get; init; } = 1;
}
