namespace Soundscape;

/// <summary>
/// A tune for one part of a song. Its motif of two bars is repeated on the chords of the song, and each line ends on a long note of its
/// last chord. When a line is repeated, its second half moves in the opposite direction and ends higher.
/// </summary>
sealed class Melody
{
    const int Steps = Station.Steps, Lowest = 67, Highest = 86;

    /// <summary>Largest interval between two notes in semitones.</summary>
    const int Fifth = 7;

    /// <summary>
    /// The notes of the motif: the step on which each begins, and its approximate interval in semitones from the note before.
    /// </summary>
    readonly List<(int Step, int Move)> motif = [];

    readonly int first;

    internal Melody(Random random, float chatter)
    {
        first = random.Next(72, 80);
        for (var step = 0; step < 2 * Steps; step += 2)
            if (random.NextSingle() < chatter * (step % 8 == 0 ? 1.6f : 1))
                motif.Add((step, random.Next(-4, 5)));
        if (motif.Count == 0)
            motif.Add((0, 0));
    }

    /// <summary>
    /// Returns true for notes that are dissonant to a chord: a semitone above one of its notes, or below one that isn't the root. Below the
    /// root it is a major seventh, which sounds good.
    /// </summary>
    internal static bool Rubs(int note, int[] chord) => chord.Any(tone =>
        (note - tone + 120) % 12 is 1 || (note - tone + 120) % 12 is 11 && (tone - chord[0]) % 12 != 0);

    internal void Sing(List<Note> to, int bar, int bars, Func<int, int[]> chordOf, bool isRepeat)
    {
        var last = first;
        for (var start = 0; start < bars; start += 2)
            foreach (var (step, move) in motif)
            {
                var at = (bar + start) * Steps + step;
                // The last bar is reserved for the end of the line.
                if (start + 2 == bars && step >= Steps)
                    break;
                var chord = chordOf(at / Steps);
                // Strong beats take notes of the chord. Other notes may be any of the scale that aren't dissonant.
                last = Nearest(last, last + (isRepeat && start > 0 ? -move : move), note => !Rubs(note, chord)
                    && (IsIn(chord, note) || step % 8 != 0 && Enumerable.Range(bar, bars).Any(near => IsIn(chordOf(near), note))));
                to.Add(new(at, last, 3));
            }
        var end = (bar + bars - 1) * Steps;
        var close = chordOf(end / Steps);
        to.Add(new(end, Nearest(last, last + (isRepeat ? 5 : -2),
            note => (note - close[0]) % 12 is 0 or 7 && !Rubs(note, close)), Steps / 2));
    }

    /// <summary>Returns the allowed note that is nearest to the goal, within a fifth of the last note.</summary>
    static int Nearest(int last, int goal, Func<int, bool> isFree) => Enumerable.Range(Lowest, Highest - Lowest + 1)
        .Where(note => Math.Abs(note - last) <= Fifth && isFree(note)).DefaultIfEmpty(last).MinBy(note => Math.Abs(note - goal));

    static bool IsIn(int[] chord, int note) => chord.Any(tone => (note - tone) % 12 == 0);
}
