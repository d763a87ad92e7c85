using Concentus;
using Concentus.Enums;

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

    /// Samples of all channels beside each other, from -1 to 1.
    public static byte[] Write(ReadOnlySpan<float> samples, int channels, int bitrate = 96000)
    {
        var encoder = OpusCodecFactory.CreateEncoder(Rate, channels, OpusApplication.OPUS_APPLICATION_AUDIO);
        encoder.Bitrate = bitrate;
        var file = new MemoryStream();
        var writer = new BinaryWriter(file);
        writer.Write(Mark);
        writer.Write(channels);
        writer.Write(samples.Length / channels);
        writer.Write(encoder.Lookahead);
        var (packet, block) = (new byte[4000], new float[Packet * channels]);
        // What the encoder holds back comes out behind the end.
        for (var at = 0; at < samples.Length + encoder.Lookahead * channels; at += block.Length)
        {
            block.AsSpan().Clear();
            if (at < samples.Length)
                samples.Slice(at, Math.Min(block.Length, samples.Length - at)).CopyTo(block);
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
        var (channels, length, skipped) = (reader.ReadInt32(), reader.ReadInt32(), reader.ReadInt32());
        if (channels is not (1 or 2) || length < 0 || skipped is < 0 or > Rate)
            throw new InvalidDataException("the sound file is damaged");
        return new SoundClip(name, channels, length, skipped, reader.ReadBytes((int)(stream.Length - stream.Position))).Decode();
    }
}
