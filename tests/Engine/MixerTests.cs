/*
 * Tests the mixer from posted events down to the finished samples. The constructor fills a
 * MemoryAssets with a bank and generated tones, makes it the default store, opens the sound output
 * in memory and loads the bank. Tests post events, set parameters, states or switches, and let
 * Hear run the loop and measure the loudness. Mixer and Sounds are static, so tests stop what they
 * started or put settings back, and Dispose unloads the bank.
 */
using System.Numerics;
using System.Text;
using Engine;
using Engine.Assets;
using Engine.Sound;
using Engine.Sound.Mixing;

namespace EngineTests;

/// <summary>Posts events and measures the sound output.</summary>
public class MixerTests : IDisposable
{
    /// <summary>
    /// The numbers here are the ones the tests calculate with, so a change of a volume, limit or
    /// duration also changes the expected ranges. The clip Nowhere has no file, and Torn and
    /// Damaged can't be played properly.
    /// </summary>
    const string Bank = """
        {
          "$type": "SoundBank",
          "Buses": { "Main": "", "Sounds": "Main", "Steps": "Sounds", "Music": "Main", "Speech": "Main", "Radio": "Main" },
          "Yields": { "Speech": { "Music": 0.5 }, "Radio": { "Music": 0 } },
          "Volumes": { "Volume_Steps": "Steps", "Volume_Radio": "Radio" },
          "Parameters": { "Rain": 0, "Nearness": 0 },
          "States": { "Camera-Under": { "Main": [0.1, 0.1] }, "Camera-Over": {} },
          "Sounds": {
            "step": { "Bus": "Steps", "Switch": "Ground", "Cases": { "Grass": "Soft" },
                "Clip": "Loud", "Near": 5, "Far": 25, "Limit": [1, 3] },
            "bed": { "Clip": "Long", "Loop": true, "Limit": [0, 1], "VolumeBy": { "Rain": [[0, 0], [1, 1]] } },
            "lost": { "Clip": "Nowhere" },
            "Thing": { "Clip": "Long", "Loop": true, "Far": 60 },
            "answer": { "Clip": "Loud", "Flat": true, "Rest": 0.2, "Family": "Answer" },
            "other": { "Clip": "Loud", "Flat": true, "Rest": 0.2, "Family": "Answer" },
            "club": { "Bus": "Radio", "Clip": "Silent", "Loop": true, "Flat": true, "VolumeBy": { "Nearness": [[0, 0], [1, 1]] } },
            "line": { "Bus": "Speech", "Clip": "Silent", "Flat": true },
            "hurt": { "Clip": "Damaged" }, "torn": { "Clip": "Torn", "Loop": true }
          },
          "Pieces": {
            "calm": { "Bar": 1, "Phrase": 1, "Rests": [1, 1], "Parts": ["Low", "High"], "Mixes": { "Walk": [0, null], "Drive": [0, 0] } },
            "seldom": { "Bar": 1, "Phrase": 1, "Pause": [3, 3], "PausesIn": ["Walk"],
                "Parts": ["Low"], "Mixes": { "Walk": [0], "Drive": [0] } },
            "broken": { "Parts": ["Torn", "Damaged"], "Mixes": { "Walk": [0, 0] } }
          },
          "Events": {
            "Player_Run": ["play step"], "Steps_Off": ["stop bus Steps 50"],
            "Music_Calm": ["state Music Walk", "music calm"], "Music_Stop": ["music"],
            "Music_Broken": ["music broken"], "Music_Seldom": ["state Music Walk", "music seldom"], "Dry": ["set Rain 0 1000"]
          }
        }
        """;

    readonly ManualClock clock = new();
    readonly GameLoop loop;
    /// <summary>
    /// One frame of 20 ms with two channels, left and right in turn.
    /// </summary>
    readonly float[] samples = new float[SoundFile.Rate / 50 * 2];
    readonly List<string> log = [];
    readonly SoundBank bank;

    public MixerTests()
    {
        loop = new GameLoop(clock);
        Log.Written += (_, text, _) => log.Add(text);
        var source = new MemoryAssets();
        source.Add("bank.asset", "data", Bank);
        // Each tone has a name, a pitch, a peak volume and a length in seconds. Silent lasts 3 s
        // with volume 0, so it can occupy a bus without disturbing a measurement.
        foreach (var (name, pitch, volume, seconds) in new[]
            { ("Loud", 400f, .5f, .3f), ("Soft", 400f, .1f, .3f), ("Long", 300f, .5f, 1f), ("Silent", 300f, 0, 3f),
                ("Low", 200f, .3f, 4f), ("High", 2000f, .3f, 4f) })
            source.Add($"Audio/{name}.sound", SoundFile.Kind, Tone(pitch, volume, seconds));
        // Adds one sound whose packets are random bytes, and one that ends in its header.
        var damaged = Tone(300, .5f, 15);
        // The fixed seed gives the same damage in each run.
        new Random(3).NextBytes(damaged.AsSpan(40));
        source.Add("Audio/Damaged.sound", SoundFile.Kind, damaged);
        source.Add("Audio/Torn.sound", SoundFile.Kind, damaged[..9]);
        AssetStore.Open("mixer", source);
        AssetStore.Default = AssetStore.Find("mixer")!;
        Sounds.OpenInMemory();
        bank = AssetStore.Default.LoadNow("bank.asset").Get<SoundBank>()!;
        Mixer.Load(bank);
        Hear(0.1f);
    }

