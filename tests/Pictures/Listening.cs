using System.Numerics;
using Engine.Sound;
using Engine.Sound.Mixing;
using PicturesTests.Walking;
using Soundscape;
using Xunit;

namespace PicturesTests;

/// Listens to what the device would play, with closed eyes.
public class Listening
{
    static readonly float[] bands = [100, 200, 320, 500, 800, 1300, 2100, 3400, 5500];

    Vector3 ear = new(0, 1.6f, -8);

    /// One after the other, since they share a start.
    [Fact]
    public void A_walk_is_heard_as_it_should_be()
    {
        var content = PictureTest.BuildContent();
        Stage.Open(320, 180);
        Sounds.OpenInMemory();
        Course.Build();
        TestGround.Enter(content, new Vector3(0, 0.02f, -8));
        TestGround.WaitFor(AmbientSoundManager.CreateInstance());
        while (!Mixer.IsReady)
            TestGround.Hold("", 1 / 60d);
        Each_step_is_heard_once_and_on_its_side();
        In_a_busy_street_steps_speech_and_the_horn_are_heard();
        Each_place_is_known_by_its_sound_alone();
        A_shut_door_keeps_the_street_out();
    }

    void Each_place_is_known_by_its_sound_alone()
    {
        AmbientSoundManager.IsOn = true;
        AudioManager.SetTimeOfDay(12);
        var zones = LoaderManager.LoadAssetSync<ZoningData>("Config/AmbientSound/AmbientSoundData.asset")!.zones;
        var places = zones.DistinctBy(static zone => zone.zoneName).ToDictionary(static zone => zone.zoneName, zone => Inside(zones, zone));
        Assert.Equal(7, places.Count);
        var known = places.ToDictionary(static place => place.Key, place => Spectrum(Stay(place.Value)));
        foreach (var (name, place) in places.Reverse())
        {
            var heard = Spectrum(Stay(place));
            var guesses = known.OrderBy(other => Distance(heard, other.Value)).ToArray();
            Assert.True(guesses[0].Key == name && Distance(heard, guesses[1].Value) > 2 * Distance(heard, guesses[0].Value),
                $"{name} sounds like {guesses[0].Key} ({Distance(heard, guesses[0].Value):0.0}) or {guesses[1].Key} ({Distance(heard, guesses[1].Value):0.0})");
        }

        float[] Stay(Vector3 place)
        {
            ear = place;
            Hear("", 3);
            return Hear("", 6);
        }
    }

    void Each_step_is_heard_once_and_on_its_side()
    {
        var steps = 0;
        AudioComp.SteppedOn += (_, _) => steps++;
        Hear("W", 0.5);
        steps = 0;
        var heard = Hear("W", 4, () => ear = TestGround.Player.Transform.Position + new Vector3(-4, 1.6f, 0));
        var (left, right) = (Side(heard, 0), Side(heard, 1));
        Assert.InRange(steps, 6, 20);
        Assert.InRange(CountOnsets(right), steps - 1, steps + 1);
        Assert.True(Power(right) > 4 * Power(left), "He walks at the right.");
    }

    void A_shut_door_keeps_the_street_out()
    {
        AmbientSoundManager.IsOn = true;
        var room = new SceneObject("room").Add<SoundRoom>();
        room.Transform.Position = new Vector3(0, 1.5f, 20);
        room.Size = new Vector3(8, 3, 8);
        var door = new SceneObject("door").Add<SoundDoor>();
        door.Transform.Position = new Vector3(0, 1, 16);
        ear = new Vector3(0, 1.6f, 10);
        Hear("", 3);
        var street = Power(Hear("", 4));
        ear = new Vector3(0, 1.6f, 18);
        Hear("", 3);
        var open = Power(Hear("", 4));
        door.Openness = 0;
        Hear("", 3);
        var shut = Power(Hear("", 4));
        Assert.InRange(open, street * 0.1, street * 1.5);
        Assert.True(10 * Math.Log10(open / shut) >= 15, $"The door takes off {10 * Math.Log10(open / shut):0} dB.");
    }

