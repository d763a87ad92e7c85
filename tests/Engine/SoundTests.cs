using System.Numerics;
using Engine;
using Engine.Sound;

namespace EngineTests;

/// Listens to what the device would play.
public class SoundTests
{
    readonly ManualClock clock = new();
    readonly GameLoop loop;
    readonly float[] samples = new float[SoundFile.Rate / 50 * 2];
    Quaternion rotation = Quaternion.Identity;

    public SoundTests()
    {
        loop = new GameLoop(clock);
        Sounds.OpenInMemory();
    }

    [Fact]
    public void A_sound_on_the_right_is_heard_on_the_right_and_ends()
    {
        var clip = Tone(440, 0.5f);
        Assert.Equal(0.5f, clip.Duration, 3);
        Sounds.Update(Vector3.Zero, Quaternion.Identity);
        var sound = Sounds.Play(clip, new SoundSettings { Position = new Vector3(5, 0, 0), FullWithin = 5 });
        var (left, right) = Listen(0.3f);
        Assert.True(right > 2 * left && right > 0.05f, $"left {left}, right {right}");
        Assert.True(sound.IsPlaying);
        Listen(0.4f);
        Assert.False(sound.IsPlaying);
        Assert.Equal((0, 0), Listen(0.2f));
        sound.Stop();

        rotation = Angles.ToRotation(new Vector3(0, 180, 0));
        Sounds.Play(clip, new SoundSettings { Position = new Vector3(5, 0, 0), FullWithin = 5 });
        (left, right) = Listen(0.3f);
        Assert.True(left > 2 * right, "turned round, it is on the left");
    }

    [Fact]
    public void Long_sounds_stream_without_gaps_and_obey_their_group()
    {
        var music = new SoundGroup("Music");
        var sound = Sounds.Play(Tone(220, 20), new SoundSettings { Group = music, IsLooping = true });
        Listen(0.5f);
        for (var second = 0; second < 25; second++)
            Assert.InRange(Listen(1).Left, 0.1f, 1);
        music.Volume = 0;
        Listen(0.2f);
        Assert.InRange(Listen(0.5f).Left, 0, 0.001f);
        sound.Stop();
        Listen(0.2f);
        Assert.Equal(0, Sounds.PlayingCount);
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
    public void The_softest_makes_room_when_all_voices_are_taken()
    {
        var clip = Tone(300, 5);
        var soft = Sounds.Play(clip, new SoundSettings { Volume = 0.01f });
        for (var i = 0; i < 47; i++)
            Sounds.Play(clip);
        Assert.True(soft.IsPlaying);
        Assert.False(Sounds.Play(clip, new SoundSettings { Volume = 0.001f }).IsPlaying);
        Assert.True(Sounds.Play(clip).IsPlaying);
        Assert.False(soft.IsPlaying);
    }

    [Fact]
    public void Playing_allocates_nothing_and_far_loops_die_away()
    {
        var far = new SoundSettings { IsLooping = true, Position = new Vector3(0, 0, 90) };
        Sounds.Play(Tone(300, 1), far);
        Sounds.Play(Tone(300, 20), far);
        Assert.InRange(Listen(1).Left, 0, 0.0001f);
        var before = GC.GetAllocatedBytesForCurrentThread();
        for (var frame = 0; frame < 300; frame++)
        {
            clock.Advance(0.02);
            loop.Step();
            Workers.Finish();
            Sounds.Update(new Vector3(0, 0, frame * 0.3f), rotation);
            Sounds.Render(samples);
        }
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
        Assert.True(Listen(1).Left > 0.02f, "from near they are heard");
    }

    /// The mean strength in each ear, while the loop runs on.
    (float Left, float Right) Listen(float seconds)
    {
        var (left, right, count) = (0f, 0f, 0);
        for (var time = 0f; time < seconds; time += 0.02f)
        {
            clock.Advance(0.02);
            loop.Step();
            Workers.Finish();
            Sounds.Update(Sounds.ListenerPosition, rotation);
            Sounds.Render(samples);
            for (var i = 0; i < samples.Length; i += 2, count++)
                (left, right) = (left + samples[i] * samples[i], right + samples[i + 1] * samples[i + 1]);
        }
        return (MathF.Sqrt(left / count), MathF.Sqrt(right / count));
    }

    static SoundClip Tone(float frequency, float seconds)
    {
        var samples = new float[(int)(SoundFile.Rate * seconds)];
        for (var i = 0; i < samples.Length; i++)
            samples[i] = 0.5f * MathF.Sin(i * frequency * MathF.Tau / SoundFile.Rate);
        return SoundFile.Read(new MemoryStream(SoundFile.Write(samples, 1)), "tone");
    }
}
