using System.Buffers.Binary;
using Concentus;

namespace Engine.Sound;

/// Takes the samples out of a clip, from its start on.
sealed class SoundDecoder(SoundClip clip)
{
    readonly IOpusDecoder decoder = OpusCodecFactory.CreateDecoder(SoundFile.Rate, clip.Channels);
    readonly short[] packet = new short[SoundFile.Packet * clip.Channels];
    int place;
    int skip = clip.Skipped;
    int left = clip.Length;
    int ready, taken;

    /// Fills as much as there is. With loop, the clip begins again behind its end.
    public int Read(Span<short> samples, bool loop = false)
    {
        var written = 0;
        while (written < samples.Length)
        {
            if (taken == ready && !DecodeNext() && (!loop || clip.Length == 0 || !Rewind()))
                break;
            var count = Math.Min(ready - taken, samples.Length - written);
            packet.AsSpan(taken, count).CopyTo(samples[written..]);
            taken += count;
            written += count;
        }
        return written;
    }

    bool DecodeNext()
    {
        while (left > 0 && place + 2 <= clip.Packets.Length)
        {
            var size = BinaryPrimitives.ReadUInt16LittleEndian(clip.Packets.AsSpan(place));
            place += 2;
            if (place + size > clip.Packets.Length)
                return false;
            var count = decoder.Decode(clip.Packets.AsSpan(place, size), packet, SoundFile.Packet, false);
            place += size;
            var from = Math.Min(skip, count);
            skip -= from;
            var used = Math.Min(count - from, left);
            left -= used;
            (taken, ready) = (from * clip.Channels, (from + used) * clip.Channels);
            if (used > 0)
                return true;
        }
        return false;
    }

    bool Rewind()
    {
        decoder.ResetState();
        (place, skip, left) = (0, clip.Skipped, clip.Length);
        return DecodeNext();
    }
}
