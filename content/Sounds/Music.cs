namespace Soundscape;

/// A calm piece of two minutes without an end, on the five notes that all sounds of the interface share. Its parts are the
/// same for the title and the city; what is heard of them differs. Its beginning goes round while the game starts.
sealed class Music(float length)
{
    const float Beat = 60f / 64, Bar = 4 * Beat;

    /// Seconds in which the last notes of the opening die away over what follows.
    const float OpeningRings = 3;

    /// A bar each, the bass first, as MIDI notes.
    static readonly int[][] chords =
        [[50, 57, 61, 64, 66], [47, 57, 62, 66, 73], [43, 57, 59, 62, 66], [45, 55, 59, 62, 64]];

    static readonly int[][] otherChords =
        [[52, 55, 59, 62, 66], [47, 54, 57, 62, 64], [43, 55, 59, 62, 69], [45, 57, 61, 64, 66]];

    static readonly int[] melody = [74, 76, 78, 81, 83, 86];

    /// Sums of overtones, a cycle each.
    static readonly float[] soft = Cycle(static h => 1f / (h * h), 7), round = Cycle(static h => h == 1 ? 1 : 0.08f / h, 3);

    readonly Random random = new(11);

    int Bars => (int)(length / Bar);

    Ring PadLeft { get; } = new(length);

    Ring PadRight { get; } = new(length);

    Ring Bass { get; } = new(length);

    Ring Keys { get; } = new(length);

    Ring Lead { get; } = new(length);

    Ring Drums { get; } = new(length);

    /// Five parts, equally long, which the game mixes; each keeps its echo. Before the game is there, a blend of them plays.
    internal static IEnumerable<Sound> All
    {
        get
        {
            var music = new Lazy<Music>(static () => new Music(32 * Bar).AddAll());
            return
            [
                new("Music/Calm_Pad", SoundKind.MusicPart(-29.5f), _ => [music.Value.PadLeft, music.Value.PadRight]),
                new("Music/Calm_Keys", SoundKind.MusicPart(-25), _ => WithEcho(music.Value.Keys)),
                new("Music/Calm_Lead", SoundKind.MusicPart(-25.5f), _ => WithEcho(music.Value.Lead)),
                new("Music/Calm_Bass", SoundKind.MusicPart(-28), _ => [music.Value.Bass]),
                new("Music/Calm_Beat", SoundKind.MusicPart(-33), _ => [music.Value.Drums]),
                new("Music_Update_Intro", new SoundKind(-19),
                    static _ => new Music(2 * Bar + OpeningRings).AddOpening().Blend(-29, -27, -24))
                    { Folder = "Update/SplashScreen/", KeepsLength = true },
                new("Music_Update_Loop", SoundKind.Bed(-20), static _ => new Music(8 * Bar).AddAll().Blend(-31, -28, -28))
                    { Folder = "Update/SplashScreen/" },
            ];
        }
    }

    /// The end of its echo goes on at the start.
    static Ring[] WithEcho(Ring part)
    {
        var echo = Room.Make(2.2f);
        var left = part.Copy();
        var right = part.Copy();
        for (var at = -6 * Ring.Rate; at < part.Samples.Length; at++)
        {
            var (l, r) = echo(part.Samples[(at + part.Samples.Length) % part.Samples.Length]);
            if (at < 0)
                continue;
            left.Samples[at] += l * 0.09f;
            right.Samples[at] += r * 0.09f;
        }
        return [left, right];
    }

    Ring[] Blend(float bass, float keys, float lead)
    {
        var sides = new[] { new Ring(length), new Ring(length) };
        foreach (var (part, loudness) in new[] { (Keys, keys), (Lead, lead) })
            if (part.Samples.Any(static sample => sample != 0))
                MixAt(sides, WithEcho(part), loudness);
        MixAt(sides, [PadLeft, PadRight], -32);
        MixAt(sides, [Bass, Bass], bass);
        return sides;
    }

    Music AddAll()
    {
        for (var bar = 0; bar < Bars; bar++)
        {
            var chord = (bar / 8 == 2 ? otherChords : chords)[bar % 4];
            var start = bar * Bar;
            AddPad(start, chord);
            AddBass(start, chord[0]);
            AddKeys(start, chord);
            if (bar >= 8)
                AddBeat(start);
        }
        AddLead();
        return this;
    }

    /// It waits on the last chord, and then climbs towards the first.
    Music AddOpening()
    {
        AddPad(0, chords[2]);
        AddPad(Bar, chords[3]);
        AddBass(Bar, chords[3][0]);
        int[] steps = [62, 66, 69, 74, 76, 78, 81, 86];
        for (var i = 0; i < steps.Length; i++)
            AddWoodenBar(Lead, Bar + i * Beat / 2, Pitch(steps[i]), 0.5f, 0.4f + 0.08f * i);
        foreach (var note in new[] { 62, 74, 81 })
            AddWoodenBar(Lead, 2 * Bar, Pitch(note), 0.42f, 0.8f);
        return this;
    }

    static void MixAt(Ring[] to, Ring[] part, float loudness)
    {
        var level = MathF.Pow(10, (loudness - Loudness.Of([part[0]], true)) / 20);
        for (var i = 0; i < to.Length; i++)
            to[i].Mix(part[i], level);
    }

