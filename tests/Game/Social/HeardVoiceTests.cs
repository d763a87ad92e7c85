/*
 * Records a generated tone into packets, then feeds them to a listener with gaps, repeats and late
 * arrivals. The recorder fills a queue until there are enough packets and is disposed before
 * playback starts. After that one packet is read for each one fed in, which shows that the
 * listener bridges the gaps and falls silent in the end.
 */
using System.Collections.Concurrent;
using Engine.Sound;
using Veyra.Stage.Audio;
using Xunit;

namespace Veyra.Tests.Social;

public class HeardVoiceTests
{
    const int Packet = VoiceRecorder.Packet;

    /// <summary>A sound source that is loud for a second and then silent.</summary>
    sealed class Word : ISampleSource
    {
        /// <summary>
        /// Counts over all reads, so the tone goes on smoothly from one buffer to the next.
        /// </summary>
        int made;

        public int Channels => 1;

        public int Read(Span<short> samples)
        {
            for (var i = 0; i < samples.Length; i++, made++)
                samples[i] = made < VoiceRecorder.Rate ? (short)(9000 * Math.Sin(made * 0.17)) : (short)0;
            return samples.Length;
        }
    }

    /// <summary>Some packets are lost, some arrive twice or late, and one is invalid.</summary>
    [Fact]
    public void A_voice_is_heard_although_packets_are_lost_or_late()
    {
        var packets = new ConcurrentQueue<(int Counter, byte[] Bytes)>();
        using (var recorder = new VoiceRecorder(static () => new Word(), (counter, bytes) => packets.Enqueue((counter, bytes.ToArray()))))
            Assert.True(SpinWait.SpinUntil(() => packets.Count > 60, 10_000));

        var voice = new HeardVoice();
        var samples = new short[Packet];
        var (loud, all) = (0, 0);
        foreach (var (counter, bytes) in packets.Take(48))
        {
            if (counter % 10 != 7)
                voice.Add(counter, bytes);
            // Fills the number before this one: a repeat in most cases, but the first arrival for
            // numbers ending in 7.
            voice.Add(counter - 1, bytes);
            // Waiting is allowed only before the first read. From then on each read must give a
            // full packet.
            if (!voice.IsReady && all == 0)
                continue;
            Assert.Equal(Packet, voice.Read(samples));
            all++;
            loud += voice.Level > 60 ? 1 : 0;
        }
        voice.Add(1000, [255, 254, 3]);
        // At most five reads may be quiet, and at most seven packets may pass before the first
        // read.
        Assert.True(loud > all - 6 && all > 40, $"{loud} of {all}");

        // No more packets arrive: the speaker has stopped.
        var rest = 0;
        while (voice.Read(samples) > 0)
            rest++;
        Assert.InRange(rest, 20, 40);
    }
}
