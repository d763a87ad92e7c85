/*
 * Plays the game through Ear and judges the recorded samples by numbers. The only test opens the
 * course once and then runs four parts in a fixed order. They share the ear's place, the ambient
 * switch and the time of day, so each part starts from what the one before it left. Hear makes the
 * recordings, and the static helpers turn them into power, loudness, spectra or onsets, which the
 * assertions compare.
 */
using System.Numerics;
using Engine.Sound;
using Engine.Sound.Mixing;
using PicturesTests.Walking;
using Soundscape;
using Xunit;

namespace PicturesTests;

/// <summary>Checks the sound output of the game without a picture.</summary>
public class Listening
{
    static readonly float[] bands = [100, 200, 320, 500, 800, 1300, 2100, 3400, 5500];

    /// <summary>
    /// The parts move this and don't set it back, so the objects in the busy street are placed
    /// around the spot where the walk ended.
    /// </summary>
    Vector3 ear = new(0, 1.6f, -8);

    /// <summary>A single test with several parts, because starting the game takes long.</summary>
    [Fact]
    public void The_sounds_of_a_walk_are_right()
    {
        Ear.Open(Course.Build, new Vector3(0, 0.02f, -8));
        TestGround.WaitFor(AmbientSoundManager.CreateInstance());
        Each_step_is_heard_once_on_the_right_side();
        In_a_busy_street_steps_speech_horns_and_shots_are_heard();
        Each_place_can_be_recognised_by_its_sound();
        A_closed_door_keeps_the_street_noise_out();
    }

    void Each_place_can_be_recognised_by_its_sound()
    {
        AmbientSoundManager.IsOn = true;
        AudioManager.SetTimeOfDay(12);
        var zones = LoaderManager.LoadAssetSync<ZoningData>("Config/AmbientSound/AmbientSoundData.asset")!.zones;
        var places = zones.DistinctBy(static zone => zone.zoneName).ToDictionary(static zone => zone.zoneName, zone => Inside(zones, zone));
        Assert.Equal(7, places.Count);
        var known = places.ToDictionary(static place => place.Key, place => Spectrum(StayAndHear(place.Value)));
        // Visits each place again in reverse order. Except for the last one, a place is now
        // reached from another neighbour, whose lingering sound would spoil the match.
        foreach (var (name, place) in places.Reverse())
        {
            var heard = Spectrum(Stay(place));
            var guesses = known.OrderBy(other => Distance(heard, other.Value)).ToArray();
            // The runner-up must be more than twice as far away: at 1.5 dB from its own spectrum,
            // a place needs over 3 dB to the next.
            Assert.True(guesses[0].Key == name && Distance(heard, guesses[1].Value) > 2 * Distance(heard, guesses[0].Value),
                $"{name} sounds like {guesses[0].Key} ({Distance(heard, guesses[0].Value):0.0}) "
                + $"or {guesses[1].Key} ({Distance(heard, guesses[1].Value):0.0})");
        }
        AudioManager.SetTimeOfDay(2);
        StayAndHear(places["Plaza"]);
        StayAndHear(places["Avenue"]);
        AudioManager.SetTimeOfDay(12);

        // Without music and traffic, the place itself must be audible.
        float[] StayAndHear(Vector3 place)
        {
            var heard = Stay(place);
            Assert.True(LoudnessOf(heard, isLoop: true) > -33, $"{place} is almost silent: {LoudnessOf(heard, isLoop: true):0.0} dB");
            return heard;
        }

        float[] Stay(Vector3 place)
        {
            ear = place;
            // Three seconds pass unmeasured after the jump, so that the change of place stays out
            // of the six that count.
            Hear("", 3);
            return Hear("", 6);
        }
    }

