namespace CitySim.Traffic.Lanes;

/// When drivers change lanes. Metres and seconds.
public sealed record TrafficChangeLaneConfig
{
    /// Between two thoughts of it, and after a change.
    public Vector2 CheckFrequency { get; init; } = new(0.5f, 1.5f);

    public float BlockDurationAfterChangeLane { get; init; } = 10;

    /// They indicate for a moment before they move over, and give up when there is no gap.
    public float SignalDuration { get; init; } = 1.2f;

    public float LongestSignal { get; init; } = 5;

    /// Who has to change takes the smallest gap after so long.
    public float Patience { get; init; } = 15;

    /// A car that is so near ahead makes them think of the other lane, if there are so many fewer in it,
    public float MinDistanceToLastCarInLane { get; init; } = 18;

    public int MinCarDiffToChangeLane { get; init; } = 1;

    /// or if it is so much slower than they would like to be.
    public float MaxSpeedDiff { get; init; } = 10 / 3.6f;

    /// That they do it for no reason at all, each time when they think of it.
    public float RandomChangeLaneChance { get; init; }

    /// The way on which they move over lasts so long, within limits.
    public float Duration { get; init; } = 2.4f;

    public Vector2 Length { get; init; } = new(9, 34);

    /// They are done with it so long before the end of the lane, where the island of a tram stop can lie.
    public float MaxDistanceToEndOfPath { get; init; } = 20;
}
