using Concentus;
using Engine.Sound;

namespace Veyra.Stage.Audio;

/// <summary>Decodes another player's voice. Packets arrive on the connection's thread, and the mixer reads the samples.</summary>
public sealed class HeardVoice : ISampleSource
{
    /// <summary>Number of samples that are collected before playback starts.</summary>
    const int Ahead = 2 * VoiceRecorder.Packet;

    /// <summary>Maximum number of waiting samples. Older ones are dropped.</summary>
    const int Most = 10 * VoiceRecorder.Packet;

    /// <summary>Maximum number of lost packets that the decoder replaces.</summary>
    const int MostGaps = 3;

    /// <summary>Number of silent packets after which the player is considered to have stopped speaking.</summary>
    const int LongestPause = 25;

    readonly Lock gate = new();
    readonly IOpusDecoder decoder = OpusCodecFactory.CreateDecoder(VoiceRecorder.Rate, 1);
    readonly short[] packet = new short[VoiceRecorder.Packet];
    readonly short[] waiting = new short[Most];
    int start, count, last, pauses;

    public int Channels => 1;

    public int Rate => VoiceRecorder.Rate;

    public float PieceSeconds => 0.02f;

    public bool IsLive => true;

    /// <summary>Current volume of the voice, from 0 to 100.</summary>
    public int Level { get; private set; }

    /// <summary>Whether enough samples have arrived to start playback.</summary>
    public bool IsReady
    {
        get
        {
            lock (gate)
                return count >= Ahead;
        }
    }

    /// <summary>Adds a packet. Late, repeated and invalid packets are ignored.</summary>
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