    /// <summary>Unloads the bank, so that each case reports missing sounds anew.</summary>
    public void Dispose() => Mixer.Unload(bank);

    [Fact]
    public void An_event_obeys_switch_bus_and_parameter_and_reports_its_end_once()
    {
        var ends = 0;
        var walker = new SceneObject("walker");
        // Names of events are found regardless of upper and lower case: the bank calls this one
        // Player_Run.
        Assert.NotEqual(0u, Mixer.Post("player_run", walker, () => ends++));
        // No switch is set yet, so the step uses its ordinary clip, Loud.
        var stone = Hear(0.2f);
        Hear(0.3f);
        Assert.Equal(1, ends);
        Mixer.SetSwitch("Ground", "Grass", walker);
        Mixer.Post("Player_Run", walker);
        // Grass selects Soft, whose peak of 0.1 is a fifth of Loud's 0.5.
        Assert.InRange(Hear(0.2f), stone * 0.15f, stone * 0.25f);
        Hear(0.3f);
        Mixer.SetParameter("Volume_Steps", 50);
        // Stone isn't among the cases of the step, so it leads back to Loud.
        Mixer.SetSwitch("Ground", "Stone", walker);
        Mixer.Post("Player_Run", walker);
        // A setting of 50 is expected to leave about a quarter of the loudness, the square of one
        // half.
        Assert.InRange(Hear(0.2f), stone * 0.2f, stone * 0.3f);
        Mixer.SetParameter("Volume_Steps", 100);

        Mixer.Post("Player_Run", null, () => ends++);
        Mixer.Post("Steps_Off");
        Mixer.Post("lost", null, () => ends++);
        Assert.Equal(0u, Mixer.Post("Nonsense", null, () => ends++));
        Mixer.Post("Nonsense");
        Hear(0.2f);
        // The callback also runs for a stopped sound, a missing clip and an unknown event. With
        // the first step that makes 1 + 3 = 4.
        Assert.Equal(4, ends);
        Assert.Equal(0, Mixer.PlayingCount);
        Assert.Single(log, static line => line.Contains("Nonsense"));
        Assert.Single(log, static line => line.Contains("Nowhere"));
    }

    [Fact]
    public void A_background_sound_plays_once_and_follows_parameters_and_states()
    {
        // The curve of the bed maps Rain 0 to silence and Rain 1 to full volume.
        Mixer.SetParameter("Rain", 1);
        var bed = Mixer.Post("bed");
        Mixer.Post("bed");
        // The limit of the bed allows one at a time, so the second post adds nothing.
        Assert.Equal(1, Mixer.PlayingCount);
        Hear(0.5f);
        var full = Hear(0.3f);
        Mixer.SetState("Camera", "Under");
        Hear(1.5f);
        // The state Under brings the bus Main down to 0.1, and the bound of 0.12 leaves a little
        // room.
        Assert.InRange(Hear(0.3f), 0, full * 0.12f);
        Mixer.SetState("Camera", "Over");
        Mixer.Post("Dry");
        Hear(0.5f);
        // Dry moves Rain to 0 within 1000 ms, so halfway it is near 0.5.
        Assert.InRange(Mixer.GetParameter("rain"), 0.4f, 0.6f);
        Hear(0.7f);
        Assert.InRange(Hear(0.3f), 0, 0.0001f);
        // A sound that a parameter has silenced goes on playing and could be heard again.
        Assert.True(Mixer.IsPlaying(bed));
        Mixer.Stop("bed");
        Hear(0.3f);
        Assert.False(Mixer.IsPlaying(bed));
    }

