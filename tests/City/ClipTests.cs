using System.Text.Json;
using Engine.Sound;
using Soundscape;
using Xunit.Sdk;

namespace CityTests;

/// Nobody hears the sounds while they are made: these are the ears.
public class ClipTests
{
    /// Every fault of every clip, in one list.
    [Fact]
    public void Every_clip_keeps_to_the_ladder_and_has_no_tick()
    {
        var faults = new System.Collections.Concurrent.ConcurrentBag<string>();
        var takes = new System.Collections.Concurrent.ConcurrentDictionary<string, Ring[]>();
        var music = new System.Collections.Concurrent.ConcurrentDictionary<string, Ring[]>();
        SoundRecipe.ForEach(sound =>
        {
            var made = sound.Finish();
            var heard = Ears.Decode(sound.Encode(made), sound.Kind.IsLoop);
            foreach (var fault in Ears.Check(sound, made, heard))
                faults.Add($"{sound.Name}: {fault}");
            if (char.IsDigit(sound.Name[^1]))
                takes[sound.Name] = heard;
            if (sound.Name.StartsWith("Music/", StringComparison.Ordinal))
                music[sound.Name] = made;
        });
        foreach (var fault in CheckMixes(music))
            faults.Add(fault);
        foreach (var group in takes.GroupBy(static take => take.Key[..take.Key.LastIndexOf('_')]))
        {
            var all = group.ToArray();
            var levels = all.Select(static take => Loudness.Of(take.Value, false)).ToArray();
            if (levels.Max() - levels.Min() > 1)
                faults.Add($"{group.Key}: its takes lie {levels.Max() - levels.Min():0.0} dB apart");
            for (var i = 0; i < all.Length; i++)
                for (var j = i + 1; j < all.Length; j++)
                    if (Ears.Likeness(all[i].Value[0], all[j].Value[0]) is >= 0.9f and var likeness)
                        faults.Add($"{all[i].Key} and {all[j].Key} are alike: {likeness:0.00}");
        }
        if (!faults.IsEmpty)
            throw new XunitException(string.Join('\n', faults.Order()));
    }

    /// The checks themselves must hear: each of these is a fault that clips had once.
    [Fact]
    public void A_tick_at_the_seam_a_muffled_or_harsh_sound_and_a_thud_that_small_speakers_lose_are_heard()
    {
        var random = new Random(1);
        var bed = new Sound("bed", SoundKind.Bed(-20),
            _ => new Ring(8).Add(0, 8, static time => MathF.Sin(MathF.Tau * 330 * time))
            .Add(0, 8, static time => MathF.Sin(MathF.Tau * 440 * time)));
        var made = bed.Finish();
        var whole = SoundFile.Write(made[0].Samples, 1, 96000, isLoop: true);
        var cut = SoundFile.Write(made[0].Samples, 1);
        Assert.DoesNotContain(Ears.Check(bed, made, Ears.Decode(whole, true)), static fault => fault.Contains("seam"));
        Assert.Contains(Ears.Check(bed, made, Ears.Decode(cut, true)), static fault => fault.Contains("seam"));

        Assert.Contains(Faults(SoundKind.Step, new Ring(0.3f).Thud(0, 80, 0.03f, 1)), static fault => fault.Contains("small speakers"));
        // As bright as a real step may be, then as through a wall; a stroke at a pitch that hurts only if it lasts.
        Assert.DoesNotContain(Faults(SoundKind.Step, Step(8000)), static fault => fault.Contains("muffled") || fault.Contains("harsh"));
        Assert.Contains(Faults(SoundKind.Step, Step(1500)), static fault => fault.Contains("muffled"));
        Assert.DoesNotContain(Faults(SoundKind.Click, new Ring(0.6f).Ping(0, 3300, 0.02f, 0.5f)), static fault => fault.Contains("harsh"));
        Assert.Contains(Faults(SoundKind.Click, new Ring(0.6f).Ping(0, 3300, 0.3f, 0.5f)), static fault => fault.Contains("harsh"));
        Assert.Contains(Faults(SoundKind.Click, new Ring(0.3f).Add(0, 0.2f, static time => MathF.Cos(time * 5000) * MathF.Exp(-time * 30))),
            static fault => fault.Contains("rises"));
        var clicking = new Ring(1).Add(0, 1, static time => MathF.Sin(time * 3000) * MathF.Min(time * 100, 1));
        clicking.Samples[24000] += 0.7f;
        Assert.Contains(Faults(SoundKind.Thing, clicking), static fault => fault.Contains("click"));

        Ring Step(float highest) => new Ring(0.3f).Noise(random, 0, 300, highest, 0.002f, 0.02f, 1);

        static string[] Faults(SoundKind kind, Ring ring)
        {
            // As it comes: the recipe itself would take off what is harsh.
            var raw = new Sound("it", kind with { MayWhistle = true }, _ => ring);
            var made = raw.Finish();
            return [.. Ears.Check(new Sound("it", kind, _ => ring), made, Ears.Decode(raw.Encode(made), false))];
        }
    }

