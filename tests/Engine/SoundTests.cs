/*
 * Plays generated tones into an in-memory output and judges them by their loudness, so the checks
 * are made on numbers. Sounds is static and shared, while xUnit builds a new test object for each
 * test, whose constructor opens the output again. Most tests start sounds and then call Listen,
 * which moves a hand-driven clock, steps the loop, passes on the fields ear and rotation, renders
 * and returns one loudness per ear. Time passes only through such frames, so the durations in the
 * tests are simulated seconds.
 */
using System.Numerics;
using Engine.Sound;
using Engine;

namespace EngineTests;

/// <summary>Measures the sound output.</summary>
public class SoundTests
{
    readonly ManualClock clock = new();
    readonly GameLoop loop;
    /// <summary>
    /// Holds one frame of 1/50 s, with left and right samples alternating. It must cover the same
    /// time as the 0.02 s that Listen adds to the clock, or sound and clock would drift apart.
    /// </summary>
    readonly float[] samples = new float[SoundFile.Rate / 50 * 2];
    Quaternion rotation = Quaternion.Identity;
    Vector3 ear;

    public SoundTests()
    {
        loop = new GameLoop(clock);
        Sounds.OpenInMemory();
    }

    [Fact]
    public void A_sound_on_the_right_is_heard_on_the_right_side()
    {
        var clip = Tone(440, 0.5f);
        Assert.Equal(0.5f, clip.Duration, 3);
        Sounds.Update(Vector3.Zero, Quaternion.Identity);
        var sound = Sounds.Play(clip, new SoundSettings { Position = new Vector3(5, 0, 0), FullWithin = 5 });
        var (left, right) = Listen(0.3f);
        Assert.True(right > 2 * left && right > 0.05f, $"left {left}, right {right}");
        Assert.True(sound.IsPlaying);
        // The clip lasts 0.5 s: after 0.3 s it must still play, and after 0.7 s it must have
        // ended.
        Listen(0.4f);
        Assert.False(sound.IsPlaying);
        Listen(0.1f);
        Assert.InRange(Listen(0.2f).Right, 0, 0.0001f);
        sound.Stop();

        // Half a turn about the vertical axis brings the same position to the listener's other
        // side. Listen hands the new rotation over with its next frame.
        rotation = Angles.ToRotation(new Vector3(0, 180, 0));
        Sounds.Play(clip, new SoundSettings { Position = new Vector3(5, 0, 0), FullWithin = 5 });
        (left, right) = Listen(0.3f);
        Assert.True(left > 2 * right, "After a turn the sound must be on the left.");
    }

    /// <summary>The loop starts at any position and has any pitch.</summary>
    [Fact]
    public void A_short_loop_sounds_the_same_in_each_round()
    {
        var random = new Random(5);
        for (var i = 0; i < 300; i++)
        {
            // The lengths run from 0.03 to 0.09 s and the pitches from 0.3 to 3.5. As 7 and 9 have
            // no common factor, the 300 passes go through all 63 pairs. At 1000 Hz a clip holds
            // whole waves, such as 30 in 0.03 s, so its end joins its start without a jump.
            var clip = Tone(1000, 0.03f + i % 7 * 0.01f);
            var sound = Sounds.Play(clip, new SoundSettings
                { IsLooping = true, Pitch = 0.3f + i % 9 * 0.4f, From = random.NextSingle() * clip.Duration });
            Listen(0.06f);
            // A sine with a peak of 0.5 has a loudness of 0.5 / √2, about 0.35, which lies between
            // these limits.
            for (var round = 0; round < 5; round++)
                Assert.InRange(Listen(0.1f).Left, 0.2f, 0.45f);
            sound.Stop();
            Listen(0.02f);
        }
    }

    [Fact]
    public void Long_sounds_stream_without_gaps_and_obey_their_group()
    {
        var music = new SoundGroup("Music");
        var sound = Sounds.Play(Tone(220, 20), new SoundSettings { Group = music, IsLooping = true });
        Listen(0.5f);
        // The tone lasts 20 s, so 25 s of listening go past the point where it starts again.
        for (var second = 0; second < 25; second++)
            Assert.InRange(Listen(1).Left, 0.1f, 1);
        music.Volume = 0;
        Listen(0.2f);
        Assert.InRange(Listen(0.5f).Left, 0, 0.001f);
        sound.Stop();
        Listen(0.2f);
        Assert.Equal(0, Sounds.PlayingCount);
    }