    [Fact]
    public void Repeated_sounds_are_limited_and_the_nearest_of_several_places_is_heard()
    {
        Mixer.Post("answer");
        Mixer.Post("answer");
        Mixer.Post("other");
        // Both sounds belong to the family Answer, which rests for 0.2 s after a start, so only
        // the first of the three posts plays.
        Assert.Equal(1, Mixer.PlayingCount);
        Hear(0.24f);
        Mixer.Post("answer");
        // After 0.24 s the rest is over, but the first clip of 0.3 s still sounds, hence two.
        Assert.Equal(2, Mixer.PlayingCount);
        Hear(1);
        var thing = new SceneObject("thing");
        thing.Transform.Position = new Vector3(0, 0, 500);
        // The object itself and the first place lie beyond the range of 60. Only the place at a
        // distance of 2 can be heard.
        Mixer.Post("Thing", thing, at: [new Vector3(0, 0, 200), new Vector3(0, 0, 2)]);
        Hear(0.1f);
        Assert.True(Hear(0.1f) > 0.1f);
        Mixer.StopAll(thing);
        Hear(0.5f);
    }

    [Fact]
    public void Damaged_and_unknown_sounds_are_silent_and_reported_once()
    {
        var ends = 0;
        for (var i = 0; i < 2; i++)
        {
            Mixer.Post("hurt", null, () => ends++);
            Mixer.Post("torn", null, () => ends++);
            Mixer.Post("Music_Broken");
            Mixer.SetParameter("Wrong", 1);
            Mixer.SetState("Wrong", i == 0 ? "One" : "Two");
            Mixer.SetSwitch("Wrong", "One");
            // 16 s outlast the damaged clip of 15 s, so it has ended even if it is played through.
            Hear(16);
            Mixer.Post("Music_Stop");
        }
        // Two rounds with two callbacks each make four ends.
        Assert.Equal((4, 0), (ends, Mixer.PlayingCount));
        Assert.Single(log, static line => line.Contains("parameter 'Wrong'"));
        Assert.Single(log, static line => line.Contains("switch 'Wrong'"));
        // Unlike the parameter and the switch, the state is reported with its value, so One and
        // Two give a line each.
        Assert.Equal(2, log.Count(static line => line.Contains("state 'Wrong-")));
        Assert.Single(log, static line => line.Contains("Torn"));
        // Random packets may happen to be decoded without an error, so no report is fine too.
        Assert.InRange(log.Count(static line => line.Contains("Damaged")), 0, 1);
    }

    /// <summary>
    /// The piece "calm" may leave out parts, but names no state of the game in which it does. So all of its parts are always heard.
    /// </summary>
    [Fact]
    public void Parts_of_the_music_start_at_the_beginning_of_a_bar()
    {
        var ends = 0;
        Mixer.Post("Music_Calm", null, () => ends++);
        Hear(2.2f);
        // In the state Walk the mix of the part High is null, so only Low is measured here.
        var one = Hear(0.5f);
        Assert.True(one > 0.1f);
        Mixer.SetState("Music", "Drive");
        // The event sets Walk again and asks for the piece that is already playing. This must not
        // start it anew or end the first post, as the count of ends shows below.
        Mixer.Post("Music_Calm");
        Mixer.SetState("Music", "Drive");
        // The new mix waits for the next bar, so the following 0.2 s still sound as before.
        Assert.InRange(Hear(0.2f), one * 0.9f, one * 1.1f);
        Hear(2);
        // Drive plays both parts. Two equally loud tones of different pitch have √2 = 1.41 times
        // the loudness of one.
        Assert.InRange(Hear(0.5f), one * 1.3f, one * 1.5f);
        Mixer.Pause("Music_Calm");
        Hear(0.5f);
        Assert.Equal(0, Hear(0.2f), 4);
        Mixer.Resume("Music_Calm");
        Hear(0.5f);
        Assert.InRange(Hear(0.5f), one * 1.3f, one * 1.5f);
        Assert.Equal(0, ends);
        Mixer.Post("Music_Stop");
        Hear(3.2f);
        Assert.Equal((1, 0), (ends, Hear(0.2f) > 0.0001f ? 1 : 0));
    }

    [Fact]
    public void Music_is_softer_during_speech()
    {
        Mixer.Post("Music_Calm");
        Hear(2.2f);
        var alone = Hear(0.5f);
        Mixer.Post("line");
        Hear(1);
        // The bank lets music yield to speech with a factor of 0.5. The line itself is silent, so
        // only the music is measured.
        Assert.InRange(Hear(0.5f), alone * 0.45f, alone * 0.55f);
        // By now 5 s have passed since the line of 3 s began, and the music must be back.
        Hear(3.5f);
        Assert.InRange(Hear(0.5f), alone * 0.95f, alone * 1.05f);
        Mixer.Post("Music_Stop");
        Hear(3.2f);
    }

