namespace Engine.Sound;

/// A sound that was started. Harmless when it is over: then it does nothing.
public readonly struct PlayingSound
{
    readonly Track? track;
    readonly int generation;

    internal PlayingSound(Track track)
    {
        generation = track.Generation;
        this.track = track;
    }

    /// Also while it pauses, and while louder ones have taken all voices.
    public bool IsPlaying => track != null && track.Generation == generation;

    /// A voice of the device plays it.
    public bool IsHeard => IsPlaying && track!.Voice != null;

    /// What it gives to the ear, as a factor; 0 while it pauses.
    public float Loudness => IsPlaying && !track!.IsPaused ? track.Loudness : 0;

    /// It was stopped and fades out.
    public bool IsEnding => IsPlaying && track!.IsEnding;

    /// Seconds since its start, or since the clip began anew.
    public float Time => IsPlaying ? (float)track!.Place : 0;

    /// Changes how it sounds, as: sound.Settings = sound.Settings with { Pitch = 1.2f };
    public SoundSettings Settings
    {
        get => IsPlaying ? track!.Settings : default;
        set
        {
            if (IsPlaying)
                track!.Settings = value;
        }
    }

    /// Fades out, so that it doesn't click.
    public void Stop(float fadeSeconds = 0.02f)
    {
        if (IsPlaying)
            track!.FadeOut(fadeSeconds, ends: true);
    }

    public void Pause(float fadeSeconds = 0.02f)
    {
        if (IsPlaying)
            track!.FadeOut(fadeSeconds, ends: false);
    }

    public void Resume(float fadeSeconds = 0.02f)
    {
        if (IsPlaying)
            track!.FadeIn(fadeSeconds);
    }

    /// To so many seconds after the start of the clip.
    public void Seek(float seconds)
    {
        if (IsPlaying)
            track!.Seek(seconds);
    }

    public void MoveTo(Vector3 position)
    {
        if (IsPlaying)
            track!.Settings = track.Settings with { Position = position };
    }
}
