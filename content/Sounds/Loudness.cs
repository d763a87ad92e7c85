namespace Soundscape;

/// <summary>
/// Measures the perceived loudness of a sound in decibels, with the weighting that broadcasters use and windows of 0.4 seconds.
/// </summary>
static class Loudness
{
    const int Window = Ring.Rate * 2 / 5;

    /// <summary>Returns the loudness of the loudest window of a short sound, or the mean of a long one.</summary>
    internal static float Of(Ring[] sides, bool isLoop)
    {
        // A new window begins after each quarter of a window.
        const int quarter = Window / 4;
        var windows = new double[Math.Max(sides[0].Samples.Length / quarter, 1) + 4];
        foreach (var side in sides)
            foreach (var (i, power) in side.Powers(quarter, Weigh(), isLoop).Index())
                for (var w = 0; w < 4; w++)
                    windows[i + w] += power / Window;
        return Decibels(isLoop ? windows[3..^4].DefaultIfEmpty(windows[3]).Average() : windows.Max());
    }

    internal static float Decibels(double power) => (float)(10 * Math.Log10(power + 1e-12)) - 0.691f;

    /// <summary>
    /// Returns the weighting filter: high frequencies count more, as the head amplifies them, and the lowest hardly at all.
    /// </summary>
    static Func<float, float> Weigh()
    {
        var head = Filter.Make(1.53512486f, -2.69169619f, 1.19839281f, -1.69065929f, 0.73248077f);
        var ear = Filter.Make(1, -2, 1, -1.99004745f, 0.99007225f);
        return sample => ear(head(sample));
    }
}
