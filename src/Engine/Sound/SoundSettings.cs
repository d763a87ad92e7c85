namespace Engine.Sound;

/// How a sound is to be played. Without a position it is heard as it is, from nowhere.
public readonly record struct SoundSettings()
{
    /// From here on a sound never has to make room for another, such as music and speech.
    public const int AlwaysHeard = 100;

    public float Volume { get; init; } = 1;

    /// 2 is an octave higher, and twice as fast.
    public float Pitch { get; init; } = 1;

    public bool IsLooping { get; init; }

    /// Seconds into the clip at which it begins.
    public float From { get; init; }

    /// Seconds in which it grows.
    public float FadeIn { get; init; }

    public Vector3? Position { get; init; }

    /// Within it the sound is as loud as it can be; at twice the distance, half as loud.
    public float FullWithin { get; init; } = 2;

    /// Further away it is not heard, and costs nothing.
    public float HeardWithin { get; init; } = 80;

    /// The share of high tones that comes through: 1 is clear, 0 behind a wall.
    public float Clearness { get; init; } = 1;

    /// The share that the place sends back.
    public float Echo { get; init; }

    /// When all voices are taken, the higher is heard, and among equals the louder.
    public int Priority { get; init; }

    public SoundGroup? Group { get; init; }
}
