namespace CitySim.Crowd;

/// <summary>Settings for the murmur of a crowd around the player. Distances are in metres.</summary>
public sealed record CrowdSoundData
{
    /// <summary>Number of people within <see cref="InnerDistance"/> at which the murmur is loudest.</summary>
    public int InnerCrowdSoundCount { get; init; } = 25;

    /// <summary>Number of people within <see cref="OuterDistance"/> at which the outer area adds most to the murmur.</summary>
    public int OuterCrowdSoundCount { get; init; } = 90;

    /// <summary>Least number of people for any sound.</summary>
    public int MinCrowdSoundCount { get; init; } = 5;

    /// <summary>Radius of the area around the player in which people count for <see cref="InnerCrowdSoundCount"/>.</summary>
    public float InnerDistance { get; init; } = 8;

    /// <summary>Radius of the area around the player in which people count for <see cref="OuterCrowdSoundCount"/>.</summary>
    public float OuterDistance { get; init; } = 25;

    /// <summary>Greatest volume that people in the outer area cause.</summary>
    public float OuterMaxVolume { get; init; } = 0.4f;

    /// <summary>Volume with the least number of people.</summary>
    public float MinVolume { get; init; } = 0.05f;

    /// <summary>Rate per second at which the volume follows the crowd.</summary>
    public float LerpVolumeSpeed { get; init; } = 2;

    /// <summary>Height above the street from which the murmur fades.</summary>
    public float MinHeightMuting { get; init; } = 15;

    /// <summary>Height above the street at which the murmur is silent.</summary>
    public float MaxHeight { get; init; } = 40;

    public float VolumeFor(int inner, int outer, float height)
    {
        var least = inner + outer < MinCrowdSoundCount ? 0 : MinVolume;
        var far = MathF.Max(MathF.Min((float)outer / OuterCrowdSoundCount, OuterMaxVolume), least);
        var near = (float)inner / InnerCrowdSoundCount;
        var volume = MathF.Max(MathF.Min(near + (1 - near) * far, 1), least);
        return volume * Math.Clamp((MaxHeight - MathF.Abs(height)) / MathF.Max(MaxHeight - MinHeightMuting, 0.001f), 0, 1);
    }
}
