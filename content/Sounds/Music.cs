namespace Soundscape;

/// <summary>
/// The game's music: a calm piece of three minutes that repeats, on the five notes that all sounds of the interface share. Title and city
/// use the same parts in different mixes. Its opening is looped while the game starts.
/// </summary>
sealed class Music(float length, int seed = 11)
{
    const float Beat = 60f / 64, Bar = 4 * Beat;

    /// <summary>Number of bars in a phrase.</summary>
    const int Phrase = 8;

    /// <summary>Seconds in which the last notes of the opening fade while the next part begins.</summary>
    const float OpeningRings = 3;

    /// <summary>Chord progressions of four bars each, as MIDI notes with the bass first.</summary>
    static readonly int[][] home = [[50, 57, 61, 64, 66], [47, 57, 62, 66, 73], [43, 57, 59, 62, 66], [45, 55, 59, 62, 64]],
        away = [[52, 55, 59, 62, 66], [47, 54, 57, 62, 64], [43, 55, 59, 62, 69], [45, 57, 61, 64, 66]],
        high = [[43, 59, 62, 66, 69], [45, 59, 62, 64, 67], [42, 57, 61, 64, 69], [47, 57, 62, 66, 73]],
        dusk = [[47, 57, 62, 64, 66], [42, 57, 61, 64, 69], [43, 59, 62, 66, 69], [50, 57, 61, 64, 66]];

    /// <summary>The chord progression of each phrase.</summary>
    static readonly int[][][] form = [home, away, high, home, dusk, high];

    static readonly int[] melody = [74, 76, 78, 81, 83, 86];

    /// <summary>
    /// Rhythms of motifs, in eighths of a bar. <see cref="steps"/> are the intervals that a motif may take, in notes of the scale.
    /// </summary>
    static readonly int[][] rhythms = [[0, 3, 4, 6], [0, 2, 3, 6], [1, 2, 4, 7], [0, 1, 4], [2, 3, 5, 6], [0, 3, 6]];

    static readonly int[] steps = [-2, -1, -1, 1, 1, 2];

    /// <summary>Waveforms as sums of overtones, one cycle each.</summary>
    static readonly float[] soft = Cycle(static h => 1f / (h * h), 7), round = Cycle(static h => 1 / MathF.Pow(h, 1.1f), 7);

    readonly Random random = new(seed);

    int Bars => (int)(length / Bar);

    Ring PadLeft => field ??= new(length);

    Ring PadRight => field ??= new(length);

    Ring[] Pads => [PadLeft, PadRight];

    Ring Bass => field ??= new(length);

    Ring Keys => field ??= new(length);

    Ring Lead => field ??= new(length);

    Ring Drums => field ??= new(length);

    /// <summary>
    /// Five parts of equal length, which the game mixes; each has its own echo. A blend of them plays while the game is starting.
    /// </summary>
    internal static IEnumerable<Sound> All =>
    [
        new("Music/Calm_Pad", SoundKind.MusicPart(-29.5f), static _ => Whole.AddPad().Pads),
        new("Music/Calm_Keys", SoundKind.MusicPart(-25), static _ => WithEcho(Whole.AddKeys().Keys)),
        new("Music/Calm_Lead", SoundKind.MusicPart(-29), static _ => WithEcho(Whole.AddLead().Lead)),
        new("Music/Calm_Bass", SoundKind.MusicPart(-30), static _ => [Whole.AddBass().Bass]),
        new("Music/Calm_Beat", SoundKind.MusicPart(-35), static _ => [Whole.AddBeat().Drums]),
        new("Music_Update_Intro", new SoundKind(-22.5f),
            static _ => new Music(2 * Bar + OpeningRings).AddOpening().Blend(-29, -27, -24))
            { Folder = "Update/SplashScreen/", KeepsLength = true },
        new("Music_Update_Loop", SoundKind.Bed(-23.5f) with { AboveAir = 60 },
            static _ => new Music(Phrase * Bar).AddPad().AddBass().AddKeys().AddLead().Blend(-31, -28, -28))
            { Folder = "Update/SplashScreen/" },
    ];

    static Music Whole => new(Phrase * form.Length * Bar);

