namespace CitySim.Crowd;

/// When one hears the murmur of many. Metres and seconds.
public sealed record CrowdSoundData
{
    /// People round the player, and farther away, who make it as loud as it can be; with fewer than the least there is silence.
    public int InnerCrowdSoundCount { get; init; } = 25;

    public int OuterCrowdSoundCount { get; init; } = 90;

    public int MinCrowdSoundCount { get; init; } = 5;

    public float InnerDistance { get; init; } = 8;

    public float OuterDistance { get; init; } = 25;

    public float OuterMaxVolume { get; init; } = 0.4f;

    public float MinVolume { get; init; } = 0.05f;

    /// How fast it changes.
    public float LerpVolumeSpeed { get; init; } = 2;

    /// Above the street it fades from here on, and is gone there.
    public float MinHeightMuting { get; init; } = 15;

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
