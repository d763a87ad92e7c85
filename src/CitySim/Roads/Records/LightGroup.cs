namespace CitySim.Roads.Records;

/// Lights that always show the same. All groups of a crossroad have cycles of the same length. With a distance they need none: they are red
/// until somebody is as near as that, and all others of the crossroad are green.
public sealed record LightGroup(List<LightPhase> Cycle, List<LightHead> Heads, float TriggerDistance = 0)
{
    /// For those on foot who cross with these lights: red above green.
    public List<LightHead> WalkerHeads { get; init; } = [];
}
