using System.ComponentModel.DataAnnotations;

namespace CitySim.Workshop.Grounds;

/// <summary>Settings for people in rows.</summary>
public sealed class CrowdSquareSettings
{
    [Range(0, 200_000)]
    public int SpawnCount { get; set; } = 1000;

    /// <summary>Whether the camera is far away, where people are drawn as small pictures instead of bodies.</summary>
    public bool IsFarAway { get; set; }

    public bool RandomizeSkin { get; set; } = true;

    [Range(1, 1000)]
    public int ObjectInRowCount { get; set; } = 30;

    /// <summary>Distance in metres between two people.</summary>
    [Range(0.5, 10)]
    public float SpawnOffset { get; set; } = 1;

    public CrowdMotion AnimationType { get; set; }
}
