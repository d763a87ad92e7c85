using Silk.NET.OpenAL;

namespace Engine.Sound;

/// <summary>A sound that can be played. Short clips are decoded soon after loading, long ones during playback.</summary>
public sealed class SoundClip
{
    const int LongestWhole = SoundFile.Rate * 12;

    readonly Lock door = new();
    bool isDamaged;

    internal SoundClip(string name, int channels, int length, int skipped, byte[] packets)
    {
        Name = name;
        Channels = channels;
        Length = length;
        Skipped = skipped;
        Packets = packets;
    }

    internal BufferFormat Format => Channels == 1 ? BufferFormat.Mono16 : BufferFormat.Stereo16;

    ~SoundClip()
    {
        if (Opening != 0)
            Sounds.LetGo(this);
    }

    public string Name { get; }

    public int Channels { get; }

    /// <summary>Duration in seconds.</summary>
    public float Duration => (float)Length / SoundFile.Rate;

    /// <summary>Number of samples in each channel.</summary>
    internal int Length { get; }

    /// <summary>Number of samples to skip at the start: the delay of the encoder, and for loops the run-up of the decoder.</summary>
    internal int Skipped { get; }

    internal byte[] Packets { get; }

    internal bool IsStreamed => Length > LongestWhole;

    /// <summary>The decoded samples of a short clip; empty for long ones.</summary>
    internal short[] Samples { get; private set; } = [];

    /// <summary>
    /// Buffer of the sound device with the whole clip. It is only valid if <see cref="Opening"/> is the current opening of the device.
    /// </summary>
    internal uint Buffer { get; set; }

    internal int Opening { get; set; }

    /// <summary>Logs an error in the data, but only once for each clip.</summary>
    internal void Complain(string fault)
    {
        if (!Interlocked.Exchange(ref isDamaged, true))
            Log.Warning($"The sound '{Name}' is damaged: {fault}");
    }

    /// <summary>
    /// Decodes a short clip, once. This takes some time, so call it on a worker thread. A clip that is played before that is decoded by
    /// the caller.
    /// </summary>
    internal void Decode()
    {
        lock (door)
        {
            if (IsStreamed || Samples.Length > 0)
                return;
            var samples = new short[Length * Channels];
            var decoder = new SoundDecoder(this) { IsLooping = true };
            samples = samples[..decoder.Read(samples)];
            // Decodes the start again, so that the end of the loop blends into it without a click.
            if (Skipped > SoundFile.Packet)
                decoder.Read(samples.AsSpan(0, Math.Min(SoundFile.Overlap * Channels, samples.Length)));
            Samples = samples;
        }
    }
}