    /// <summary>Adds an echo, whose end continues at the start of the loop.</summary>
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
        MixAt(sides, Pads, -32);
        MixAt(sides, [Bass, Bass], bass);
        return sides;
    }

    /// <summary>The opening waits on the last chord, and then climbs towards the first.</summary>
    Music AddOpening()
    {
        AddPad(0, home[2]);
        AddPad(Bar, home[3]);
        AddBass(Bar, home[3][0], 1);
        int[] climb = [62, 66, 69, 74, 76, 78, 81, 86];
        for (var i = 0; i < climb.Length; i++)
            AddWoodenBar(Lead, Bar + i * Beat / 2, Pitch(climb[i]), 0.5f, 0.4f + 0.08f * i);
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

    static int[] ChordOf(int bar) => form[bar / Phrase % form.Length][bar % 4];

    Music AddPad()
    {
        for (var bar = 0; bar < Bars; bar++)
            AddPad(bar * Bar, ChordOf(bar));
        return this;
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

    /// <summary>Adds the bass: the root of each chord, and sometimes its fifth before the next one.</summary>
    Music AddBass()
    {
        for (var bar = 0; bar < Bars; bar++)
        {
            var note = ChordOf(bar)[0];
            AddBass(bar * Bar, note, 1);
            if (random.Next(3) == 0)
                AddBass(bar * Bar + 2.5f * Beat + 0.045f, note - 5, 0.6f);
        }
        return this;
    }

    void AddBass(float start, int note, float loudness)
    {
        var wave = Tone(round, Pitch(note - 12 < 36 ? note : note - 12), 0);
        Bass.Add(start, Bar, time => wave() * loudness * Math.Min(time / 0.05f, 1) * MathF.Exp(-time / 2.2f)
            * Math.Min((Bar - time) / 0.1f, 1));
    }

    /// <summary>Adds broken chords. A quarter of the notes is left out, and none is exactly on time, as if played by hand.</summary>
    Music AddKeys()
    {
        for (var bar = 0; bar < Bars; bar++)
            for (var i = 0; i < 8; i++)
            {
                if (random.Next(4) == 0)
                    continue;
                var tone = bar / Phrase % 2 == 0 ? (i % 2 == 0 ? i / 2 : 3 - i / 2) % 4 : (i + bar % 2) % 4;
                var pitch = Pitch(ChordOf(bar)[1 + tone] + (i == 5 ? 12 : 0));
                var strength = (i % 4 == 0 ? 1 : 0.6f + 0.2f * random.NextSingle()) * (1 - 0.25f * (bar % 4 / 3f));
                AddKey(bar * Bar + i * Beat / 2 + random.NextSingle() * 0.008f + i % 2 * 0.045f, pitch, strength);
            }
        return this;
    }

    /// <summary>Adds a note whose tone is modulated more strongly the harder it is struck.</summary>
    void AddKey(float start, float pitch, float strength)
    {
        var (phase, last) = (0f, 0f);
        Keys.Strike(start).Add(start, 2.4f, time =>
        {
            phase += pitch / Ring.Rate;
            var fade = MathF.Exp(-time / 0.62f);
            last = MathF.Sin(phase * MathF.Tau + last * 0.65f * strength * fade);
            return last * fade * Math.Min(time / 0.004f, 1) * Math.Min((2.4f - time) / 0.1f, 1) * strength;
        });
    }

    /// <summary>
    /// Adds the melody: a motif of one bar, its repetition two bars later and a step lower, a last note, and a pause of the same length.
    /// </summary>
    Music AddLead()
    {
        for (var first = 0; first < Bars; first += Phrase)
        {
            var rhythm = rhythms[random.Next(rhythms.Length)];
            var way = new int[rhythm.Length];
            way[0] = random.Next(2, melody.Length);
            for (var i = 1; i < way.Length; i++)
                way[i] = Math.Clamp(way[i - 1] + steps[random.Next(steps.Length)], 1, melody.Length - 1);
            for (var again = 0; again < 2; again++)
                for (var i = 0; i < way.Length; i++)
                    AddNote(first + again * 2, rhythm[i], way[i] - again, i == 0 ? 1 : 0.75f + 0.2f * random.NextSingle());
            AddNote(first + 4, random.Next(2), random.Next(3), 0.8f);
        }
        return this;
    }

    void AddNote(int bar, int eighth, int step, float loudness)
    {
        // Avoids notes that are a semitone away from the chord.
        while (step > 0 && ChordOf(bar).Any(note => (melody[step] - note + 120) % 12 is 1 or 11))
            step--;
        AddWoodenBar(Lead, bar * Bar + eighth * Beat / 2 + random.NextSingle() * 0.008f, Pitch(melody[step]), 0.55f, loudness, 0.12f);
    }

    Music AddBeat()
    {
        for (var bar = 0; bar < Bars; bar++)
        {
            for (var i = 0; i < 8; i++)
            {
                var brush = Filter.Band(1200, 3200);
                var strength = i % 4 == 2 ? 1 : 0.2f + 0.25f * random.NextSingle();
                var start = bar * Bar + i * Beat / 2 + i % 2 * 0.045f + 0.006f * random.NextSingle();
                Drums.Strike(start).Add(start, 0.2f, time =>
                    brush(random.NextSingle() * 2 - 1) * MathF.Exp(-time / 0.03f) * Math.Min(time / 0.006f, 1) * strength);
            }
            AddDrum(bar * Bar, 0.5f);
            AddDrum(bar * Bar + 2.5f * Beat, 0.45f);
            if (bar % 4 == 3)
                AddDrum(bar * Bar + 3.5f * Beat + 0.045f, 0.3f);
        }
        return this;
    }

    void AddDrum(float start, float loudness)
    {
        var phase = 0f;
        Drums.Strike(start).Add(start, 0.5f, time =>
        {
            phase += (84 + 50 * MathF.Exp(-time / 0.012f)) / Ring.Rate;
            var turn = phase * MathF.Tau;
            return (MathF.Sin(turn) + 0.5f * MathF.Sin(2.3f * turn) * MathF.Exp(-time / 0.03f)) * MathF.Exp(-time / 0.07f) * loudness;
        });
    }

    /// <summary>
    /// Adds a note of a soft wooden bar. The level of its second tone is the hardness of the mallet. The higher tones fade faster than the
    /// lowest; with a larger <paramref name="ring"/>, they last longer.
    /// </summary>
    internal static void AddWoodenBar(Ring to, float at, float pitch, float fade, float loudness, float mallet = 0.22f, float ring = 1)
    {
        to.Strike(at);
        foreach (var (partial, level, share) in new[]
            { (1f, 1f, 1f), (3.93f, mallet, 0.35f * ring), (9.2f, mallet * 0.27f, 0.12f * ring) })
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
