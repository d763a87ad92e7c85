using Silk.NET.OpenAL;

namespace Engine.Sound;

/// <summary>One of the device's sources, which is assigned to a sound while it is audible.</summary>
sealed unsafe class Voice
{
    const int StereoAngles = 0x1030;

    /// <summary>Largest gain, which allows sounds to be played louder than they were recorded.</summary>
    const float Loudest = 4;

    readonly AL al;
    readonly SoundEffects? effects;
    readonly Stack<SoundStream> streams;
    readonly uint source;
    SoundStream? stream;
    Applied applied;

    public Voice(AL al, SoundEffects? effects, Stack<SoundStream> streams)
    {
        this.streams = streams;
        this.al = al;
        this.effects = effects;
        source = al.GenSource();
        al.SetSourceProperty(source, SourceFloat.MaxDistance, float.MaxValue);
        al.SetSourceProperty(source, SourceFloat.MaxGain, Loudest);
        // A wider angle than the usual 30 degrees, because the device mixes a part of each side into the other ear.
        var angles = stackalloc[] { MathF.PI / 3, -MathF.PI / 3 };
        ((delegate* unmanaged<uint, int, float*, void>)al.GetProcAddress("alSourcefv"))(source, StereoAngles, angles);
        al.GetError();
    }

    public Track? Track { get; private set; }

    public void Start(Track track)
    {
        Track = track;
        var settings = track.Settings;
        var isStreamed = track.Clip?.IsStreamed ?? true;
        al.SetSourceProperty(source, SourceBoolean.SourceRelative, settings.Position == null);
        al.SetSourceProperty(source, SourceBoolean.Looping, settings.IsLooping && !isStreamed);
        if (isStreamed)
        {
            stream = streams.Count > 0 ? streams.Pop() : new SoundStream(al);
            stream.Start(source, track.Samples());
        }
        else
        {
            // Queues the buffer instead of assigning it, because the library reads beyond the end of an assigned buffer that loops.
            var buffer = Sounds.BufferOf(track.Clip!);
            al.SourceQueueBuffers(source, 1, &buffer);
            if (track.Place > 0)
                al.SetSourceProperty(source, SourceFloat.SecOffset, (float)track.Place);
        }
        applied = Applied.Nothing;
        Apply(track);
        al.SourcePlay(source);
    }

    /// <summary>Applies changes. Returns false if the device has played the whole sound.</summary>
    public bool Update(Track track)
    {
        Apply(track);
        stream?.Update();
        al.GetSourceProperty(source, GetSourceInteger.SourceState, out var state);
        if ((SourceState)state == SourceState.Playing)
            return true;
        if (stream is not { IsOver: false })
            return false;
        al.SourcePlay(source);
        return true;
    }

    public void Stop()
    {
        al.SourceStop(source);
        al.SetSourceProperty(source, SourceInteger.Buffer, 0);
        // If a worker thread is still using the stream, it isn't reused.
        if (stream is { IsAtRest: true })
            streams.Push(stream);
        else if (stream != null)
            Track?.ForgetDecoder();
        stream = null;
        Track = null;
    }

    /// <summary>Passes only changed settings to the device.</summary>
    void Apply(Track track)
    {
        var settings = track.Settings;
        var hearing = track.Hearing;
        var echo = MathF.Max(settings.Echo, hearing.Room?.Echo ?? 0);
        var wanted = new Applied(track.Volume, Math.Clamp(settings.Pitch, 0.05f, 8), hearing.Position, settings.FullWithin,
            Math.Clamp(settings.Clearness * (settings.Group?.WholeClearness ?? 1) * hearing.Clearness, 0, 1), echo,
            echo > 0 ? effects?.SlotFor(hearing.Room) ?? -1 : -1);
        if (wanted == applied)
            return;
        // The Z axis of the device points backwards.
        if (wanted.Position != applied.Position)
            al.SetSourceProperty(source, SourceVector3.Position, wanted.Position.X, wanted.Position.Y, -wanted.Position.Z);
        if (wanted.Volume != applied.Volume)
            al.SetSourceProperty(source, SourceFloat.Gain, wanted.Volume);
        if (wanted.Pitch != applied.Pitch)
            al.SetSourceProperty(source, SourceFloat.Pitch, wanted.Pitch);
        if (wanted.FullWithin != applied.FullWithin)
            al.SetSourceProperty(source, SourceFloat.ReferenceDistance, wanted.FullWithin);
        if (wanted.Clearness != applied.Clearness || wanted.Echo != applied.Echo || wanted.Slot != applied.Slot)
            effects?.Apply(source, wanted.Clearness, wanted.Echo, wanted.Slot);
        applied = wanted;
    }

    readonly record struct Applied(float Volume, float Pitch, Vector3 Position, float FullWithin, float Clearness, float Echo, int Slot)
    {
        /// <summary>Settings that differ from all real ones, so that the first update passes everything to the device.</summary>
        public static readonly Applied Nothing = new(float.NaN, float.NaN, new Vector3(float.NaN), float.NaN, float.NaN, 0, -1);
    }
}
