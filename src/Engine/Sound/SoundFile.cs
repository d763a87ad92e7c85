using Concentus.Enums;
using Concentus;

namespace Engine.Sound;

/// A sound as it lies in files: channels, length, and Opus packets of 20 ms, each behind its size.
public static class SoundFile
{
    public const string Kind = "sound";
    public const int Version = 1;

    /// Samples a second of everything here.
    public const int Rate = 48000;

    internal const int Packet = Rate / 50;

    const int Mark = 'S' | 'N' << 8 | 'D' << 16 | Version << 24;

    /// Before the start of a loop lies so much of its end, in samples: the decoder comes to the start as it left the end.
    const int RunUp = 4 * Packet;

    /// Behind its end, so much of its start: there one round glides into the next.
    internal const int Overlap = Packet / 4;

    /// Samples of all channels beside each other, from -1 to 1. The end of a loop goes on at its start.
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
        // What the encoder holds back comes out behind the end.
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
            throw new InvalidDataException("this is no sound file of this version");
        var channels = reader.ReadInt32();
        var length = reader.ReadInt32();
        var skipped = reader.ReadInt32();
        if (channels is not (1 or 2) || length < 0 || skipped is < 0 or > Rate)
            throw new InvalidDataException("the sound file is damaged");
        return new SoundClip(name, channels, length, skipped, reader.ReadBytes((int)(stream.Length - stream.Position)));
    }
}
