namespace Engine.Sound;

/// <summary>Settings for playing a sound. Without a position, the sound has no direction and no distance.</summary>
public readonly record struct SoundSettings()
{
    /// <summary>Priority from which a sound always keeps its voice. Used for music and speech.</summary>
    public const int AlwaysHeard = 100;

    public float Volume { get; init; } = 1;

    /// <summary>Factor for speed and pitch. 2 is an octave higher.</summary>
    public float Pitch { get; init; } = 1;

    public bool IsLooping { get; init; }

    /// <summary>Time in the clip at which playback starts, in seconds.</summary>
    public float From { get; init; }

    /// <summary>Seconds in which the sound fades in.</summary>
    public float FadeIn { get; init; }

    public Vector3? Position { get; init; }

    /// <summary>Distance in metres within which the sound has its full volume. At twice the distance it is half as loud.</summary>
    public float FullWithin { get; init; } = 2;

    /// <summary>Distance in metres beyond which the sound isn't audible.</summary>
    public float HeardWithin { get; init; } = 80;

    /// <summary>Share of high frequencies, from 0 for muffled to 1 for clear.</summary>
    public float Clearness { get; init; } = 1;

    /// <summary>Volume of the echo, from 0 to 1.</summary>
    public float Echo { get; init; }

    /// <summary>If all voices are in use, sounds with a higher priority are played. Among equals, the louder ones are.</summary>
    public int Priority { get; init; }

    public SoundGroup? Group { get; init; }
}
