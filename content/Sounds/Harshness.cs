namespace Soundscape;

/// <summary>
/// Measures and removes harshness: narrow peaks between 2 and 5 kHz that last, like a whistling kettle, which hurt long before the whole
/// sound is loud. Short strokes and broad noise, such as shots, glass and rain, may be as bright as they are.
/// </summary>
static class Harshness
{
    /// <summary>Least difference in decibels between the whole sound and each narrow band.</summary>
    internal const float Least = 7;

    /// <summary>Minimum duration in seconds of a tone that counts as lasting.</summary>
    const float Lasts = 0.25f;

    /// <summary>Seconds of each measurement.</summary>
    const float Look = 0.02f;

    const float Quality = 5;

    static readonly float[] pitches = [2100, 2450, 2850, 3300, 3850, 4500];

    /// <summary>Returns how many decibels the loudest lasting band is below the whole sound, and the band's pitch.</summary>
    internal static (float BelowWhole, float Pitch) Of(Ring[] sides, bool isLoop)
    {
        var whole = Loudness.Of(sides, isLoop);
        return pitches.Select(pitch => (whole - LastingLevel(sides, pitch, isLoop), pitch)).MinBy(static band => band.Item1);
    }

    /// <summary>Lowers harsh peaks until the sound doesn't hurt.</summary>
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

    /// <summary>Returns the level that a band reaches for long enough to be heard as a tone.</summary>
    static float LastingLevel(Ring[] sides, float pitch, bool isLoop)
    {
        const int look = (int)(Look * Ring.Rate);
        var powers = new double[Math.Max(sides[0].Samples.Length / look, (int)(Lasts / Look) + 1)];
        foreach (var side in sides)
        {
            var band = side.Powers(look, Filter.Peak(pitch, Quality), isLoop);
            // A shorter stretch at the end doesn't count.
            for (var i = 0; i < side.Samples.Length / look; i++)
                powers[i] += band[i] / look;
        }
        Array.Sort(powers);
        // A loop repeats without end, so its median level counts. Of other sounds, the level counts that is exceeded for as long as a
        // lasting tone.
        return Loudness.Decibels(powers[isLoop ? powers.Length / 2 : powers.Length - 1 - (int)(Lasts / Look)]);
    }
}
