namespace Soundscape;

/// <summary>The perceived loudness of a kind of sounds, and rules that all of them share.</summary>
sealed record SoundKind(float Loudness)
{
    internal static readonly SoundKind Hover = new(-38), Click = new(-30), Reward = new(-26),
        Step = new(-26) { AboveAir = 15 }, Thing = new(-26), Air = new(-28), Voice = new(-24) { AboveAir = 26 },
        Horn = new(-18), Shot = new(-20);

    /// <summary>Calls of animals: soft and rare, with variants.</summary>
    internal static readonly SoundKind Call = new(-36) { MayWhistle = true };

    internal static readonly SoundKind Engine = new(-19) { IsLoop = true, LostOnSmallSpeakers = 6, AboveAir = 24 };

    /// <summary>True for sounds that repeat without a pause.</summary>
    internal bool IsLoop { get; init; }

    /// <summary>
    /// Largest difference in decibels between the whole sound and the part between 4 and 12 kHz. Sounds with less of it seem to come
    /// through a wall.
    /// </summary>
    internal float AboveAir { get; init; } = 60;

    /// <summary>True if lasting tones between 2 and 5 kHz are kept.</summary>
    internal bool MayWhistle { get; init; }

    /// <summary>Decibels that a sound may lose on the small speakers of a laptop.</summary>
    internal float LostOnSmallSpeakers { get; init; } = 3;

    /// <summary>Returns the kind of background sounds.</summary>
    internal static SoundKind Bed(float loudness) => new(loudness) { IsLoop = true, AboveAir = 26 };

    /// <summary>
    /// Returns the kind of parts of music. Single parts may consist of bass or of high notes alone, because only their mix matters.
    /// </summary>
    internal static SoundKind MusicPart(float loudness) =>
        Bed(loudness) with { LostOnSmallSpeakers = 100, MayWhistle = true, AboveAir = 60 };
}