    /// <summary>A step must sound within two frames of the foot's touch.</summary>
    void Each_step_is_heard_once_on_the_right_side()
    {
        var (frame, steps) = (0, new List<int>());
        AudioComp.SteppedOn += (_, _) => steps.Add(frame);
        // Gets the player walking first. Without a callback frame stays 0, and the steps collected
        // here are thrown away.
        Hear("W", 0.5);
        steps.Clear();
        var heard = Hear("W", 4, () =>
        {
            frame++;
            ear = TestGround.Player.Transform.Position + new Vector3(-4, 1.6f, 0);
        });
        var (left, right) = (Side(heard, 0), Side(heard, 1));
        Assert.InRange(steps.Count, 10, 14);
        Assert.Equal(steps.Count, Onsets(right).Count);
        // At 60 frames a second, a step in frame 30 falls at 0.5 s, so its onset may lie between
        // 0.49 and about 0.543 s. The equal counts checked before keep Zip from dropping any.
        foreach (var (step, onset) in steps.Zip(Onsets(right)))
            Assert.InRange(onset - step / 60f, -0.01f, 2 / 60f + 0.01f);
        Assert.True(Power(right) > 4 * Power(left), "Steps on the right must be louder on the right.");
    }

    /// <summary>The player walks from the street into a room, the door shuts and opens, and he leaves.</summary>
    void A_closed_door_keeps_the_street_noise_out()
    {
        AmbientSoundManager.IsOn = true;
        var room = new SceneObject("room").Add<SoundRoom>();
        room.Transform.Position = new Vector3(0, 1.5f, 20);
        room.Size = new Vector3(8, 3, 8);
        var door = new SceneObject("door").Add<SoundDoor>();
        door.Transform.Position = new Vector3(0, 1, 16);
        var street = GoTo(10);
        var open = GoTo(18);
        door.Openness = 0;
        var shut = GoTo(18);
        door.Openness = 1;
        Assert.InRange(GoTo(18), open * 0.7, open * 1.4);
        Assert.InRange(GoTo(10), street * 0.7, street * 1.4);
        Assert.InRange(open, street * 0.1, street * 1.5);
        // 15 dB means that the shut door lets through at most about 1/32 of the power.
        Assert.True(10 * Math.Log10(open / shut) >= 15, $"The door only reduces the sound by {10 * Math.Log10(open / shut):0} dB.");

        double GoTo(float z)
        {
            // The start is copied because the callback overwrites ear. If the ear is already at z,
            // the sixty frames still pass, which gives a changed door time to take effect.
            var from = ear;
            for (var way = 1; way <= 60; way++)
                Hear("", 1 / 60d, () => ear = Vector3.Lerp(from, new Vector3(0, 1.6f, z), way / 60f));
            Hear("", 2);
            return Power(Hear("", 6));
        }
    }

