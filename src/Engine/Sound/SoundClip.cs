using Silk.NET.OpenAL;

namespace Engine.Sound;

/// A sound that can be played. Short ones are decoded whole soon after they were loaded, long ones piece by piece while they play.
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

    /// In seconds.
    public float Duration => (float)Length / SoundFile.Rate;

    /// In samples of one channel.
    internal int Length { get; }

    /// What the encoder put in front, and what brings the decoder in step.
    internal int Skipped { get; }

    internal byte[] Packets { get; }

    internal bool IsStreamed => Length > LongestWhole;

    /// Of a short sound, once it was decoded.
    internal short[] Samples { get; private set; } = [];

    /// The device's buffer with the whole sound, good for this opening of the device; 0 is none.
    internal uint Buffer { get; set; }

    internal int Opening { get; set; }

    /// Once, however much of it is damaged.
    internal void Complain(string fault)
    {
        if (!Interlocked.Exchange(ref isDamaged, true))
            Log.Warning($"The sound '{Name}' is damaged: {fault}");
    }

    /// <summary>Decodes a short sound, once. On any thread; whoever plays it before its turn has to wait for it.</summary>
    internal void Decode()
    {
        lock (door)
        {
            if (IsStreamed || Samples.Length > 0)
                return;
            var samples = new short[Length * Channels];
            var decoder = new SoundDecoder(this) { IsLooping = true };
            samples = samples[..decoder.Read(samples)];
            // The second round begins as the first one ended.
            if (Skipped > SoundFile.Packet)
                decoder.Read(samples.AsSpan(0, Math.Min(SoundFile.Overlap * Channels, samples.Length)));
            Samples = samples;
        }
    }
}
