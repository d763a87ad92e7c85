namespace CitySim.Navigation;

/// When people leave their straight way for one that leads round cars.
public sealed record NavAgentConfig
{
    /// Seconds between two looks ahead of one person.
    public float RecalcFrequency { get; init; } = 1;

    /// Metres ahead and in height within which a car matters.
    public float MaxDistanceToObstacle { get; init; } = 10;

    public float MaxHeightDiff { get; init; } = 10;

    /// Metres from the player's camera within which people look for such ways. Farther away nobody sees the difference.
    public float Near { get; init; } = 40;
}
