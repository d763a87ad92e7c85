namespace Engine.Sound;

/// <summary>A handle to a sound that was started. After the sound has ended, all members do nothing.</summary>
public readonly struct PlayingSound
{
    readonly Track? track;
    readonly int generation;

    internal PlayingSound(Track track)
    {
        generation = track.Generation;
        this.track = track;
    }

    /// <summary>True until the sound has ended, also while it is paused or inaudible because louder sounds use all voices.</summary>
    public bool IsPlaying => track != null && track.Generation == generation;

    /// <summary>True if the sound is currently played by a voice of the device.</summary>
    public bool IsHeard => IsPlaying && track!.Voice != null;

    /// <summary>Volume at the listener as a factor; 0 while the sound is paused.</summary>
    public float Loudness => IsPlaying && !track!.IsPaused ? track.Loudness : 0;

    /// <summary>True if the sound was stopped and is fading out.</summary>
    public bool IsEnding => IsPlaying && track!.IsEnding;

    /// <summary>Seconds since the start of the clip. For loops, it starts again with each round.</summary>
    public float Time => IsPlaying ? (float)track!.Place : 0;

    /// <summary>The current settings. To change one: <c>sound.Settings = sound.Settings with { Pitch = 1.2f };</c></summary>
    public SoundSettings Settings
    {
        get => IsPlaying ? track!.Settings : default;
        set
        {
            if (IsPlaying)
                track!.Settings = value;
        }
    }

    /// <summary>Stops the sound with a short fade, which avoids a click.</summary>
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

    /// <summary>Jumps to a time in seconds from the start of the clip.</summary>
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
