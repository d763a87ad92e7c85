namespace Soundscape;

/// A station of the car radio: a piece without an end, written down as on a drum machine. A bar has sixteen steps, which go round: an "x"
/// sounds and an "o" does so softly. In the line of the bass a digit is a tone of the chord, counted from below.
sealed record Station(string Name, int Tempo, int[][] Chords)
{
    const int Bars = 32, Steps = 16;

    internal string Kick { get; init; } = "x...x...x...x...";

    internal string Snare { get; init; } = "....x.......x...";

    internal string Hat { get; init; } = "x.o.x.o.x.o.x.o.";

    internal string Bass { get; init; } = "0...0...0...0...";

    /// When the chord is played, and by what.
    internal string Comp { get; init; } = "x...............";

    internal Voice Player { get; init; } = Voice.Pad;

    internal Voice Singer { get; init; } = Voice.Bell;

    /// How much later every second step comes, of a step.
    internal float Swing { get; init; }

    /// How often the melody sings, from 0 to 1.
    internal float Chatter { get; init; } = 0.5f;

    /// Of each.
    internal float Drums { get; init; } = 1;

    internal float Low { get; init; } = 1;

    float Step => 60f / Tempo / 4;

    /// Seconds until it begins anew.
    internal float Length => Bars * Steps * Step;

    internal Sound Sound => new($"Radio/{Name}", SoundKind.MusicPart(-23), Play);

    Ring[] Play(Random random)
    {
        Ring left = new(Length), right = new(Length), middle = new(Length);
        var scale = Chords.SelectMany(static chord => chord.Skip(1)).Select(static note => note % 12).Distinct().Order().ToArray();
        var song = Enumerable.Range(0, 4 * Steps).Select(_ => random.NextSingle() < Chatter ? random.Next(scale.Length) : -1).ToArray();
        for (var bar = 0; bar < Bars; bar++)
        {
            var chord = Chords[bar / 2 % Chords.Length];
            // Every fourth line rests, and the drums are out for its last bar.
            var (sings, drums) = (bar / 4 % 4 != 3, bar % 16 != 15);
            for (var step = 0; step < Steps; step++)
            {
                var at = (bar * Steps + step + (step % 2 == 1 ? Swing : 0)) * Step;
                if (drums)
                    Beat(middle, right, at, step, random);
                if (char.IsAsciiDigit(Bass[step % Bass.Length]))
                    Instruments.Pluck(middle, at, chord[Bass[step % Bass.Length] - '0'] - (Bass[step % Bass.Length] == '0' ? 0 : 12), Step * 3.4f, 0.42f * Low);
                if (Loud(Comp, step) is > 0 and var loud)
                    foreach (var (i, note) in chord.Skip(1).Index())
                        Instruments.Play(Player, i % 2 == 0 ? left : right, at + i * 0.006f, note, Step * (Player == Voice.Pad ? 2 * Steps : 3), loud * 0.16f, random);
                var tone = song[(bar % 4 * Steps + step) % song.Length];
                if (sings && step % 2 == 0 && tone >= 0)
                    Instruments.Play(Singer, step % 4 == 0 ? left : right, at, 72 + scale[tone], Step * 4, 0.16f, random);
            }
        }
        left.Mix(middle, 1);
        right.Mix(middle, 1);
        return [left, right];
    }

    void Beat(Ring middle, Ring side, float at, int step, Random random)
    {
        if (Loud(Kick, step) is > 0 and var kick)
            middle.Thud(at, 52, 0.11f, 0.8f * kick * Drums);
        if (Loud(Snare, step) is > 0 and var snare)
            middle.Noise(random, at, 900, 5200, 0.001f, 0.06f, 0.5f * snare * Drums).Thud(at, 190, 0.04f, 0.25f * snare * Drums);
        if (Loud(Hat, step) is > 0 and var hat)
            side.Noise(random, at, 6000, 11000, 0.001f, 0.018f, 0.22f * hat * Drums);
    }

    static float Loud(string line, int step) => line[step % line.Length] switch { 'x' => 1, 'o' => 0.45f, _ => 0 };
}