    /// <summary>Somebody approaches a club, waits at its door, and leaves. The music is either as loud as before or silent.</summary>
    [Fact]
    public void One_piece_of_music_replaces_another_at_once()
    {
        Mixer.Post("Music_Calm");
        Hear(2.2f);
        var alone = Hear(0.5f);
        Mixer.SetParameter("Volume_Radio", 30);
        Mixer.Post("club");
        // The nearness 0.24 occurs twice with different results. On the way in, the music lasts
        // until 0.3 silences it. On the way out, it stays silent at 0.24 and returns only at 0.15,
        // so small movements at the threshold don't switch it on and off.
        foreach (var (nearness, isHeard) in new[] { (0.05f, true), (0.24f, true), (0.3f, false), (0.24f, false), (0.15f, true) })
        {
            Mixer.SetParameter("Nearness", nearness);
            Hear(0.7f);
            Assert.InRange(Hear(0.5f), isHeard ? alone * 0.95f : 0, isHeard ? alone * 1.05f : 0.0001f);
        }
        Mixer.Stop("club");
        Mixer.Post("Music_Stop");
        Hear(3.2f);
    }

    [Fact]
    public void Music_pauses_after_one_or_two_rounds_unless_another_state_needs_it()
    {
        Mixer.Post("Music_Seldom");
        Hear(3);
        Assert.True(Hear(0.5f) > 0.1f);
        var waited = 0;
        // Each pass hears half a second, so the piece has 8 s to fall silent. Its clip lasts 4 s.
        while (Hear(0.5f) > 0.0001f)
            Assert.True(++waited < 16, "The music never pauses.");
        // The piece pauses only in Walk, so the change to Drive must bring it back without waiting
        // for the end of the pause.
        Mixer.SetState("Music", "Drive");
        Hear(1.2f);
        Assert.True(Hear(0.5f) > 0.1f);
        Mixer.Post("Music_Stop");
        Hear(3.2f);
    }

    [Fact]
    public void The_output_is_limited_to_what_the_device_can_play()
    {
        var loudest = 0f;
        for (var i = 0; i < 12; i++)
            Mixer.Post("Thing", new SceneObject("thing"));
        for (var i = 0; i < 50; i++)
        {
            // One frame at a time, because the buffer holds only the last one. The maximum covers
            // both channels.
            Hear(0.02f);
            loudest = MathF.Max(loudest, samples.Max(MathF.Abs));
        }
        // The lower bound makes sure that the limiter doesn't simply turn everything down.
        Assert.InRange(loudest, 0.8f, 1.0001f);
    }

    [Fact]
    public void Three_hundred_sounds_allocate_nothing()
    {
        Mixer.SetParameter("Rain", 1);
        for (var i = 0; i < 300; i++)
        {
            var thing = new SceneObject("thing");
            // The objects stand in 15 rows of 20, 3 m apart.
            thing.Transform.Position = new Vector3(i % 20 * 3, 0, i / 20 * 3);
            Mixer.Post("Thing", thing);
        }
        // The first second may allocate while the sounds start. Only the 3 s after it must not.
        Hear(1);
        // Far more sounds play than there are voices, so all voices must be in use.
        Assert.Equal(Sounds.Voices, Sounds.HeardCount);
        // Only this thread is counted, which is the one that runs the loop and renders.
        var before = GC.GetAllocatedBytesForCurrentThread();
        Hear(3);
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
    }

    /// <summary>Returns the mean loudness on the left while the loop runs.</summary>
    float Hear(float seconds)
    {
        var sum = 0f;
        var count = 0;
        // The sum of many 0.02 drifts a little. The margin of 0.001 prevents an additional frame,
        // so 0.1 s gives exactly 5.
        for (var time = 0f; time < seconds - 0.001f; time += 0.02f)
        {
            clock.Advance(0.02);
            loop.Step();
            // Background work is finished before and after the update, so that the samples don't
            // depend on the speed of other threads.
            Workers.Finish();
            Sounds.Update(Vector3.Zero, Quaternion.Identity);
            Workers.Finish();
            Sounds.Render(samples);
            // Even places are the left channel.
            for (var i = 0; i < samples.Length; i += 2, count++)
                sum += samples[i] * samples[i];
        }
        // This is the root of the mean square: a steady sine with a peak of 0.5 gives 0.35.
        return MathF.Sqrt(sum / count);
    }

    static byte[] Tone(float frequency, float volume, float seconds)
    {
        var samples = new float[(int)(SoundFile.Rate * seconds)];
        // The lengths in use hold whole numbers of waves, such as 400 * 0.3 = 120, so a repeated
        // tone continues without a click.
        for (var i = 0; i < samples.Length; i++)
            samples[i] = volume * MathF.Sin(i * frequency * MathF.Tau / SoundFile.Rate);
        return SoundFile.Write(samples, 1, isLoop: true);
    }
}
