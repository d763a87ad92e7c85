namespace Soundscape;

/// A calm piece of two minutes without an end, on the five notes that all sounds of the interface share. Its parts are the
/// same for the title and the city; what is heard of them differs.
sealed class Music
{
    const float Beat = 60f / 64, Bar = 4 * Beat;
    const int Bars = 32;

    /// A bar each, the bass first, as MIDI notes.
    static readonly int[][] chords =
        [[50, 57, 61, 64, 66], [47, 57, 62, 66, 73], [43, 57, 59, 62, 66], [45, 55, 59, 62, 64]];

    static readonly int[][] otherChords =
        [[52, 55, 59, 62, 66], [47, 54, 57, 62, 64], [43, 55, 59, 62, 69], [45, 57, 61, 64, 66]];

    static readonly int[] melody = [74, 76, 78, 81, 83, 86];

    /// Sums of overtones, a cycle each.
    static readonly float[] soft = Cycle(static h => 1f / (h * h), 7), round = Cycle(static h => h == 1 ? 1 : 0.08f / h, 3);

    readonly Random random = new(11);

    Music()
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
    }

    Ring PadLeft { get; } = new(Bars * Bar);

    Ring PadRight { get; } = new(Bars * Bar);

    Ring Bass { get; } = new(Bars * Bar);

    Ring Keys { get; } = new(Bars * Bar);

    Ring Lead { get; } = new(Bars * Bar);

    Ring Drums { get; } = new(Bars * Bar);

    internal static void Add(IOutput output)
    {
        var music = new Music();
        Write(output, "Music_Login", music.Blend(bass: -29, keys: -27, lead: -27, drums: -36), -20);
        Write(output, "Music_Play", music.Blend(bass: -34, keys: -29, lead: -31, drums: -60), -26);
    }

    static void Write(IOutput output, string name, (Ring Left, Ring Right) music, float loudness) => SoundRecipe.Write(output, name, loudness, music.Left, music.Right);

    (Ring, Ring) Blend(float bass, float keys, float lead, float drums)
    {
        var (left, right, dry) = (new Ring(Bars * Bar), new Ring(Bars * Bar), new Ring(Bars * Bar));
        MixAt(left, PadLeft, -32);
        MixAt(right, PadRight, -32);
        MixAt(dry, Keys, keys);
        MixAt(dry, Lead, lead);
        var (echo, wetLeft, wetRight) = (Room.Make(2.2f), new Ring(Bars * Bar), new Ring(Bars * Bar));
        var at = -dry.Samples.Length;
        dry.Pass(sample =>
        {
            var (l, r) = echo(sample);
            if (at >= 0)
                (wetLeft.Samples[at], wetRight.Samples[at]) = (l, r);
            at++;
            return sample;
        });
        MixAt(dry, Bass, bass);
        MixAt(dry, Drums, drums);
        foreach (var (side, wet) in new[] { (left, wetLeft), (right, wetRight) })
        {
            side.Mix(dry, 1);
            side.Mix(wet, 0.09f);
        }
        return (left, right);
    }

    static void MixAt(Ring to, Ring part, float loudness) => to.Mix(part, MathF.Pow(10, (loudness - part.Loudness()) / 20));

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
            var (pitch, phase, last) = (Pitch(note), 0f, 0f);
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
            var motif = Enumerable.Range(0, 4).Select(_ => (Step: random.Next(2, melody.Length), Place: random.Next(8))).DistinctBy(static note => note.Place).ToArray();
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
            var brush = Filter.Band(1800, 5200);
            Drums.Add(start + i * Beat / 2 + i % 2 * 0.045f, 0.2f, time => brush(random.NextSingle() * 2 - 1) * MathF.Exp(-time / 0.03f) * Math.Min(time / 0.006f, 1) * (i % 4 == 2 ? 1 : 0.35f));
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
                to.Add(at, fade * share * 7, time => MathF.Sin(time * pitch * partial * MathF.Tau) * level * MathF.Exp(-time / (fade * share)) * Math.Min(time / 0.002f, 1) * loudness);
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
