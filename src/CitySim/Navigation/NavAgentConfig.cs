namespace CitySim.Navigation;

/// <summary>Settings for when people search for a way round cars.</summary>
public sealed record NavAgentConfig
{
    /// <summary>Seconds between two checks of the same person.</summary>
    public float RecalcFrequency { get; init; } = 1;

    /// <summary>Distance in metres ahead within which cars matter.</summary>
    public float MaxDistanceToObstacle { get; init; } = 10;

    /// <summary>Difference in height, in metres, within which cars matter.</summary>
    public float MaxHeightDiff { get; init; } = 10;

    /// <summary>Distance in metres from the player's camera within which people search for a way round cars.</summary>
    public float Near { get; init; } = 40;
}
