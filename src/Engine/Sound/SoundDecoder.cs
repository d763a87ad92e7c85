using System.Buffers.Binary;
using Concentus;

namespace Engine.Sound;

/// <summary>Decodes the samples of a clip.</summary>
sealed class SoundDecoder(SoundClip clip) : ISampleSource
{
    /// <summary>Number of packets that the decoder needs before its output in the middle of a clip is correct.</summary>
    const int RunUp = 4;

    readonly IOpusDecoder decoder = OpusCodecFactory.CreateDecoder(SoundFile.Rate, clip.Channels);
    readonly short[] packet = new short[SoundFile.Packet * clip.Channels];
    readonly short[] overlap = new short[SoundFile.Overlap * clip.Channels];
    int place;
    int skip = clip.Skipped;
    int left = clip.Length;
    int ready, taken, decoded;

    public int Channels => clip.Channels;

    /// <summary>If true, the clip starts again after its end.</summary>
    public bool IsLooping { get; set; }

    /// <summary>Fills the buffer as far as possible and returns the number of samples.</summary>
    public int Read(Span<short> samples)
    {
        var written = 0;
        while (written < samples.Length)
        {
            if (taken == ready && !DecodeNext() && !(IsLooping && clip.Length > 0 && BeginAnew()))
                break;
            var count = Math.Min(ready - taken, samples.Length - written);
            packet.AsSpan(taken, count).CopyTo(samples[written..]);
            taken += count;
            written += count;
        }
        return written;
    }

    /// <summary>Continues at a sample of the clip, counted in each channel.</summary>
    public void Seek(int sample)
    {
        decoder.ResetState();
        place = 0;
        ready = taken = decoded = 0;
        skip = clip.Skipped + sample;
        left = clip.Length - sample;
        for (; skip > (RunUp + 1) * SoundFile.Packet && place + 2 <= clip.Packets.Length; skip -= SoundFile.Packet)
            place += 2 + BinaryPrimitives.ReadUInt16LittleEndian(clip.Packets.AsSpan(place));
    }

    /// <summary>Returns to the start of the loop. Both ends were encoded separately, so they are blended to avoid a click.</summary>
    bool BeginAnew()
    {
        // Takes the remaining samples of the last packet, then those of the next one.
        var length = Math.Min(decoded - ready, overlap.Length);
        packet.AsSpan(ready, length).CopyTo(overlap);
        left = SoundFile.Overlap - length / clip.Channels;
        if (left > 0 && DecodeNext())
        {
            packet.AsSpan(taken, ready - taken).CopyTo(overlap.AsSpan(length));
            length += ready - taken;
        }
        Seek(0);
        if (!DecodeNext())
            return false;
        length = Math.Min(length, ready - taken);
        for (var i = 0; i < length; i++)
            packet[taken + i] = (short)(overlap[i] + (packet[taken + i] - overlap[i]) * i / length);
        return true;
    }

    bool DecodeNext()
    {
        while (left > 0 && place + 2 <= clip.Packets.Length)
        {
            var size = BinaryPrimitives.ReadUInt16LittleEndian(clip.Packets.AsSpan(place));
            place += 2;
            if (place + size > clip.Packets.Length)
                return false;
            var count = Decode(clip.Packets.AsSpan(place, size));
            place += size;
            decoded = count * clip.Channels;
            var from = Math.Min(skip, count);
            skip -= from;
            var used = Math.Min(count - from, left);
            left -= used;
            taken = from * clip.Channels;
            ready = (from + used) * clip.Channels;
            if (used > 0)
                return true;
        }
        return false;
    }

    /// <summary>Decodes a packet. A damaged packet becomes silence.</summary>
    int Decode(ReadOnlySpan<byte> bytes)
    {
        try
        {
            return decoder.Decode(bytes, packet, SoundFile.Packet, false);
        }
        // All exceptions are caught, because damaged data makes the decoder fail in many ways.
        catch (Exception exception)
        {
            clip.Complain(exception.Message);
            packet.AsSpan().Clear();
            return SoundFile.Packet;
        }
    }
}
