/*
 * Turns single notes into sound and mixes them into the Ring that the caller passes in. Play picks
 * a recipe for each Voice: most hand a wave to Tone, which filters and shapes it, while strings go
 * to Pick and bells to Music. Pluck uses Tone for the bass. Each call of Tone or Pick makes its
 * own filter or string buffer, so overlapping notes don't disturb each other.
 */
namespace Soundscape;

/// <summary>Plays the notes of the radio stations on different instruments. Notes are MIDI numbers, lengths are in seconds.</summary>
static class Instruments
{
    /// <summary>
    /// Bell and String ignore the length and fade by themselves. A Voice without a case adds
    /// nothing.
    /// </summary>
    internal static void Play(Voice voice, Ring to, float at, int note, float length, float level, Random random)
    {
        var pitch = Music.Pitch(note);
        switch (voice)
        {
            case Voice.Pad:
                // The second saw is 0.6% higher, so the two beat, at 440 Hz about 2.6 times a
                // second.
                Tone(to, at, pitch, length, level * 0.6f, 0.35f, 0.5f, static turn => Saw(turn) + Saw(turn * 1.006f), 900);
                break;
            case Voice.Bell:
                Music.AddWoodenBar(to, at, pitch, 0.32f, level * 1.4f);
                break;
            case Voice.Keys:
                Tone(to, at, pitch, length, level * 1.3f, 0.004f, length * 0.6f,
                    static turn => MathF.Sin(MathF.Tau * turn + 0.8f * MathF.Sin(MathF.Tau * 2 * turn)), 4000);
                break;
            case Voice.Organ:
                Tone(to, at, pitch, length * 0.5f, level * 0.8f, 0.008f, 0.1f, static turn => MathF.Sin(MathF.Tau * turn)
                    + 0.6f * MathF.Sin(MathF.Tau * 2 * turn) + 0.4f * MathF.Sin(MathF.Tau * 3 * turn), 3000);
                break;
            case Voice.String:
                Pick(to, at, pitch, level * 1.6f, random);
                break;
            case Voice.Square:
                Tone(to, at, pitch, length * 0.6f, level * 0.7f, 0.003f, 0.05f, static turn =>
                    turn - MathF.Floor(turn) < 0.5f ? 1 : -1, 3500);
                break;
            case Voice.Brass:
                Tone(to, at, pitch, length * 0.8f, level * 0.8f, 0.04f, 0.08f, Saw, 1800);
                break;
        }
    }

    /// <summary>Adds a bass note. Its overtones make it audible on small loudspeakers.</summary>
    internal static void Pluck(Ring to, float at, int note, float length, float level) =>
        Tone(to, at, Music.Pitch(note), length, level, 0.005f, length * 0.5f,
            static turn => 0.4f * MathF.Sin(MathF.Tau * turn) + 0.75f * Saw(turn), 800);

    /// <summary>
    /// The wave gets turns, not radians. The fall follows the length: with length 1 and fall 0.5,
    /// the level is full at 1 s, half at 1.25 s and zero at 1.5 s.
    /// </summary>
    static void Tone(Ring to, float at, float pitch, float length, float level, float rise, float fall, Func<float, float> wave, float dull)
    {
        // The limit stays above the pitch, or high notes would lose their fundamental: a pad at
        // 880 Hz gets 1320, not 900.
        var low = Filter.Low(MathF.Max(dull, pitch * 1.5f));
        (rise < 0.01f ? to.Strike(at) : to).Add(at, length + fall, time =>
            low(wave(time * pitch)) * level * MathF.Min(time / rise, 1) * Math.Clamp((length + fall - time) / fall, 0, 1));
    }

    /// <summary>Adds a plucked string: a short noise that is repeated and loses brightness each time.</summary>
    static void Pick(Ring to, float at, float pitch, float level, Random random)
    {
        // The buffer holds one period, so its length sets the pitch.
        var line = new float[(int)(Ring.Rate / pitch)];
        for (var i = 0; i < line.Length; i++)
            line[i] = random.NextSingle() * 2 - 1;
        // The noise is softened, like the touch of a finger.
        for (var i = 1; i < line.Length; i++)
            line[i] = (line[i] + 2 * line[i - 1]) / 3;
        var place = 0;
        to.Strike(at).Add(at, 1.2f, time =>
        {
            var next = (place + 1) % line.Length;
            var sample = line[place];
            // Averaging neighbours dulls the string, and twice 0.4985 keeps 0.997 of the low tones
            // each round: at 100 Hz, about 74% remain after a second.
            line[place] = (sample + line[next]) * 0.4985f;
            place = next;
            return sample * 1.6f * level * Math.Min(time / 0.003f, 1) * Math.Clamp((1.2f - time) / 0.2f, 0, 1);
        });
    }

    static float Saw(float turn) => 2 * (turn - MathF.Floor(turn)) - 1;
}