    [Fact]
    public void Tunes_on_the_radio_fit_their_chords_and_last_as_long_as_the_table_says()
    {
        var rows = File.ReadLines(Path.Combine(AppContext.BaseDirectory, "../../../../content/Config/Tables/AudioRadio.csv")).Skip(1)
            .Select(static line => line.Split(',')).ToDictionary(static cells => cells[3], static cells => float.Parse(cells[4]));
        // A semitone beside a tone of the chord is heard as wrong.
        Assert.True(Melody.Rubs(72, [40, 59, 64, 67]));
        foreach (var station in Stations.OnAir)
        {
            var notes = station.Sing(new Random(1));
            Assert.True(Clashes(higher: 0) <= 0.03f, $"{station.Name}: {Clashes(higher: 0):P0} of the notes rub against the chord.");
            // The same tune is refused when it is sung a semitone too high.
            Assert.True(Clashes(higher: 1) > 0.03f, station.Name);
            Assert.Equal(station.Length, rows["Radio_" + station.Name], 0.01f);

            float Clashes(int higher) =>
                notes.Count(note => Melody.Rubs(note.Pitch + higher, station.ChordOf(note.Step / Station.Steps))) / (float)notes.Count;
        }
    }

    /// Parts of the music may be all bass or all air. What the game lets one hear of them may not. Songs of the radio are heard as they are.
    static IEnumerable<string> CheckMixes(IReadOnlyDictionary<string, Ring[]> parts)
    {
        var file = Path.Combine(AppContext.BaseDirectory, "../../../../content/Config/AudioConfig/City.asset.json");
        using var bank = JsonDocument.Parse(File.ReadAllText(file),
            new JsonDocumentOptions { CommentHandling = JsonCommentHandling.Skip });
        foreach (var piece in bank.RootElement.GetProperty("Pieces").EnumerateObject()
            .Where(piece => parts.ContainsKey(piece.Value.GetProperty("Parts")[0].GetString()!)))
            foreach (var mix in piece.Value.GetProperty("Mixes").EnumerateObject())
            {
                var levels = mix.Value.EnumerateArray().ToArray();
                var names = piece.Value.GetProperty("Parts").EnumerateArray().Select(static name => name.GetString()!).ToArray();
                var sides = new[] { parts[names[0]][0].Copy().Swell(static _ => 0), parts[names[0]][0].Copy().Swell(static _ => 0) };
                for (var i = 0; i < names.Length; i++)
                    if (levels[i].ValueKind == JsonValueKind.Number)
                        for (var side = 0; side < 2; side++)
                            sides[side].Mix(parts[names[i]][side % parts[names[i]].Length], MathF.Pow(10, levels[i].GetSingle() / 20));
                foreach (var fault in Ears.CheckWhole(mix.Name == "Title" ? SoundKind.Bed(-25) : SoundKind.Bed(-26), sides,
                    mix.Name == "Title" ? 1.5f : 6))
                    yield return $"{piece.Name}, {mix.Name}: {fault}";
            }
    }
}
