namespace Soundscape;

/// How loud sounds of a kind are beside each other, as the ear weighs it, and what else holds for all of them.
sealed record SoundKind(float Loudness)
{
    internal static readonly SoundKind Hover = new(-38), Click = new(-30), Reward = new(-26),
        Step = new(-26) { AboveAir = 15 }, Thing = new(-26), Air = new(-28), Voice = new(-24), Horn = new(-18), Shot = new(-20);

    /// Whistles of animals: soft, seldom and never twice the same.
    internal static readonly SoundKind Call = new(-36) { MayWhistle = true };

    internal static readonly SoundKind Engine = new(-19) { IsLoop = true, LostOnSmallSpeakers = 6 };

    /// Goes on without an end.
    internal bool IsLoop { get; init; }

    /// Decibels from the whole down to what lies between 4 and 12 kHz, at most: farther down it sounds as if through a wall.
    internal float AboveAir { get; init; } = 60;

    /// A lasting tone between 2 and 5 kHz stays as it is.
    internal bool MayWhistle { get; init; }

    /// Decibels that a laptop may take away.
    internal float LostOnSmallSpeakers { get; init; } = 3;

    /// What lies under all others.
    internal static SoundKind Bed(float loudness) => new(loudness) { IsLoop = true };

    /// One may be all bass and another all air: what counts is what of them is heard together.
    internal static SoundKind MusicPart(float loudness) => Bed(loudness) with { LostOnSmallSpeakers = 100, MayWhistle = true };
}
