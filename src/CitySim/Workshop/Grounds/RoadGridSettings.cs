using System.ComponentModel.DataAnnotations;

namespace CitySim.Workshop.Grounds;

/// Crossroads in rows, as large as wanted.
public sealed class RoadGridSettings
{
    [Range(2, 20)]
    public int SquareCount { get; set; } = 5;

    /// Metres from one to the next.
    [Range(40, 150)]
    public float CreateOffset { get; set; } = 80;

    [Range(1, 4)]
    public int LaneCount { get; set; } = 1;

    public bool PedestrianSupported { get; set; } = true;
}
