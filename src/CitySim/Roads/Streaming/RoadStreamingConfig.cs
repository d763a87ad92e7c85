namespace CitySim.Roads.Streaming;

/// <summary>
/// Distances from the player, in metres, at which roads of a large city are loaded and unloaded. Cars are simulated within a smaller
/// radius.
/// </summary>
public sealed record RoadStreamingConfig
{
    public float DistanceForStreamingIn { get; init; } = 400;

    public float DistanceForStreamingOut { get; init; } = 470;

    /// <summary>Most sections that are loaded in one frame.</summary>
    public int MostAtOnce { get; init; } = 1;
}
