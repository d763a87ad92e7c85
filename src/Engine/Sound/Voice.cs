using Silk.NET.OpenAL;

namespace Engine.Sound;

/// One of the device's sources, lent to a sound while it plays.
sealed unsafe class Voice(AL al, SoundEffects? effects, uint source)
{
    const int StreamBuffers = 4;
    const int StreamedSamples = SoundFile.Rate / 4;

    readonly uint[] streamBuffers = new uint[StreamBuffers];
    SoundClip? clip;
    SoundDecoder? stream;
    Task<int>? decoding;
    short[] decoded = [];
    float fade = 1, fadeSpeed;
    bool isEnding;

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
        (clip, Settings, fade, fadeSpeed, isEnding) = (newClip, settings, 1, 0, false);
        al.SetSourceProperty(source, SourceBoolean.SourceRelative, settings.Position == null);
        MoveTo(settings.Position ?? Vector3.Zero, Vector3.Zero);
        if (newClip.IsStreamed)
        {
            stream = new SoundDecoder(newClip);
            if (streamBuffers[0] == 0)
                fixed (uint* buffers = streamBuffers)
                    al.GenBuffers(StreamBuffers, buffers);
            al.SetSourceProperty(source, SourceBoolean.Looping, false);
            foreach (var buffer in streamBuffers)
                Queue(buffer, Decode());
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
            Refill();
        al.GetSourceProperty(source, GetSourceInteger.SourceState, out var state);
        if ((SourceState)state == SourceState.Playing)
            return;
        if (stream != null && !isEnding)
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
        (clip, stream, decoding) = (null, null, null);
        Loudness = 0;
        Generation++;
    }

    void Apply()
    {
        var volume = Settings.Volume * (Settings.Group?.Volume ?? 1) * Math.Clamp(fade, 0, 1);
        al.SetSourceProperty(source, SourceFloat.Gain, volume);
        al.SetSourceProperty(source, SourceFloat.Pitch, Math.Clamp(Settings.Pitch, 0.05f, 8));
        al.SetSourceProperty(source, SourceFloat.ReferenceDistance, Settings.FullWithin);
        al.SetSourceProperty(source, SourceFloat.MaxDistance, Settings.HeardWithin);
        effects?.Apply(source, Settings.Clearness, Settings.Echo);
        var distance = Settings.Position is { } place ? Vector3.Distance(place, Sounds.ListenerPosition) : 0;
        Loudness = volume * Settings.FullWithin / MathF.Max(distance, Settings.FullWithin);
    }

    /// Decodes on a worker while the other buffers play.
    void Refill()
    {
        if (decoding is { IsCompleted: false } || isEnding)
            return;
        al.GetSourceProperty(source, GetSourceInteger.BuffersProcessed, out var done);
        if (done == 0)
            return;
        if (decoding == null)
        {
            decoding = Task.Run(Decode);
            return;
        }
        uint buffer;
        al.SourceUnqueueBuffers(source, 1, &buffer);
        Queue(buffer, decoding.Result);
        decoding = null;
    }

    int Decode()
    {
        var wanted = StreamedSamples * clip!.Channels;
        if (decoded.Length != wanted)
            decoded = new short[wanted];
        return stream!.Read(decoded, Settings.IsLooping);
    }

    void Queue(uint buffer, int count)
    {
        isEnding = count == 0;
        if (isEnding)
            return;
        fixed (short* samples = decoded)
            al.BufferData(buffer, clip!.Channels == 1 ? BufferFormat.Mono16 : BufferFormat.Stereo16, samples, count * sizeof(short), SoundFile.Rate);
        al.SourceQueueBuffers(source, 1, &buffer);
    }
}
