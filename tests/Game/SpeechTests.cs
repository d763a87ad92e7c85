/*
 * Plays speech from a bank held in memory and measures the loudness of the rendered samples. The
 * constructor ties the game loop to a manual clock, and the test then opens the assets, the sound
 * output and the mixer before it creates the audio manager. Hear moves all of them on together, so
 * the results don't depend on real time.
 */
using System.Numerics;
using Engine.Assets;
using Engine.Sound;
using Engine.Sound.Mixing;
using EngineTests;

namespace GameTests;

public sealed class SpeechTests
{
    /// <summary>
    /// The curve maps a pitch parameter from 0.5 to 2 onto the same factor, so the parameter sets
    /// the pitch directly.
    /// </summary>
    const string Bank = """
        {
          "$type": "SoundBank", "Buses": { "Main": "" }, "Parameters": { "Voice_Pitch": 1 },
          "Sounds": { "talk": { "Clip": "Line", "Flat": true, "PitchBy": { "Voice_Pitch": [[0.5, 0.5], [2, 2]] } } }
        }
        """;

    readonly ManualClock clock = new();
    readonly GameLoop loop;
    /// <summary>
    /// Holds 1/50 s for two channels, which matches the step of 0.02 s in Hear.
    /// </summary>
    readonly float[] samples = new float[SoundFile.Rate / 50 * 2];

    public SpeechTests() => loop = new GameLoop(clock);

    [Fact]
    public async Task A_voice_lasts_as_long_as_its_text_and_comes_from_the_speaker()
    {
        var source = new MemoryAssets();
        source.Add("bank.asset", "data", Bank);
        // Half a second of a 300 Hz sine with a peak of 0.5, so its root mean square is about
        // 0.35.
        var tone = Enumerable.Range(0, SoundFile.Rate / 2)
            .Select(static i => MathF.Sin(i * 300 * MathF.Tau / SoundFile.Rate) / 2).ToArray();
        source.Add("Audio/Line.sound", SoundFile.Kind, SoundFile.Write(tone, 1));
        AssetStore.Open("speech", source);
        AssetStore.Default = AssetStore.Find("speech")!;
        Sounds.OpenInMemory();
        Mixer.Load(AssetStore.Default.LoadNow("bank.asset").Get<SoundBank>()!);
        await AudioManager.CreateInstance();
        Hear(0.1f);

        // The text takes several times as long as the recording.
        _ = new Speech("talk", "Leon", 3);
        // These parts cover 2.5 s of the 3 s. The next second passes the end unchecked, and then
        // there must be silence.
        for (var part = 0; part < 5; part++)
            Assert.True(Hear(0.5f) > 0.1f, $"The speaker is silent after {part / 2f} s.");
        Hear(1);
        Assert.Equal(0, Hear(0.5f), 4);

        var stopped = new Speech("talk", "Leon", 3);
        Hear(0.7f);
        stopped.Stop();
        // A second stop must do no harm.
        stopped.Stop();
        Hear(0.3f);
        Assert.Equal(0, Hear(0.5f), 4);
        Assert.NotEqual(Speech.PitchOf("Leon"), Speech.PitchOf("Victor"), 0.01f);
        Assert.Equal(0, Mixer.PlayingCount);
    }

    /// <summary>Returns the mean loudness during the given number of seconds.</summary>
    float Hear(float seconds)
    {
        var sum = 0f;
        var count = 0;
        // The small margin keeps rounding in the summed time from adding a step: 0.1 s gives five
        // steps.
        for (var time = 0f; time < seconds - 0.001f; time += 0.02f)
        {
            clock.Advance(0.02);
            loop.Step();
            // Background work is finished before and after the update, so what is rendered doesn't
            // depend on the speed of the threads.
            Workers.Finish();
            Sounds.Update(Vector3.Zero, Quaternion.Identity);
            Workers.Finish();
            Sounds.Render(samples);
            foreach (var sample in samples)
                sum += sample * sample;
            count += samples.Length;
        }
        // This is the root mean square over both channels. A length of zero would give NaN.
        return MathF.Sqrt(sum / count);
    }
}
