namespace CitySim.Traffic.Lanes;

/// <summary>Settings for lane changes, in metres and seconds.</summary>
public sealed record TrafficChangeLaneConfig
{
    /// <summary>Shortest and longest time between two decisions.</summary>
    public Vector2 CheckFrequency { get; init; } = new(0.5f, 1.5f);

    /// <summary>Time after a lane change in which there is no further one.</summary>
    public float BlockDurationAfterChangeLane { get; init; } = 10;

    /// <summary>Time for which drivers indicate before they move over.</summary>
    public float SignalDuration { get; init; } = 1.2f;

    /// <summary>Time after which drivers give up if there is no gap.</summary>
    public float LongestSignal { get; init; } = 5;

    /// <summary>Time after which a driver who must change lanes accepts the smallest gap.</summary>
    public float Patience { get; init; } = 15;

    /// <summary>Distance to the car ahead below which a driver considers another lane.</summary>
    public float MinDistanceToLastCarInLane { get; init; } = 18;

    /// <summary>A driver changes lanes if the other lane has fewer cars by at least this number.</summary>
    public int MinCarDiffToChangeLane { get; init; } = 1;

    /// <summary>
    /// A driver also changes lanes if the car ahead is slower than the speed limit, and slower than the cars in the other lane, by more
    /// than this.
    /// </summary>
    public float MaxSpeedDiff { get; init; } = 10 / 3.6f;

    /// <summary>Chance from 0 to 1 to change lanes without a reason, at each decision.</summary>
    public float RandomChangeLaneChance { get; init; }

    /// <summary>Driving time that the sideways movement takes.</summary>
    public float Duration { get; init; } = 2.4f;

    /// <summary>Shortest and longest distance of the sideways movement.</summary>
    public Vector2 Length { get; init; } = new(9, 34);

    /// <summary>
    /// Distance before the end of a lane at which a change must be complete, because the island of a tram stop may follow.
    /// </summary>
    public float MaxDistanceToEndOfPath { get; init; } = 20;
}
