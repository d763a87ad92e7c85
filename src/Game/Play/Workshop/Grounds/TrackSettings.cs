using System.ComponentModel.DataAnnotations;

namespace Veyra.Play.Workshop.Grounds;

/// <summary>Settings of the rows of ramps. Offsets are in metres, the slope is in degrees.</summary>
public sealed class TrackSettings
{
    [Range(0, 12)]
    public int XCount { get; set; } = 3;

    [Range(0, 12)]
    public int ZCount { get; set; } = 4;

    [Range(8, 60)]
    public float XOffset { get; set; } = 16;

    [Range(15, 100)]
    public float ZOffset { get; set; } = 40;

    [Range(3, 35)]
    public float Slope { get; set; } = 12;
}
