using Engine.Sound;

namespace CitySim.Transit;

/// What buses and trams sound like. Null is silent.
public sealed class TransitClips
{
    /// Of a tram, going round.
    public SoundClip? Roll { get; init; }

    public SoundClip? Motor { get; init; }

    public SoundClip? Squeal { get; init; }

    public SoundClip? Bell { get; init; }

    public SoundClip? DoorsOpen { get; init; }

    public SoundClip? DoorsClose { get; init; }
}
