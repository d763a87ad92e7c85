using System.ComponentModel.DataAnnotations;

namespace CitySim.Workshop.Grounds;

/// <summary>Settings for a grid of crossroads.</summary>
public sealed class RoadGridSettings
{
    [Range(2, 20)]
    public int SquareCount { get; set; } = 5;

    /// <summary>Distance in metres between two crossroads.</summary>
    [Range(40, 150)]
    public float CreateOffset { get; set; } = 80;

    [Range(1, 4)]
    public int LaneCount { get; set; } = 1;

    public bool PedestrianSupported { get; set; } = true;
}
