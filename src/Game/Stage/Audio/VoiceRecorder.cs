using System.Diagnostics;
using Concentus;
using Concentus.Enums;
using Engine.Sound;

namespace Veyra.Stage.Audio;

/// <summary>Records the microphone and encodes it into packets, on a thread of its own. Silence isn't sent.</summary>
public sealed class VoiceRecorder : IDisposable
{
    /// <summary>Samples per second.</summary>
    public const int Rate = 16_000;

    /// <summary>Samples per packet, which lasts 20 ms.</summary>
    public const int Packet = Rate / 50;

    const int BitRate = 24_000;

    /// <summary>Volume, from 0 to 100, up to which the signal counts as silence.</summary>
    const int Quiet = 1;

    /// <summary>Number of packets that are still sent after the voice stops, so that the ends of words aren't cut off.</summary>
    const int PacketsAfterWord = 20;

    readonly Func<ISampleSource?> open;
    readonly Action<int, ReadOnlyMemory<byte>> send;
    readonly short[] samples = new short[Packet];
    readonly byte[] packet = new byte[SocialLimits.VoicePacket];
    volatile bool isOver;

    /// <summary>
    /// Number of the next packet. It starts above the numbers of previous recorders, because listeners ignore lower numbers.
    /// </summary>
    int counter = (int)(Environment.TickCount64 / 20);

    int left;

    /// <summary>
    /// Starts recording. The source is opened on the recorder's thread and may be null. The packet passed to <paramref name="send"/> is
    /// reused after the call.
    /// </summary>
    public VoiceRecorder(Func<ISampleSource?> open, Action<int, ReadOnlyMemory<byte>> send)
    {
        this.open = open;
        this.send = send;
        new Thread(Run) { IsBackground = true, Name = "Voice" }.Start();
    }

    /// <summary>Current volume, from 0 to 100.</summary>
    public int Level { get; private set; }

    /// <summary>Whether there is no working microphone.</summary>
    public bool IsDeaf { get; private set; }

    public void Dispose() => isOver = true;

    void Run()
    {
        try
        {
            var source = open();
            if (source == null)
            {
                Log.Warning("There is no microphone.");
                return;
            }
            using var closing = source as IDisposable;
            using var encoder = OpusCodecFactory.CreateEncoder(Rate, 1, OpusApplication.OPUS_APPLICATION_VOIP);
            encoder.Bitrate = BitRate;
            for (var filled = 0; !isOver; filled %= Packet)
            {
                filled += source.Read(samples.AsSpan(filled));
                if (filled == Packet)
                    Send(encoder);
                else
                    Thread.Sleep(5);
            }
        }
        catch (Exception exception)
        {
            Log.Exception(exception, "The microphone");
        }
        finally
        {
            Level = 0;
            IsDeaf = !isOver;
        }
    }

    void Send(IOpusEncoder encoder)
    {
        Level = LevelOf(samples);
        left = Level >= Quiet ? PacketsAfterWord : left - 1;
        counter++;
        if (left > 0)
            send(counter, packet.AsMemory(0, encoder.Encode(samples, Packet, packet, packet.Length)));
    }

    /// <summary>Returns the volume of the samples, from 0 to 100. Each step is 0.6 decibels.</summary>
    internal static int LevelOf(ReadOnlySpan<short> samples)
    {
        var sum = 0.0;
        foreach (var sample in samples)
            sum += (double)sample * sample;
        var share = Math.Sqrt(sum / samples.Length) / short.MaxValue;
        return share <= 0 ? 0 : (int)Math.Clamp(100 + 20 * Math.Log10(share) / 0.6, 0, 100);
    }
}
