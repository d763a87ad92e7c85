using System.ComponentModel.DataAnnotations;

namespace CitySim.Workshop.Grounds;

/// <summary>Settings for rows of cars. Offsets are in metres.</summary>
public sealed class CarRowsSettings
{
    [Range(1, 40)]
    public int Rows { get; set; } = 5;

    [Range(1, 100)]
    public int CountPerRow { get; set; } = 20;

    [Range(1, 50)]
    public float XOffset { get; set; } = 3;

    [Range(4, 50)]
    public float ZOffset { get; set; } = 7;
}
