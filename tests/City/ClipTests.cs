/*
 * Makes the game's sounds and measures them as they would be heard: loudness, clicks, seams of
 * loops, harshness, and how much the takes of one sound resemble each other. The first test
 * encodes and decodes each sound, checks it alone, then compares takes and has CheckMixes judge
 * the music as it is mixed. The second feeds deliberately bad sounds to the same checks, to prove
 * that they notice. The third compares the notes of the radio tunes with their chords, and their
 * lengths with the audio table.
 */
using System.Text.Json;
using Engine.Sound;
using Soundscape;
using Xunit.Sdk;

namespace CityTests;

/// <summary>Checks how the generated sounds would be heard, because nobody listens while they are made.</summary>
public class ClipTests
{
    /// <summary>Lists every fault of every clip.</summary>
    [Fact]
    public void Every_sound_has_the_right_loudness_and_no_clicks()
    {
        // Faults are gathered in concurrent collections, so the callback may run on several
        // threads, and one bad clip doesn't hide the others.
        var faults = new System.Collections.Concurrent.ConcurrentBag<string>();
        var takes = new System.Collections.Concurrent.ConcurrentDictionary<string, Ring[]>();
        var music = new System.Collections.Concurrent.ConcurrentDictionary<string, Ring[]>();
        SoundRecipe.ForEach(sound =>
        {
            var made = sound.Finish();
            // The check hears the sound after encoding and decoding, so faults that the file
            // format adds are found as well.
            var heard = Ears.Decode(sound.Encode(made), sound.Kind.IsLoop);
            foreach (var fault in Ears.Check(sound, made, heard))
                faults.Add($"{sound.Name}: {fault}");
            if (char.IsDigit(sound.Name[^1]))
                takes[sound.Name] = heard;
            // Music is kept as it was made, not as decoded, because CheckMixes still has to mix
            // its parts.
            if (sound.Name.StartsWith("Music/", StringComparison.Ordinal))
                music[sound.Name] = made;
        });
        foreach (var fault in CheckMixes(music))
            faults.Add(fault);
        // Takes of one sound share the name before the last '_': Hit_1 and Hit_2 both belong to
        // Hit. A name that ends in a digit therefore needs a '_'.
        foreach (var group in takes.GroupBy(static take => take.Key[..take.Key.LastIndexOf('_')]))
        {
            var all = group.ToArray();
            var levels = all.Select(static take => Loudness.Of(take.Value, false)).ToArray();
            if (levels.Max() - levels.Min() > 1)
                faults.Add($"{group.Key}: the loudness of its takes differs by {levels.Max() - levels.Min():0.0} dB");
            // Starting j at i + 1 compares each pair once and no take with itself. A likeness of
            // 0.9 or more in the first channel counts as a repeat.
            for (var i = 0; i < all.Length; i++)
                for (var j = i + 1; j < all.Length; j++)
                    if (Ears.Likeness(all[i].Value[0], all[j].Value[0]) is >= 0.9f and var likeness)
                        faults.Add($"{all[i].Key} and {all[j].Key} sound alike: {likeness:0.00}");
        }
        // The bag has no fixed order, so the faults are sorted to make two runs comparable.
        if (!faults.IsEmpty)
            throw new XunitException(string.Join('\n', faults.Order()));
    }

    /// <summary>The checks must find these faults, each of which a clip once had.</summary>
    [Fact]
    public void The_sound_checks_find_clicks_and_muffled_harsh_or_too_deep_sounds()
    {
        // A fixed seed gives the same noise in each run, so these limits don't pass or fail by
        // chance.
        var random = new Random(1);
        // In 8 s the two tones make 2640 and 3520 whole cycles, so they end where they began and
        // can be looped.
        var bed = new Sound("bed", SoundKind.Bed(-20),
            _ => new Ring(8).Add(0, 8, static time => MathF.Sin(MathF.Tau * 330 * time))
            .Add(0, 8, static time => MathF.Sin(MathF.Tau * 440 * time)));
        var made = bed.Finish();
        var whole = SoundFile.Write(made[0].Samples, 1, 96000, isLoop: true);
        // The same samples, written without isLoop. The check must find a seam here but none in
        // the file written as a loop.
        var cut = SoundFile.Write(made[0].Samples, 1);
        Assert.DoesNotContain(Ears.Check(bed, made, Ears.Decode(whole, true)), static fault => fault.Contains("seam"));
        Assert.Contains(Ears.Check(bed, made, Ears.Decode(cut, true)), static fault => fault.Contains("seam"));

        // A thud at 80 Hz has nothing higher that a small speaker could play.
        Assert.Contains(Faults(SoundKind.Step, new Ring(0.3f).Thud(0, 80, 0.03f, 1)), static fault => fault.Contains("small speakers"));
        // A step that is as bright as a real one may be, then one as if behind a wall. A high note hurts only if it lasts.
        Assert.DoesNotContain(Faults(SoundKind.Step, Step(8000)), static fault => fault.Contains("muffled") || fault.Contains("harsh"));
        Assert.Contains(Faults(SoundKind.Step, Step(1500)), static fault => fault.Contains("muffled"));
        Assert.DoesNotContain(Faults(SoundKind.Click, new Ring(0.6f).Ping(0, 3300, 0.02f, 0.5f)), static fault => fault.Contains("harsh"));
        // The same note at the same strength as above; just its decay time is 0.3 instead of 0.02.
        Assert.Contains(Faults(SoundKind.Click, new Ring(0.6f).Ping(0, 3300, 0.3f, 0.5f)), static fault => fault.Contains("harsh"));
        // A cosine is 1 at time 0, so this sound starts at full strength instead of rising from
        // silence.
        Assert.Contains(Faults(SoundKind.Click, new Ring(0.3f).Add(0, 0.2f, static time => MathF.Cos(time * 5000) * MathF.Exp(-time * 30))),
            static fault => fault.Contains("rises"));
        // The tone itself fades in over 10 ms, which leaves the one sample raised by 0.7 as the
        // click to be found.
        var clicking = new Ring(1).Add(0, 1, static time => MathF.Sin(time * 3000) * MathF.Min(time * 100, 1));
        clicking.Samples[24000] += 0.7f;
        Assert.Contains(Faults(SoundKind.Thing, clicking), static fault => fault.Contains("click"));

        Ring Step(float highest) => new Ring(0.3f).Noise(random, 0, 300, highest, 0.002f, 0.02f, 1);

        static string[] Faults(SoundKind kind, Ring ring)
        {
            // The sound is encoded without corrections; its recipe would remove harsh notes.
            var raw = new Sound("it", kind with { MayWhistle = true }, _ => ring);
            var made = raw.Finish();
            // The finished sound is judged by the kind as it was given, without the permission to
            // whistle that it was made with.
            return [.. Ears.Check(new Sound("it", kind, _ => ring), made, Ears.Decode(raw.Encode(made), false))];
        }
    }

