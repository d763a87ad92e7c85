namespace CitySim.Roads.Records;

/// Lights that always show the same. All groups of a crossroad have cycles of the same length.
public sealed record LightGroup(List<LightPhase> Cycle, List<LightHead> Heads);