    /// What matters stands out, and all together don't overload the ear.
    void In_a_busy_street_steps_speech_and_the_horn_are_heard()
    {
        AudioManager.SetTimeOfDay(12);
        var beside = new SceneObject("somebody");
        beside.Transform.Position = ear + new Vector3(1, 0, 2);
        var bed = Record("Amb_2D_InDoor_Traffic", "Amb_Avenue");
        var steps = Record("Player_Run");
        var speech = Record("Voice_Normal");
        var horn = Record("Vehicle_Horn");
        var (step, street) = (Loudest(Band(steps, 400, 1500), 0.1f), Within(bed, 400, 1500));
        Assert.True(step > 2 * street, $"A step lies {Ratio(step, street)} over the bed.");
        Assert.True(Within(speech, 300, 3000) > 4 * Within(bed, 300, 3000),
            $"Speech lies {Ratio(Within(speech, 300, 3000), Within(bed, 300, 3000))} over the bed.");
        Assert.True(Loudest(horn, 0.4f) > Loudest(speech, 0.4f) && Loudest(horn, 0.4f) > Loudest(steps, 0.4f));
        var all = Record("Amb_2D_InDoor_Traffic", "Amb_Avenue", "Player_Run", "Voice_Normal", "Vehicle_Horn", "Thing_Cafe");
        Assert.True(all.Max(MathF.Abs) < 1, "It clips.");
        Assert.True(Loudest(all, 3) < 10 * Power(all), "It pumps.");
        Record();

        // Short sounds come again and again.
        float[] Record(params string[] names)
        {
            Mixer.StopAll(beside, 0);
            Mixer.Stop("Amb_2D_InDoor_Traffic", null, 0);
            Mixer.Stop("Amb_Avenue", null, 0);
            Hear("", 0.5);
            var frame = 0;
            return Hear("", 12, () =>
            {
                foreach (var name in names)
                    if (frame == 0 || name == "Player_Run" && frame % 20 == 0 || name == "Voice_Normal" && !Mixer.IsPlaying(name, beside)
                        || name == "Vehicle_Horn" && frame % 240 == 0)
                        Mixer.Post(name, beside);
                frame++;
            });
        }
    }

    static string Ratio(double a, double b) => $"{10 * Math.Log10(a / b):0.0} dB";

    /// Left and right beside each other.
    float[] Hear(string keys, double seconds, Action? eachFrame = null)
    {
        var heard = new List<float>();
        var samples = new float[SoundFile.Rate / 60 * 2];
        TestGround.Hold(keys, seconds, () =>
        {
            eachFrame?.Invoke();
            Sounds.Update(ear, Quaternion.Identity);
            Sounds.Render(samples);
            heard.AddRange(samples);
        });
        return [.. heard];
    }

    /// A place that no zone before this one takes.
    static Vector3 Inside(List<ZoningData.ZoneInnerData> zones, ZoningData.ZoneInnerData zone)
    {
        var random = new Random(5);
        var least = zone.zonePoints.Aggregate(Vector3.Min);
        var most = zone.zonePoints.Aggregate(Vector3.Max);
        while (true)
        {
            var place = Vector3.Lerp(least, most, 0) + (most - least) * new Vector3(random.NextSingle(), 0, random.NextSingle());
            if (zones.First(other => other.Contains(place) || other == zones[^1]) == zone)
                return place with { Y = 1.6f };
        }
    }

    static float[] Side(float[] samples, int side) => [.. samples.Where((_, i) => i % 2 == side)];

    static double Power(float[] samples) => samples.Sum(static sample => (double)sample * sample) / samples.Length;

    static double Loudest(float[] samples, float seconds) =>
        samples.Chunk((int)(SoundFile.Rate * seconds) * 2).Where(chunk => chunk.Length > SoundFile.Rate * seconds).Max(Power);

    static double Within(float[] samples, float from, float to) => Power(Band(samples, from, to));

    /// Both sides, between two pitches.
    static float[] Band(float[] samples, float from, float to)
    {
        var filters = new[] { Filter.Chain(Filter.High(from), Filter.Low(to)), Filter.Chain(Filter.High(from), Filter.Low(to)) };
        return [.. samples.Select((sample, i) => filters[i % 2](sample))];
    }

    /// Decibels in each band, the mean being 0.
    static double[] Spectrum(float[] samples)
    {
        var levels = Enumerable.Range(0, bands.Length - 1)
            .Select(i => 10 * Math.Log10(Within(samples, bands[i], bands[i + 1]) + 1e-12)).ToArray();
        var mean = levels.Average();
        return [.. levels.Select(level => level - mean)];
    }

    static double Distance(double[] a, double[] b) => a.Zip(b, static (x, y) => Math.Abs(x - y)).Average();

    /// How often it suddenly gets louder.
    static int CountOnsets(float[] samples)
    {
        const int window = SoundFile.Rate / 50;
        var powers = samples.Chunk(window).Select(Power).ToArray();
        var floor = powers.Max() / 30;
        var count = 0;
        for (var (i, last) = (4, -10); i < powers.Length; i++)
            if (powers[i] > floor && powers[i] > 6 * powers[i - 4] && i - last > 8)
                (count, last) = (count + 1, i);
        return count;
    }
}