    /// <summary>Important sounds stand out, and all sounds together don't overload the output.</summary>
    void In_a_busy_street_steps_speech_horns_and_shots_are_heard()
    {
        const double seconds = 30;
        AudioManager.SetTimeOfDay(12);
        var beside = At(new Vector3(1, 0, 2));
        var across = At(new Vector3(-6, 0, 4));
        Mixer.SetParameter("Car_Speed", 30, across);
        var bed = Record(("Amb_2D_InDoor_Traffic", across, 0), ("Amb_Avenue", across, 0));
        var steps = Record(("Player_Run", beside, 20));
        // Steps are short, so their loudest tenth of a second is compared with the background's
        // mean. Twice the power is 3 dB.
        var (step, street) = (Loudest(Band(steps, 400, 1500), 0.1f), Within(bed, 400, 1500));
        Assert.True(step > 2 * street, $"A step is only {Ratio(step, street)} above the background.");

        var rest = Record(("Amb_2D_InDoor_Traffic", across, 0), ("Amb_Avenue", across, 0), ("Player_Run", beside, 20),
            ("Car_Engine_Small", across, 0), ("Car_Roll", across, 0));
        var speech = Record(("Voice_Talk", beside, 1));
        Assert.True(Within(speech, 300, 3000) > 3 * Within(rest, 300, 3000),
            $"Speech is only {Ratio(Within(speech, 300, 3000), Within(rest, 300, 3000))} above all other sounds.");
        var loudest = Math.Max(LoudnessOf(speech), LoudnessOf(rest));
        foreach (var name in new[] { "Vehicle_Horn", "Police_Shot" })
        {
            var over = LoudnessOf(Record((name, beside, 240))) - loudest;
            Assert.True(over > 0, $"{name} is {over:0.0} dB above the rest.");
        }

        // Adds the background and the music of a walk.
        AmbientSoundManager.IsOn = true;
        var all = Record(("Amb_2D_InDoor_Traffic", across, 0), ("Amb_Avenue", across, 0), ("Player_Run", beside, 20),
            ("Car_Engine_Small", across, 0), ("Car_Engine_Large", beside, 0), ("Car_Roll", across, 0), ("Thing_Cafe", across, 0),
            ("Voice_Normal", beside, 1), ("Vehicle_Horn", across, 240), ("Police_Shot", across, 400), ("Music_Play", beside, 0));
        Assert.True(all.Max(MathF.Abs) <= 1, $"The output clips: {all.Max(MathF.Abs)}");
        Assert.True(Loudest(all, 3) < 10 * Power(all), $"The loudness varies too much: {Ratio(Loudest(all, 3), Power(all))}");
        AudioManager.PlayMusic("");
        AmbientSoundManager.IsOn = false;
        // Posts nothing, but still stops the sounds on both objects before the next part.
        Record();

        SceneObject At(Vector3 place)
        {
            var thing = new SceneObject("somebody");
            thing.Transform.Position = ear + place;
            return thing;
        }

        // Returns what is heard. "Again" is the number of frames between two plays of a sound: 1 repeats the sound as soon as it has ended,
        // 0 never.
        float[] Record(params (string Name, SceneObject On, int Again)[] sounds)
        {
            // Ends what an earlier recording left playing; the half second after it keeps the
            // tails out of the new one.
            Mixer.StopAll(beside, 0);
            Mixer.StopAll(across, 0);
            Hear("", 0.5);
            var frame = 0;
            return Hear("", sounds.Length == 0 ? 1 : seconds, () =>
            {
                // Frame 0 starts each sound; with 20, it is posted again at frames 20, 40 and so
                // on. The check for more than 1 must come before the remainder, since dividing by
                // 0 throws.
                foreach (var (name, on, again) in sounds)
                    if (frame == 0 || again == 1 && !Mixer.IsPlaying(name, on) || again > 1 && frame % again == 0)
                        Mixer.Post(name, on);
                frame++;
            });
        }
    }

    static string Ratio(double a, double b) => $"{10 * Math.Log10(a / b):0.0} dB";

    /// <summary>Returns the samples of both sides, left and right interleaved.</summary>
    float[] Hear(string keys, double seconds, Action? eachFrame = null) => Ear.Hear(keys, seconds, () =>
    {
        // Runs before ear is read, so a move made in the callback counts in the same frame.
        eachFrame?.Invoke();
        return ear;
    });

    /// <summary>Returns a place in this zone that no earlier zone covers.</summary>
    static Vector3 Inside(List<ZoningData.ZoneInnerData> zones, ZoningData.ZoneInnerData zone)
    {
        var random = new Random(5);
        var least = zone.zonePoints.Aggregate(Vector3.Min);
        var most = zone.zonePoints.Aggregate(Vector3.Max);
        while (true)
        {
            var place = Vector3.Lerp(least, most, 0) + (most - least) * new Vector3(random.NextSingle(), 0, random.NextSingle());
            // The first zone containing the point owns it, and the last zone owns points that none
            // contains, so First finds one for any point. The loop ends only if earlier zones
            // leave part of this zone's box free.
            if (zones.First(other => other.Contains(place) || other == zones[^1]) == zone)
                return place with { Y = 1.6f };
        }
    }

