namespace Soundscape;

/// A station of the car radio: pieces that follow each other without an end, written down as on a drum machine. A bar has sixteen steps,
/// which go round: an "x" sounds and an "o" does so softly. In the line of the bass a digit is a tone of the chord, counted from below.
sealed record Station(string Name, int Tempo, int[][] Verse, int[][] Chorus)
{
    internal const int Steps = 16;

    /// Bars of a piece, and of a line that is sung.
    const int Bars = 32, Line = 4;

    /// What a piece is made of, line by line: verse, chorus, and a break in which the drums rest and nobody sings.
    const string Form = "VVCCBVCC";

    /// Semitones by which each piece lies above the written chords.
    internal int[] Keys { get; init; } = [0, 5];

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
    internal float Length => Keys.Length * Bars * Steps * Step;

    internal Sound Sound => new($"Radio/{Name}", SoundKind.MusicPart(-23) with { LostOnSmallSpeakers = 3 }, Play);

    /// The tones of a bar's chord, the bass first. A chord lasts two bars in the verse and one in the chorus; the second piece begins
    /// elsewhere in the round.
    internal int[] ChordOf(int bar)
    {
        var (piece, inPiece) = (bar / Bars, bar % Bars);
        var isVerse = Form[inPiece / Line] != 'C';
        var chords = isVerse ? Verse : Chorus;
        return [.. chords[((isVerse ? inPiece / 2 : inPiece) + 2 * piece) % chords.Length].Select(note => note + Keys[piece])];
    }

    /// All that is sung.
    internal List<Note> Sing(Random random)
    {
        var notes = new List<Note>();
        for (var piece = 0; piece < Keys.Length; piece++)
        {
            var (verse, chorus) = (new Melody(random, Chatter), new Melody(random, Chatter * 1.3f));
            for (var line = 0; line < Form.Length; line++)
                if (Form[line] != 'B')
                    (Form[line] == 'V' ? verse : chorus).Sing(notes, piece * Bars + line * Line, Line, ChordOf);
        }
        return notes;
    }

    Ring[] Play(Random random)
    {
        Ring left = new(Length), right = new(Length), middle = new(Length);
        foreach (var (step, note, length) in Sing(random))
            Instruments.Play(Singer, step % 4 == 0 ? left : right, At(step), note, Step * length, 0.2f, random);
        for (var bar = 0; bar < Keys.Length * Bars; bar++)
        {
            var chord = ChordOf(bar);
            var isBreak = Form[bar % Bars / Line] == 'B';
            for (var step = 0; step < Steps; step++)
            {
                var at = At(bar * Steps + step);
                // The drums are out for the last bar of a piece as well.
                if (!isBreak && bar % Bars != Bars - 1)
                    Beat(middle, right, at, step, random);
                if (char.IsAsciiDigit(Bass[step % Bass.Length]) && (!isBreak || step == 0))
                {
                    var tone = Bass[step % Bass.Length] - '0';
                    Instruments.Pluck(middle, at, chord[tone] - (tone == 0 ? 0 : 12), Step * 3.4f, 0.24f * Low);
                }
                if (Loud(Comp, step) is > 0 and var loud)
                    foreach (var (i, note) in chord.Skip(1).Index())
                        Instruments.Play(Player, i % 2 == 0 ? left : right, at + i * 0.006f, note,
                            Step * (Player == Voice.Pad ? Steps : 3), loud * 0.2f, random);
            }
        }
        left.Mix(middle, 1);
        right.Mix(middle, 1);
        return [left, right];
    }

    float At(int step) => (step + (step % 2 == 1 ? Swing : 0)) * Step;

    void Beat(Ring middle, Ring side, float at, int step, Random random)
    {
        if (Loud(Kick, step) is > 0 and var kick)
            middle.Thud(at, 58, 0.09f, 0.2f * kick * Drums).Noise(random, at, 300, 2600, 0.0016f, 0.008f, 0.3f * kick * Drums);
        if (Loud(Snare, step) is > 0 and var snare)
            middle.Noise(random, at, 900, 7500, 0.0016f, 0.06f, 0.42f * snare * Drums).Thud(at, 190, 0.04f, 0.2f * snare * Drums);
        if (Loud(Hat, step) is > 0 and var hat)
            side.Noise(random, at, 6000, 13000, 0.0016f, 0.02f, 0.26f * hat * Drums);
    }

    static float Loud(string line, int step) => line[step % line.Length] switch { 'x' => 1, 'o' => 0.45f, _ => 0 };
}
