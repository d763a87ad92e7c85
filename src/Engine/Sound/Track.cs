namespace Engine.Sound;

/// <summary>
/// A sound that was started. Without a voice it only keeps its time, so that it can continue at the right position later.
/// </summary>
sealed class Track
{
    /// <summary>Shortest fade in seconds that doesn't click.</summary>
    const float ShortestFade = 0.005f;

    Action? ended;
    SoundDecoder? decoder;
    float fade, fadeSpeed;
    bool isFadingOut, endsWithFade;

    /// <summary>Incremented when the track is reused for another sound.</summary>
    public int Generation { get; private set; }

    public SoundClip? Clip { get; private set; }

    /// <summary>The source of the samples if the sound isn't a clip.</summary>
    public ISampleSource? Source { get; private set; }

    public SoundSettings Settings { get; set; }

    public Voice? Voice { get; private set; }

    /// <summary>Current time in the clip, in seconds.</summary>
    public double Place { get; private set; }

    public bool IsPaused { get; private set; }

    public bool IsEnding => isFadingOut && endsWithFade;

    /// <summary>Volume at the listener, including the distance.</summary>
    public float Loudness { get; private set; }

    /// <summary>Volume including fades and obstacles, but without the distance.</summary>
    public float Volume { get; private set; }

    /// <summary>Calculates where the sound seems to come from and how much of it reaches the listener.</summary>
    public Hearing Hearing { get; } = new();

    public void Start(SoundClip? clip, ISampleSource? source, in SoundSettings settings, Action? whenEnded)
    {
        Clip = clip;
        Source = source;
        Settings = settings;
        ended = whenEnded;
        Place = settings.From;
        fade = settings.FadeIn > 0 ? 0 : 1;
        fadeSpeed = settings.FadeIn > 0 ? 1 / settings.FadeIn : 0;
        isFadingOut = IsPaused = false;
        Hearing.Start(settings.Position);
        Weigh();
    }

    public void FadeOut(float seconds, bool ends)
    {
        isFadingOut = true;
        endsWithFade = ends;
        fadeSpeed = 1 / MathF.Max(seconds, ShortestFade);
    }

    public void FadeIn(float seconds)
    {
        if (IsPaused)
            fade = 0;
        isFadingOut = IsPaused = false;
        fadeSpeed = 1 / MathF.Max(seconds, ShortestFade);
    }

    public void Seek(float seconds)
    {
        LetGo();
        Place = Clip is { Duration: > 0 } clip ? Settings.IsLooping ? seconds % clip.Duration : seconds : 0;
    }

    /// <summary>Advances the time. Returns false if the sound has ended.</summary>
    public bool Advance(float seconds)
    {
        if (IsPaused)
            return !IsEnding;
        fade = Math.Clamp(fade + (isFadingOut ? -fadeSpeed : fadeSpeed) * seconds, 0, 1);
        if (isFadingOut && fade == 0)
        {
            IsPaused = true;
            LetGo();
            return !endsWithFade;
        }
        Hearing.Update(Settings.Position, seconds);
        Weigh();
        Place += seconds * Settings.Pitch;
        if (Clip != null && Settings.IsLooping && Place >= Clip.Duration)
            Place %= Clip.Duration;
        // While the sound has a voice, the device determines when it ends.
        return Voice?.Update(this) ?? (Clip != null && Settings.IsLooping || Place < (Clip?.Duration ?? Source!.Seconds));
    }

    public void Take(Voice voice)
    {
        Voice = voice;
        voice.Start(this);
    }

    /// <summary>Returns the samples for a voice that streams, starting at the current time.</summary>
    public ISampleSource Samples()
    {
        if (Clip == null)
            return Source!;
        decoder ??= new SoundDecoder(Clip);
        decoder.IsLooping = Settings.IsLooping;
        decoder.Seek((int)(Place * SoundFile.Rate));
        return decoder;
    }

    public void ForgetDecoder() => decoder = null;

    public void LetGo()
    {
        Voice?.Stop();
        Voice = null;
    }

    /// <summary>Ends the sound. The callback is called at the start of the next frame.</summary>
    public void End()
    {
        LetGo();
        Generation++;
        Clip = null;
        Source = null;
        decoder = null;
        if (ended != null)
            GameLoop.Current.MainThread.Post(static told => ((Action)told!)(), ended);
        ended = null;
    }

    void Weigh()
    {
        // The device never fades a distant sound out completely. This is done here over the last fifth of the range.
        var reach = Settings.Position == null ? 1
            : Math.Clamp((Settings.HeardWithin - Hearing.Distance) / (Settings.HeardWithin / 5), 0, 1);
        Volume = Settings.Volume * (Settings.Group?.WholeVolume ?? 1) * fade * reach * Hearing.Volume;
        Loudness = Volume * Settings.FullWithin / MathF.Max(Hearing.Distance, Settings.FullWithin);
    }
}
