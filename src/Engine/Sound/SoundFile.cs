using Concentus.Enums;
using Concentus;

namespace Engine.Sound;

/// <summary>Reads and writes sound files: a header, followed by Opus packets of 20 ms, each preceded by its size.</summary>
public static class SoundFile
{
    public const string Kind = "sound";
    public const int Version = 1;

    /// <summary>Samples per second of all sound files.</summary>
    public const int Rate = 48000;

    internal const int Packet = Rate / 50;

    const int Mark = 'S' | 'N' << 8 | 'D' << 16 | Version << 24;

    /// <summary>
    /// Number of samples from the end of a loop that are encoded before its start. They bring the decoder into the state that it has at the
    /// end of the loop.
    /// </summary>
    const int RunUp = 4 * Packet;

    /// <summary>
    /// Number of samples from the start of a loop that are encoded after its end. Over this length, one round blends into the next.
    /// </summary>
    internal const int Overlap = Packet / 4;

    /// <summary>Encodes interleaved samples from -1 to 1. The end of a loop must match its start.</summary>
    public static byte[] Write(ReadOnlySpan<float> samples, int channels, int bitrate = 96000, bool isLoop = false)
    {
        var encoder = OpusCodecFactory.CreateEncoder(Rate, channels, OpusApplication.OPUS_APPLICATION_AUDIO);
        encoder.Bitrate = bitrate;
        var length = samples.Length / channels;
        var before = isLoop ? RunUp : 0;
        var file = new MemoryStream();
        var writer = new BinaryWriter(file);
        writer.Write(Mark);
        writer.Write(channels);
        writer.Write(length);
        writer.Write(encoder.Lookahead + before);
        var packet = new byte[4000];
        var block = new float[Packet * channels];
        // Continues beyond the end, because the encoder delays its output.
        for (var at = -before; at < length + encoder.Lookahead + (isLoop ? Overlap : 0); at += Packet)
        {
            for (var i = 0; i < Packet; i++)
            {
                var place = isLoop ? (at + i + length) % length : at + i;
                for (var channel = 0; channel < channels; channel++)
                    block[i * channels + channel] = place < length ? samples[place * channels + channel] : 0;
            }
            var size = encoder.Encode(block, Packet, packet, packet.Length);
            writer.Write((ushort)size);
            writer.Write(packet, 0, size);
        }
        return file.ToArray();
    }

    public static SoundClip Read(Stream stream, string name)
    {
        var reader = new BinaryReader(stream);
        if (reader.ReadInt32() != Mark)
            throw new InvalidDataException("the file isn't a sound of the current version");
        var channels = reader.ReadInt32();
        var length = reader.ReadInt32();
        var skipped = reader.ReadInt32();
        if (channels is not (1 or 2) || length < 0 || skipped is < 0 or > Rate)
            throw new InvalidDataException("the sound file is damaged");
        return new SoundClip(name, channels, length, skipped, reader.ReadBytes((int)(stream.Length - stream.Position)));
    }
}
