namespace CitySim.Workshop;

/// A ring that one drives round, with roads that lead in and out.
public sealed class RoundaboutSettings
{
    public RoundaboutType Type { get; set; }

    /// <summary>With two nodes for each road, their share of the circle from it.</summary>
    public float InnerBaseOffset { get; set; } = 0.05f;

    /// <summary>Of the roads that have an entry; all others lead both ways.</summary>
    public List<EntranceType> RoadTypes { get; set; } = [];

    public int EntranceNodeCount { get; set; } = 4;

    public float OuterRadius { get; set; } = 26;

    public float InnerRadius { get; set; } = 13;

    public int InnerLaneCount { get; set; } = 1;

    public float EntranceSpeedLimit { get; set; } = 30;

    public float InnerSpeedLimit { get; set; } = 30;

    /// Turns the whole, as a share of the circle.
    public float BaseCircularOffset { get; set; }

    /// For each road that has one: a share of the circle by which it stands elsewhere.
    public List<float> Offsets { get; set; } = [];

    internal string? FindFault() =>
        EntranceNodeCount is < 2 or > 12 ? $"can't have {EntranceNodeCount} roads: a ring has 2 to 12"
        : !(InnerRadius > 3 && OuterRadius > InnerRadius + 3 && OuterRadius < 1000) ? "needs a ring of 3 m, and roads 3 m outside of it"
        : Type == RoundaboutType.DoubleInnerNodes && !(InnerBaseOffset > 0.01f && InnerBaseOffset < 0.49f / EntranceNodeCount)
            ? "has nodes in its ring that don't lie between its roads"
        : InnerLaneCount is < 1 or > 4 ? "has 1 to 4 lanes in its ring"
        : null;

    /// As a share of the circle.
    internal float PlaceOf(int entrance) =>
        BaseCircularOffset + (float)entrance / EntranceNodeCount + (entrance < Offsets.Count ? Offsets[entrance] : 0);
}
