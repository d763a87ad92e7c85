namespace CitySim.Roads.Records;

/// <summary>
/// Traffic lights that always show the same state. All groups of a crossroad have cycles of equal length. A group with a trigger distance
/// (metres) needs no cycle: it is red until a vehicle is that near, and the others are green.
/// </summary>
public sealed record LightGroup(List<LightPhase> Cycle, List<LightHead> Heads, float TriggerDistance = 0)
{
    /// <summary>Whether the lights are arrows for left turns, beside the lights of the same road.</summary>
    public bool IsArrow { get; init; }

    /// <summary>Lights for pedestrians who cross together with this group. They have a red lamp above a green one.</summary>
    public List<LightHead> WalkerHeads { get; init; } = [];
}
