using System.Diagnostics;
using Concentus;
using Concentus.Enums;
using Engine.Sound;

namespace Veyra.Stage.Audio;

/// Makes packets of what a microphone hears, on a worker of its own. Silence isn't sent.
public sealed class VoiceRecorder : IDisposable
{
    /// 20 ms at a time.
    public const int Rate = 16_000, Packet = Rate / 50;

    const int BitRate = 24_000, LongestPacket = 250;

    /// Of 100. Softer is the room, not the voice; but no word is cut off at its end.
    const int Quiet = 1, PacketsAfterWord = 20;

    readonly Func<ISampleSource?> open;
    readonly Action<int, ReadOnlyMemory<byte>> send;
    readonly short[] samples = new short[Packet];
    readonly byte[] packet = new byte[LongestPacket];
    volatile bool isOver;

    /// Goes on where the last recorder ended, or whoever hears him would take the new packets for old ones.
    int counter = (int)(Environment.TickCount64 / 20);
    int left;

    /// The source is opened on the worker; without one nothing is heard. The packet is good until `send` returns.
    public VoiceRecorder(Func<ISampleSource?> open, Action<int, ReadOnlyMemory<byte>> send)
    {
        this.open = open;
        this.send = send;
        new Thread(Run) { IsBackground = true, Name = "Voice" }.Start();
    }

    /// From 0 to 100.
    public int Level { get; private set; }

    /// There is no microphone, or it has failed.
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

    /// 100 is as loud as it can be, and each 0.6 decibels less are one less.
    internal static int LevelOf(ReadOnlySpan<short> samples)
    {
        var sum = 0.0;
        foreach (var sample in samples)
            sum += (double)sample * sample;
        var share = Math.Sqrt(sum / samples.Length) / short.MaxValue;
        return share <= 0 ? 0 : (int)Math.Clamp(100 + 20 * Math.Log10(share) / 0.6, 0, 100);
    }
}
