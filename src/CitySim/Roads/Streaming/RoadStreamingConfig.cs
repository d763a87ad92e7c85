namespace CitySim.Roads.Streaming;

/// How far around the player the roads of a large city are there, in metres. Cars live within less.
public sealed record RoadStreamingConfig
{
    public float DistanceForStreamingIn { get; init; } = 400;

    public float DistanceForStreamingOut { get; init; } = 470;

    /// Sections that come in one frame.
    public int MostAtOnce { get; init; } = 1;
}
