using System.ComponentModel.DataAnnotations;

namespace CitySim.Workshop.Grounds;

/// People in rows. What moves does so on the spot.
public sealed class CrowdSquareSettings
{
    [Range(0, 200_000)]
    public int SpawnCount { get; set; } = 1000;

    /// From near they have bodies, from afar they are small pictures.
    public bool IsFarAway { get; set; }

    public bool RandomizeSkin { get; set; } = true;

    [Range(1, 1000)]
    public int ObjectInRowCount { get; set; } = 30;

    /// Metres from one to the next.
    [Range(0.5, 10)]
    public float SpawnOffset { get; set; } = 1;

    public CrowdMotion AnimationType { get; set; }
}