    /// <summary>The sound device repeats the short loop by itself, while the long one is sent to it in pieces.</summary>
    [Fact]
    public void Ten_minutes_of_loops_have_no_gap()
    {
        // The 6000 frames of 0.1 s make ten minutes. A window lasts 5 ms, which is two waves of
        // 400 Hz or, at pitch 0.75, one and a half waves of 300 Hz. Both are whole numbers of half
        // waves, so the loudness of a window doesn't depend on where in the wave it begins.
        const int frames = 6000, window = SoundFile.Rate / 200;
        Sounds.Play(Tone(400, 2), new SoundSettings { IsLooping = true, Position = new Vector3(-3, 0, 0), FullWithin = 3 });
        Sounds.Play(Tone(400, 20), new SoundSettings { IsLooping = true, Position = new Vector3(3, 0, 0), FullWithin = 3, Pitch = 0.75f });
        var heard = new float[SoundFile.Rate / 10 * 2];
        var softest = float.MaxValue;
        for (var frame = 0; frame < frames; frame++)
        {
            clock.Advance(0.1);
            loop.Step();
            Workers.Finish();
            Sounds.Update(Vector3.Zero, Quaternion.Identity);
            Sounds.Render(heard);
            // The first four frames aren't measured, as the sounds may still be starting. Each
            // later frame is cut into 20 windows, and each side is measured alone, because one
            // loop sits on the left and the other on the right.
            for (var at = 0; at < heard.Length && frame > 3; at += window * 2)
                for (var side = 0; side < 2; side++)
                {
                    var power = 0f;
                    for (var i = at + side; i < at + window * 2; i += 2)
                        power += heard[i] * heard[i];
                    softest = Math.Min(softest, MathF.Sqrt(power / window));
                }
        }
        Assert.True(softest > 0.1f, $"The loudness falls to {softest} for a moment.");
    }

    [Fact]
    public void A_clip_outlives_the_device_that_played_it()
    {
        var clip = Tone(440, 2);
        Sounds.Play(clip);
        Sounds.OpenInMemory();
        Sounds.Play(clip);
        Assert.True(Listen(0.5f).Left > 0.1f);
    }

    [Fact]
    public void The_softest_sound_pauses_while_all_voices_are_taken()
    {
        var clip = Tone(300, 1);
        var soft = Sounds.Play(Rising(3), new SoundSettings { Volume = 0.1f });
        var speech = Sounds.Play(Tone(300, 3), new SoundSettings { Volume = 0.01f, Priority = SoundSettings.AlwaysHeard });
        // Together with the two sounds above, this makes one more than there are voices. The
        // speech is the softest by volume, but its priority keeps it heard, so the rising sound
        // has to give way.
        for (var i = 0; i < Sounds.Voices - 1; i++)
            Sounds.Play(clip, new SoundSettings { Volume = 0.2f });
        Assert.Equal((Sounds.Voices, Sounds.Voices + 1), (Sounds.HeardCount, Sounds.PlayingCount));
        Listen(1.1f);
        Assert.True(soft.IsPlaying && speech.IsPlaying);
        speech.Stop();
        // Makes 2 s in all, as the position of the rising sound moves on while it has no voice.
        // Its peak is then about 0.067 and its loudness 0.047. Had it waited for 1.1 s, it would
        // reach only 0.021, below the lower limit.
        Listen(0.9f);
        // The sound has now risen to two thirds of its volume.
        Assert.InRange(Listen(0.02f).Left, 0.1f * 0.6f * 0.5f, 0.1f * 0.75f);
    }

    [Fact]
    public void The_end_of_a_sound_is_reported_once_with_and_without_a_device()
    {
        var ends = 0;
        foreach (var open in new[] { Sounds.OpenInMemory, Sounds.Close })
        {
            open();
            // Reset after the call, because the callbacks of both rounds share this counter and
            // the first round leaves it at 2.
            ends = 0;
            Sounds.Play(Tone(300, 0.5f), new SoundSettings(), () => ends++);
            var stopped = Sounds.Play(Tone(300, 5), new SoundSettings(), () => ends++);
            Listen(0.3f);
            Assert.Equal(0, ends);
            Listen(0.4f);
            Assert.Equal(1, ends);
            stopped.Stop();
            Listen(0.2f);
            // A second Stop on the same sound must not report its end again.
            stopped.Stop();
            Listen(0.2f);
            Assert.Equal(2, ends);
        }
    }

