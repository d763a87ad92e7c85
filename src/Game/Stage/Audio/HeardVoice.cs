using Concentus;
using Engine.Sound;

namespace Veyra.Stage.Audio;

/// Somebody's voice as it comes in packets. The connection's thread gives them, the ear takes them as samples.
public sealed class HeardVoice : ISampleSource
{
    /// In samples: so much is there when he begins to be heard, and so much at most. What is older is thrown away.
    const int Ahead = 2 * VoiceRecorder.Packet, Most = 10 * VoiceRecorder.Packet;

    /// Lost packets that the decoder makes up for, and silent ones after which he has stopped to speak.
    const int MostGaps = 3, LongestPause = 25;

    readonly Lock gate = new();
    readonly IOpusDecoder decoder = OpusCodecFactory.CreateDecoder(VoiceRecorder.Rate, 1);
    readonly short[] packet = new short[VoiceRecorder.Packet];
    readonly short[] waiting = new short[Most];
    int start, count, last, pauses;

    public int Channels => 1;

    public int Rate => VoiceRecorder.Rate;

    public float PieceSeconds => 0.02f;

    public bool IsLive => true;

    /// Of what he says now, from 0 to 100.
    public int Level { get; private set; }

    /// Enough has come to begin with.
    public bool IsReady
    {
        get
        {
            lock (gate)
                return count >= Ahead;
        }
    }

    /// One that comes late or twice, or is none, is left out.
    public void Add(int counter, ReadOnlySpan<byte> bytes)
    {
        lock (gate)
        {
            if (last != 0 && counter <= last && counter > last - 1000)
                return;
            for (var gaps = last == 0 ? 0 : Math.Min(counter - last - 1, MostGaps); gaps > 0; gaps--)
                Decode([]);
            last = counter;
            Decode(bytes);
        }
    }

    public int Read(Span<short> samples)
    {
        lock (gate)
        {
            var taken = Math.Min(count, samples.Length);
            for (var i = 0; i < taken; i++)
                samples[i] = waiting[(start + i) % Most];
            start = (start + taken) % Most;
            count -= taken;
            samples[taken..].Clear();
            pauses = taken > 0 ? 0 : pauses + 1;
            Level = taken > 0 ? VoiceRecorder.LevelOf(samples) : 0;
            if (pauses < LongestPause)
                return samples.Length;
            pauses = 0;
            return 0;
        }
    }

    void Decode(ReadOnlySpan<byte> bytes)
    {
        int decoded;
        try
        {
            decoded = decoder.Decode(bytes, packet, packet.Length, false);
        }
        catch (OpusException)
        {
            return;
        }
        for (var i = 0; i < decoded; i++)
            waiting[(start + count + i) % Most] = packet[i];
        var over = Math.Max(count + decoded - Most, 0);
        start = (start + over) % Most;
        count += decoded - over;
    }
}
