/*
 * Turns an MP3 held in memory into 16-bit samples, decoding only as much as each Read asks for.
 */
using Engine.Sound;
using NLayer;

namespace Veyra.Stage.Audio;

/// <summary>Decodes an MP3 file while it plays.</summary>
sealed class Mp3Samples : ISampleSource
{
    readonly MpegFile file;
    /// <summary>
    /// Grows to the largest request and is then reused, so steady reads don't allocate.
    /// </summary>
    float[] space = [];

    /// <summary>Opens an MP3 file. Throws if its format isn't supported.</summary>
    internal Mp3Samples(byte[] bytes)
    {
        file = new MpegFile(new MemoryStream(bytes));
        if (file.Channels is not (1 or 2) || file.SampleRate is < 8000 or > 48000)
            throw new InvalidDataException("the format of the MP3 file isn't supported");
        Seconds = (float)file.Duration.TotalSeconds;
    }

    public int Channels => file.Channels;

    public int Rate => file.SampleRate;

    public float Seconds { get; }

    public int Read(Span<short> samples)
    {
        if (space.Length < samples.Length)
            space = new float[samples.Length];
        var count = file.ReadSamples(space, 0, samples.Length);
        // Clamping first keeps loud peaks from overflowing a short: 1.2 becomes 32767, and -1
        // becomes -32767.
        for (var i = 0; i < count; i++)
            samples[i] = (short)(Math.Clamp(space[i], -1, 1) * short.MaxValue);
        return count;
    }
}