    void AddPad(float start, int[] chord)
    {
        foreach (var note in chord[1..])
            for (var voice = -1; voice <= 1; voice++)
            {
                var wave = Tone(soft, Pitch(note + voice * 0.05f), random.NextSingle());
                var side = voice < 0 ? PadLeft : PadRight;
                side.Add(start, Bar + 2, Envelope);
                if (voice == 0)
                    PadLeft.Add(start, Bar + 2, Envelope);

                float Envelope(float time) => wave() * Math.Min(time / 1.1f, 1) * Math.Clamp((Bar + 2 - time) / 2, 0, 1);
            }
    }

    void AddBass(float start, int note)
    {
        var wave = Tone(round, Pitch(note - 12 < 36 ? note : note - 12), 0);
        Bass.Add(start, Bar, time => wave() * Math.Min(time / 0.05f, 1) * MathF.Exp(-time / 2.2f) * Math.Min((Bar - time) / 0.1f, 1));
    }

    /// Broken chords by hand: a quarter of the notes left out, none quite on time.
    void AddKeys(float start, int[] chord)
    {
        for (var i = 0; i < 8; i++)
        {
            if (random.Next(4) == 0)
                continue;
            var note = chord[1 + (i % 2 == 0 ? i / 2 : 3 - i / 2) % 4] + (i == 5 ? 12 : 0);
            var pitch = Pitch(note);
            var phase = 0f;
            var last = 0f;
            var strength = i % 4 == 0 ? 1 : 0.6f + 0.2f * random.NextSingle();
            Keys.Add(start + i * Beat / 2 + random.NextSingle() * 0.008f + i % 2 * 0.045f, 2.4f, time =>
            {
                phase += pitch / Ring.Rate;
                var fade = MathF.Exp(-time / 0.62f);
                last = MathF.Sin(phase * MathF.Tau + last * 0.55f * fade);
                return last * fade * Math.Min(time / 0.004f, 1) * Math.Min((2.4f - time) / 0.1f, 1) * strength;
            });
        }
    }

    /// A motif of a bar, heard again two bars later and a step lower; then as long a rest.
    void AddLead()
    {
        for (var phrase = 0; phrase < Bars / 8; phrase++)
        {
            var motif = Enumerable.Range(0, 4).Select(_ => (Step: random.Next(2, melody.Length), Place: random.Next(8)))
                .DistinctBy(static note => note.Place).ToArray();
            for (var again = 0; again < 2; again++)
                foreach (var (step, place) in motif)
                {
                    var bar = phrase * 8 + again * 2;
                    var chord = (bar / 8 == 2 ? otherChords : chords)[bar % 4];
                    var at = step - again;
                    // No semitone beside a note that is held.
                    while (at > 0 && chord.Any(note => (melody[at] - note + 120) % 12 is 1 or 11))
                        at--;
                    AddWoodenBar(Lead, bar * Bar + place * Beat / 2 + random.NextSingle() * 0.008f, Pitch(melody[at]), 0.55f, 1);
                }
        }
    }

    void AddBeat(float start)
    {
        for (var i = 0; i < 8; i++)
        {
            var brush = Filter.Band(1200, 3200);
            Drums.Add(start + i * Beat / 2 + i % 2 * 0.045f, 0.2f, time =>
                brush(random.NextSingle() * 2 - 1) * MathF.Exp(-time / 0.03f) * Math.Min(time / 0.006f, 1) * (i % 4 == 2 ? 1 : 0.35f));
        }
        foreach (var beat in new[] { 0f, 2.5f })
        {
            var phase = 0f;
            Drums.Add(start + beat * Beat, 0.5f, time =>
            {
                phase += (62 + 34 * MathF.Exp(-time / 0.012f)) / Ring.Rate;
                return MathF.Sin(phase * MathF.Tau) * MathF.Exp(-time / 0.09f) * 0.5f;
            });
        }
    }

    /// Soft wood, struck.
    internal static void AddWoodenBar(Ring to, float at, float pitch, float fade, float loudness)
    {
        foreach (var (partial, level, share) in new[] { (1f, 1f, 1f), (3.93f, 0.22f, 0.35f), (9.2f, 0.06f, 0.12f) })
            if (pitch * partial < 14000)
                to.Add(at, fade * share * 7, time => MathF.Sin(time * pitch * partial * MathF.Tau) * level
                    * MathF.Exp(-time / (fade * share)) * Math.Min(time / 0.002f, 1) * loudness);
    }

    internal static float Pitch(float note) => 440 * MathF.Pow(2, (note - 69) / 12);

    static Func<float> Tone(float[] cycle, float pitch, float phase) => () =>
    {
        phase += pitch / Ring.Rate;
        phase -= MathF.Floor(phase);
        return cycle[(int)(phase * cycle.Length) % cycle.Length];
    };

    static float[] Cycle(Func<int, float> level, int overtones) =>
        [.. Enumerable.Range(0, 4096).Select(i => Enumerable.Range(1, overtones).Sum(h => level(h) * MathF.Sin(MathF.Tau * h * i / 4096)))];
}
