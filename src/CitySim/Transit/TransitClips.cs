using Engine.Sound;

namespace CitySim.Transit;

/// <summary>Sounds of buses and trams. Those that are null aren't played.</summary>
public sealed class TransitClips
{
    /// <summary>Looping sound of a tram's wheels.</summary>
    public SoundClip? Roll { get; init; }

    public SoundClip? Motor { get; init; }

    public SoundClip? Squeal { get; init; }

    public SoundClip? Bell { get; init; }

    public SoundClip? DoorsOpen { get; init; }

    public SoundClip? DoorsClose { get; init; }
}