    static float[] Side(float[] samples, int side) => [.. samples.Where((_, i) => i % 2 == side)];

    /// <summary>
    /// The mean square: half the amplitude gives a quarter of the power. An empty array gives NaN.
    /// </summary>
    static double Power(float[] samples) => samples.Sum(static sample => (double)sample * sample) / samples.Length;

    /// <summary>
    /// Finds the window with the highest mean power; the factor 2 is for the interleaved sides. A
    /// remainder of up to half a window is dropped: with windows of 3 s, a rest of 1 s is ignored
    /// and one of 2 s counts.
    /// </summary>
    static double Loudest(float[] samples, float seconds) =>
        samples.Chunk((int)(SoundFile.Rate * seconds) * 2).Where(chunk => chunk.Length > SoundFile.Rate * seconds).Max(Power);

    /// <summary>Returns the loudness in decibels, weighted as the ear hears it: the mean of a loop, or the loudest moment.</summary>
    static float LoudnessOf(float[] samples, bool isLoop = false) => Loudness.Of([.. new[] { 0, 1 }.Select(side =>
    {
        var ring = new Ring(samples.Length / 2f / SoundFile.Rate + 0.00001f);
        Side(samples, side).AsSpan(0, ring.Samples.Length).CopyTo(ring.Samples);
        return ring;
    })], isLoop);

    static double Within(float[] samples, float from, float to) => Power(Band(samples, from, to));

    /// <summary>Returns both sides, reduced to the frequencies between two limits in hertz.</summary>
    static float[] Band(float[] samples, float from, float to)
    {
        // Each side has its own chain, because a filter carries its state from sample to sample
        // and would otherwise mix left and right.
        var filters = new[] { Filter.Chain(Filter.High(from), Filter.Low(to)), Filter.Chain(Filter.High(from), Filter.Low(to)) };
        return [.. samples.Select((sample, i) => filters[i % 2](sample))];
    }

    /// <summary>
    /// Returns the decibels in each band, relative to their mean. Medians keep a single bird call from changing the result.
    /// </summary>
    static double[] Spectrum(float[] samples)
    {
        var levels = Enumerable.Range(0, bands.Length - 1).Select(i =>
        {
            // With both sides interleaved, a chunk lasts an eighth of a second. Six seconds give
            // 48 powers, of which the one at index 24 is taken after sorting.
            var powers = Band(samples, bands[i], bands[i + 1]).Chunk(SoundFile.Rate / 4).Select(Power).Order().ToArray();
            // The small addend avoids the logarithm of zero: a silent band reads -120 dB.
            return 10 * Math.Log10(powers[powers.Length / 2] + 1e-12);
        }).ToArray();
        // Taking off the mean removes the volume: a recording 6 dB louder in all bands gets
        // practically the same spectrum.
        var mean = levels.Average();
        return [.. levels.Select(level => level - mean)];
    }

    static double Distance(double[] a, double[] b) => a.Zip(b, static (x, y) => Math.Abs(x - y)).Average();

    /// <summary>Returns the seconds at which the sound suddenly gets louder.</summary>
    static List<float> Onsets(float[] samples)
    {
        const int window = SoundFile.Rate / 100;
        var powers = samples.Chunk(window).Select(Power).ToArray();
        var floor = powers.Max() / 30;
        var onsets = new List<float>();
        // A window of 10 ms is an onset if it has over six times the power of the one 50 ms
        // earlier, so the search starts at 5. The gap of 0.17 s reports a step once: if windows 50
        // to 53 qualify, only 0.50 s is added.
        for (var i = 5; i < powers.Length; i++)
            if (powers[i] > floor && powers[i] > 6 * powers[i - 5] && (onsets.Count == 0 || i / 100f - onsets[^1] > 0.17f))
                onsets.Add(i / 100f);
        return onsets;
    }
}
