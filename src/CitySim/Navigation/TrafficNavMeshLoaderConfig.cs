namespace CitySim.Navigation;

/// Which cars close the ground on which they stand.
public sealed record TrafficNavMeshLoaderConfig
{
    /// Metres to each side that are closed beside it.
    public float SizeOffset { get; init; }

    /// Seconds between two looks at who stands where.
    public float LoadFrequency { get; init; } = 0.4f;

    /// Metres from somebody who finds his way.
    public float Distance { get; init; } = 25;
}
