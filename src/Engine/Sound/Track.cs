namespace Engine.Sound;

/// A sound that was started, heard or not: while others take all voices it keeps only its clock, and comes back at the right place.
sealed class Track
{
    /// Shorter changes of loudness click.
    const float ShortestFade = 0.005f;

    Action? ended;
    SoundDecoder? decoder;
    float fade, fadeSpeed;
    bool isFadingOut, endsWithFade;

    /// Grows whenever it goes to another sound.
    public int Generation { get; private set; }

    public SoundClip? Clip { get; private set; }

    /// Of what isn't a clip.
    public ISampleSource? Source { get; private set; }

    public SoundSettings Settings { get; set; }

    public Voice? Voice { get; private set; }

    /// Seconds into the clip.
    public double Place { get; private set; }

    public bool IsPaused { get; private set; }

    public bool IsEnding => isFadingOut && endsWithFade;

    /// What it would give to the ear.
    public float Loudness { get; private set; }

    /// The share of it that is left while it fades and near the end of its reach.
    public float Volume { get; private set; }

    /// Where the ear takes it to be, how much of it comes through, and which room answers.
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

    /// False when it is over.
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
        // While it is heard the device knows best when it is over.
        return Voice?.Update(this) ?? (Clip != null && Settings.IsLooping || Place < (Clip?.Duration ?? Source!.Seconds));
    }

    public void Take(Voice voice)
    {
        Voice = voice;
        voice.Start(this);
    }

    /// What a voice plays piece by piece, from where the sound is now.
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

    /// Whoever waits for it hears of it at the start of the next frame.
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
        // The device never lets a distant sound die away: it does so over the last fifth of its reach.
        var reach = Settings.Position == null ? 1
            : Math.Clamp((Settings.HeardWithin - Hearing.Distance) / (Settings.HeardWithin / 5), 0, 1);
        Volume = Settings.Volume * (Settings.Group?.WholeVolume ?? 1) * fade * reach * Hearing.Volume;
        Loudness = Volume * Settings.FullWithin / MathF.Max(Hearing.Distance, Settings.FullWithin);
    }
}
