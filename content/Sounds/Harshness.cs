namespace Soundscape;

/// A narrow peak between 2 and 5 kHz that lasts, as of a whistling kettle: it hurts long before the whole is loud. Short strokes and
/// broad noise, such as shots, glass and rain, may be as bright as they are.
static class Harshness
{
    /// Decibels from the whole down to each narrow band.
    internal const float Least = 7;

    /// Seconds from which on a tone lasts, and of each look at how loud it is.
    const float Lasts = 0.25f, Look = 0.02f;

    const float Quality = 5;

    static readonly float[] pitches = [2100, 2450, 2850, 3300, 3850, 4500];

    /// Returns how far the loudest lasting band lies below the whole, in decibels, and its pitch.
    internal static (float BelowWhole, float Pitch) Of(Ring[] sides, bool isLoop)
    {
        var whole = Loudness.Of(sides, isLoop);
        return pitches.Select(pitch => (whole - LastingLevel(sides, pitch, isLoop), pitch)).MinBy(static band => band.Item1);
    }

    /// Takes such peaks down until nothing hurts.
    internal static void Take(Ring[] sides, bool isLoop)
    {
        for (var i = 0; i < 12; i++)
        {
            var (below, pitch) = Of(sides, isLoop);
            if (below >= Least + 0.8f)
                return;
            foreach (var side in sides)
                side.Pass(Filter.Boost(pitch, MathF.Max(below - Least - 2, -12), Quality / 2), isLoop);
        }
    }

    /// The level that a band reaches for as long as it takes to be felt as a tone.
    static float LastingLevel(Ring[] sides, float pitch, bool isLoop)
    {
        const int look = (int)(Look * Ring.Rate);
        var powers = new double[Math.Max(sides[0].Samples.Length / look, (int)(Lasts / Look) + 1)];
        foreach (var side in sides)
        {
            var band = side.Copy().Pass(Filter.Peak(pitch, Quality), isLoop).Samples;
            for (var i = 0; i + look <= band.Length; i += look)
                foreach (var sample in band.AsSpan(i, look))
                    powers[i / look] += sample * sample / look;
        }
        Array.Sort(powers);
        // Of what goes on without an end, most of the time counts.
        return Loudness.Decibels(powers[isLoop ? powers.Length / 2 : powers.Length - 1 - (int)(Lasts / Look)]);
    }
}
