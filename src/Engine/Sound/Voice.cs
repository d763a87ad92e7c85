using Silk.NET.OpenAL;

namespace Engine.Sound;

/// One of the device's sources, lent to a sound while it plays.
sealed class Voice(AL al, SoundEffects? effects, uint source)
{
    SoundClip? clip;
    SoundStream? stream;
    float fade = 1, fadeSpeed;

    /// Grows whenever the source goes to another sound.
    public int Generation { get; private set; }

    public SoundSettings Settings { get; set; }

    public bool IsFree => clip == null;

    /// What it gives to the ear: the softest has to make room first.
    public float Loudness { get; private set; }

    public PlayingSound Start(SoundClip newClip, in SoundSettings settings)
    {
        Stop();
        Generation++;
        (clip, Settings, fade, fadeSpeed) = (newClip, settings, 1, 0);
        al.SetSourceProperty(source, SourceBoolean.SourceRelative, settings.Position == null);
        MoveTo(settings.Position ?? Vector3.Zero, Vector3.Zero);
        if (newClip.IsStreamed)
        {
            al.SetSourceProperty(source, SourceBoolean.Looping, false);
            stream = new SoundStream(al, source, newClip) { IsLooping = settings.IsLooping };
            stream.Start();
        }
        else
        {
            al.SetSourceProperty(source, SourceBoolean.Looping, settings.IsLooping);
            al.SetSourceProperty(source, SourceInteger.Buffer, (int)newClip.Buffer);
        }
        Apply();
        al.SourcePlay(source);
        return new PlayingSound(this);
    }

    public void FadeOut(float seconds) => fadeSpeed = seconds <= 0 ? float.MaxValue : 1 / seconds;

    public void MoveTo(Vector3 position, Vector3 velocity)
    {
        if (Settings.Position != null)
            Settings = Settings with { Position = position };
        // The device's z points backwards.
        al.SetSourceProperty(source, SourceVector3.Position, position.X, position.Y, -position.Z);
        al.SetSourceProperty(source, SourceVector3.Velocity, velocity.X, velocity.Y, -velocity.Z);
    }

    public void Update()
    {
        if (clip == null)
            return;
        fade -= fadeSpeed * Time.UnscaledDelta;
        if (fade <= 0)
        {
            Stop();
            return;
        }
        Apply();
        if (stream != null)
        {
            stream.IsLooping = Settings.IsLooping;
            stream.Update();
        }
        al.GetSourceProperty(source, GetSourceInteger.SourceState, out var state);
        if ((SourceState)state == SourceState.Playing)
            return;
        if (stream is { IsOver: false })
            al.SourcePlay(source);
        else
            Stop();
    }

    public void Stop()
    {
        if (clip == null)
            return;
        al.SourceStop(source);
        al.SetSourceProperty(source, SourceInteger.Buffer, 0);
        stream?.Dispose();
        (clip, stream) = (null, null);
        Loudness = 0;
        Generation++;
    }

    void Apply()
    {
        var distance = Settings.Position is { } place ? Vector3.Distance(place, Sounds.ListenerPosition) : 0;
        // The device never lets a distant sound die away: it does so over the last fifth of its reach.
        var reach = Math.Clamp((Settings.HeardWithin - distance) / (Settings.HeardWithin / 5), 0, 1);
        var volume = Settings.Volume * (Settings.Group?.Volume ?? 1) * Math.Clamp(fade, 0, 1) * reach;
        al.SetSourceProperty(source, SourceFloat.Gain, volume);
        al.SetSourceProperty(source, SourceFloat.Pitch, Math.Clamp(Settings.Pitch, 0.05f, 8));
        al.SetSourceProperty(source, SourceFloat.ReferenceDistance, Settings.FullWithin);
        al.SetSourceProperty(source, SourceFloat.MaxDistance, Settings.HeardWithin);
        effects?.Apply(source, Settings.Clearness * Sounds.Clearness, Settings.Echo);
        Loudness = volume * Settings.FullWithin / MathF.Max(distance, Settings.FullWithin);
    }
}
