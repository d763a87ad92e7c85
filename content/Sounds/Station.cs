namespace Soundscape;

/// <summary>
/// A station of the car radio, with pieces that repeat without a pause. They are written like the patterns of a drum machine: a bar has
/// sixteen steps, "x" is a loud note and "o" a soft one. In the pattern of the bass, a digit is a note of the chord, counted from below.
/// </summary>
sealed record Station(string Name, int Tempo, int[][] Verse, int[][] Chorus)
{
    internal const int Steps = 16;

    /// <summary>Number of bars of a piece.</summary>
    const int Bars = 32;

    /// <summary>Number of bars of a sung line.</summary>
    const int Line = 4;

    /// <summary>Lines of a piece: verse (V), chorus (C), and a break (B) without drums and melody.</summary>
    const string Form = "VVCCBVCC";

    /// <summary>Semitones by which each piece is transposed.</summary>
    internal int[] Keys { get; init; } = [0, 5];

    internal string Kick { get; init; } = "x...x...x...x...";

    internal string Snare { get; init; } = "....x.......x...";

    internal string Hat { get; init; } = "x.o.x.o.x.o.x.o.";

    internal string Bass { get; init; } = "0...0...0...0...";

    /// <summary>Rhythm of the chords. <see cref="Player"/> is their instrument.</summary>
    internal string Comp { get; init; } = "x...............";

    internal Voice Player { get; init; } = Voice.Pad;

    internal Voice Singer { get; init; } = Voice.Bell;

    /// <summary>Delay of every second step, as a share of a step.</summary>
    internal float Swing { get; init; }

    /// <summary>Density of the melody, from 0 to 1.</summary>
    internal float Chatter { get; init; } = 0.5f;

    /// <summary>Volume of the drums. <see cref="Low"/> is the volume of the bass.</summary>
    internal float Drums { get; init; } = 1;

    internal float Low { get; init; } = 1;

    float Step => 60f / Tempo / 4;

    /// <summary>Seconds until the programme repeats.</summary>
    internal float Length => Keys.Length * Bars * Steps * Step;

    internal Sound Sound => new($"Radio/{Name}", SoundKind.MusicPart(-23) with { LostOnSmallSpeakers = 3 }, Play);

    /// <summary>
    /// Returns the notes of a bar's chord, the bass first. A chord lasts two bars in the verse and one in the chorus; the second piece
    /// begins with another chord of the progression.
    /// </summary>
    internal int[] ChordOf(int bar)
    {
        var (piece, inPiece) = (bar / Bars, bar % Bars);
        var isVerse = Form[inPiece / Line] != 'C';
        var chords = isVerse ? Verse : Chorus;
        return [.. chords[((isVerse ? inPiece / 2 : inPiece) + 2 * piece) % chords.Length].Select(note => note + Keys[piece])];
    }

    /// <summary>Returns all notes of the melody.</summary>
    internal List<Note> Sing(Random random)
    {
        var notes = new List<Note>();
        for (var piece = 0; piece < Keys.Length; piece++)
        {
            var (verse, chorus) = (new Melody(random, Chatter), new Melody(random, Chatter * 1.3f));
            for (var line = 0; line < Form.Length; line++)
                if (Form[line] != 'B')
                    (Form[line] == 'V' ? verse : chorus).Sing(notes, piece * Bars + line * Line, Line, ChordOf, IsRepeat(line));
        }
        return notes;
    }

    /// <summary>Returns true for a line of the same kind as the one before it. It has another ending.</summary>
    static bool IsRepeat(int line) => line > 0 && Form[line] == Form[line - 1];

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
                // The drums also pause in the last bar of a piece.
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
