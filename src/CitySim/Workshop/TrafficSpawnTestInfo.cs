using System.ComponentModel.DataAnnotations;

namespace CitySim.Workshop;

/// <summary>A car that is put onto a crossroad to test it.</summary>
public sealed class TrafficSpawnTestInfo
{
    /// <summary>Number of the road from which the car comes, from 0 on, in the same order as the crosswalks.</summary>
    public int TrafficNodeIndex { get; set; }

    /// <summary>Number of its lane, counted from the middle of the road.</summary>
    public int PathLaneIndex { get; set; }

    /// <summary>Number of the way across the crossroad among those that begin in the lane.</summary>
    public int PathIndexInLane { get; set; }

    /// <summary>Place on this way, from 0 at the stop line to 1 behind the crossroad.</summary>
    [Range(0.0, 1)]
    public float NormalizedPathPosition { get; set; }

    /// <summary>Seconds after which the car appears.</summary>
    [Range(0.0, 60)]
    public float SpawnDelay { get; set; }

    /// <summary>Whether the car stays where it appears.</summary>
    public bool IdleCar { get; set; }

    /// <summary>Number of the car's model in the traffic.</summary>
    public int SpawnCarModel { get; set; }

    internal bool IsSound => NormalizedPathPosition is >= 0 and <= 1 && SpawnDelay is >= 0 and <= 60;
}
