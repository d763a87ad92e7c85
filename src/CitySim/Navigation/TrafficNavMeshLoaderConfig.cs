namespace CitySim.Navigation;

/// <summary>Settings for standing cars that block the navigation mesh.</summary>
public sealed record TrafficNavMeshLoaderConfig
{
    /// <summary>Margin in metres that is blocked on each side of a car.</summary>
    public float SizeOffset { get; init; }

    /// <summary>Seconds between two updates of the navigation mesh.</summary>
    public float LoadFrequency { get; init; } = 0.4f;

    /// <summary>Distance in metres from a searching person within which cars are considered.</summary>
    public float Distance { get; init; } = 25;
}