    [Fact]
    public void Sounds_pass_an_open_door_but_not_a_wall()
    {
        var room = new SceneObject("room");
        room.Transform.Position = new Vector3(0, 1, 0);
        room.Add<SoundRoom>().Size = new Vector3(6, 3, 6);
        var door = new SceneObject("door").Add<SoundDoor>();
        door.Transform.Position = new Vector3(0, 1, 3);
        ear = new Vector3(0, 1, 0);
        // The room reaches from z = -3 to 3, so the door stands in its wall, between the listener
        // in the middle and the sound at z = 6. The listening below takes about 9 s, less than the
        // 10 s of the tone.
        Sounds.Play(Tone(500, 10), new SoundSettings { Position = new Vector3(0, 1, 6), FullWithin = 3 });
        var open = Listen(2).Left;
        door.Openness = 0;
        // The result is dropped: these 2 s let the change of the door settle before the loudness
        // is measured.
        Listen(2);
        var shut = Listen(2).Left;
        Assert.True(shut < open * 0.17f, $"The loudness is {shut} behind the closed door and {open} through the open one.");
        ear = new Vector3(0, 1, 8);
        Listen(2);
        Assert.True(Listen(1).Left > open * 0.8f, "Outdoors nothing may muffle the sound.");
        // All tests share one listener.
        door.Object.DestroyNow();
        room.DestroyNow();
    }

    [Fact]
    public void Playing_allocates_nothing_and_distant_loops_are_silent()
    {
        var far = new SoundSettings { IsLooping = true, Position = new Vector3(0, 0, 90) };
        Sounds.Play(Tone(300, 1), far);
        Sounds.Play(Tone(300, 20), far);
        Assert.InRange(Listen(1).Left, 0, 0.0001f);
        ear = new Vector3(0, 0, 60);
        Listen(1);
        var near = Listen(1).Left;
        Assert.True(near > 0.02f, $"The loops are too soft at a short distance: {near}.");
        Sounds.Play(Tone(300, 1), far with { Position = new Vector3(0, 0, -90) });
        Listen(1);
        // Counting starts after the sounds have been created and have run for a second, so only
        // the cost of running frames is measured. The listener then walks from z = 60 to 89.9,
        // almost up to the two loops at 90.
        var before = GC.GetAllocatedBytesForCurrentThread();
        for (var frame = 0; frame < 300; frame++)
        {
            clock.Advance(0.02);
            loop.Step();
            Workers.Finish();
            Sounds.Update(new Vector3(0, 0, 60 + frame * 0.1f), rotation);
            Sounds.Render(samples);
        }
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
    }

    /// <summary>Returns the mean loudness at each ear while the loop runs.</summary>
    (float Left, float Right) Listen(float seconds)
    {
        var left = 0f;
        var right = 0f;
        var count = 0;
        // Needs a positive duration. With zero no frame runs, count stays 0 and the division below
        // gives NaN.
        for (var time = 0f; time < seconds; time += 0.02f)
        {
            clock.Advance(0.02);
            loop.Step();
            Workers.Finish();
            Sounds.Update(ear, rotation);
            // Without this, a frame in which Render is skipped would count the samples of the
            // frame before again. Cleared, it counts as silence.
            samples.AsSpan().Clear();
            if (!Sounds.IsSilent)
                Sounds.Render(samples);
            for (var i = 0; i < samples.Length; i += 2, count++)
                (left, right) = (left + samples[i] * samples[i], right + samples[i + 1] * samples[i + 1]);
        }
        return (MathF.Sqrt(left / count), MathF.Sqrt(right / count));
    }

    /// <summary>Makes a sound that rises from silence to full volume.</summary>
    static SoundClip Rising(float seconds)
    {
        var samples = new float[(int)(SoundFile.Rate * seconds)];
        for (var i = 0; i < samples.Length; i++)
            samples[i] = MathF.Sin(i * 300 * MathF.Tau / SoundFile.Rate) * i / samples.Length;
        return SoundFile.Read(new MemoryStream(SoundFile.Write(samples, 1)), "rising");
    }

    static SoundClip Tone(float frequency, float seconds)
    {
        // Writes the samples out as a sound file in memory and reads them back, so the clip goes
        // through the same reader as a stored one. The peak of 0.5 is what the loudness limits in
        // the tests are based on.
        var samples = new float[(int)(SoundFile.Rate * seconds)];
        for (var i = 0; i < samples.Length; i++)
            samples[i] = 0.5f * MathF.Sin(i * frequency * MathF.Tau / SoundFile.Rate);
        return SoundFile.Read(new MemoryStream(SoundFile.Write(samples, 1)), "tone");
    }
}