    [Fact]
    public void Radio_tunes_fit_their_chords_and_have_the_length_from_the_table()
    {
        // Column 3 of the table holds the name of the sound and column 4 its length; the header
        // line is skipped.
        var rows = File.ReadLines(Path.Combine(AppContext.BaseDirectory, "../../../../content/Config/Tables/AudioRadio.csv")).Skip(1)
            .Select(static line => line.Split(',')).ToDictionary(static cells => cells[3], static cells => float.Parse(cells[4]));
        // A note a semitone beside one of the chord sounds wrong.
        Assert.True(Melody.Rubs(72, [40, 59, 64, 67]));
        foreach (var station in Stations.OnAir)
        {
            var notes = station.Sing(new Random(1));
            Assert.True(Clashes(higher: 0) <= 0.03f, $"{station.Name}: {Clashes(higher: 0):P0} of the notes don't fit the chord.");
            // The check would notice a wrong note: the same tune fails if all notes are a semitone higher.
            Assert.True(Clashes(higher: 1) > 0.03f, station.Name);
            Assert.Equal(station.Length, rows["Radio_" + station.Name], 0.01f);

            // Returns the share of notes that rub against their chord, after raising all by some
            // semitones. Octaves don't matter to Rubs: the 72 tested above is 13 semitones over
            // the chord's 59, which is an octave and one semitone. The cast to float keeps the
            // division from being cut to 0.
            float Clashes(int higher) =>
                notes.Count(note => Melody.Rubs(note.Pitch + higher, station.ChordOf(note.Step / Station.Steps))) / (float)notes.Count;
        }
    }

    /// <summary>
    /// Checks the music as the game mixes it: single parts may be all bass or all treble, but their mix may not. Songs of the radio are
    /// checked as they are.
    /// </summary>
    static IEnumerable<string> CheckMixes(IReadOnlyDictionary<string, Ring[]> parts)
    {
        var file = Path.Combine(AppContext.BaseDirectory, "../../../../content/Config/AudioConfig/City.asset.json");
        using var bank = JsonDocument.Parse(File.ReadAllText(file),
            new JsonDocumentOptions { CommentHandling = JsonCommentHandling.Skip });
        // Pieces whose first part wasn't among the sounds just made are passed over.
        foreach (var piece in bank.RootElement.GetProperty("Pieces").EnumerateObject()
            .Where(piece => parts.ContainsKey(piece.Value.GetProperty("Parts")[0].GetString()!)))
            foreach (var mix in piece.Value.GetProperty("Mixes").EnumerateObject())
            {
                var levels = mix.Value.EnumerateArray().ToArray();
                var names = piece.Value.GetProperty("Parts").EnumerateArray().Select(static name => name.GetString()!).ToArray();
                // Two silent copies of the first part serve as the left and right side, with the
                // length that the mix needs.
                var sides = new[] { parts[names[0]][0].Copy().Swell(static _ => 0), parts[names[0]][0].Copy().Swell(static _ => 0) };
                // Level i belongs to part i; a level that isn't a number leaves that part out of
                // the mix. Decibels become a factor by 10^(dB / 20), so -20 gives 0.1. The
                // remainder lets a part with one channel sound on both sides, since side % 1 is 0.
                for (var i = 0; i < names.Length; i++)
                    if (levels[i].ValueKind == JsonValueKind.Number)
                        for (var side = 0; side < 2; side++)
                            sides[side].Mix(parts[names[i]][side % parts[names[i]].Length], MathF.Pow(10, levels[i].GetSingle() / 20));
                // The title mix is held to other limits than the rest: -25 instead of -26, and 1.5
                // instead of 6.
                foreach (var fault in Ears.CheckWhole(SoundKind.Bed(mix.Name == "Title" ? -25 : -26) with { AboveAir = 60 }, sides,
                    mix.Name == "Title" ? 1.5f : 6))
                    yield return $"{piece.Name}, {mix.Name}: {fault}";
            }
    }
}
