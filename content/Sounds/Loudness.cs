namespace Soundscape;

/// How loud a sound seems, in decibels: weighed as broadcasters do, in windows of 0.4 seconds.
static class Loudness
{
    const int Window = Ring.Rate * 2 / 5;

    /// The loudest window of a short sound, the mean of a long one.
    internal static float Of(Ring[] sides, bool isLoop)
    {
        // Four windows begin within the length of one.
        const int quarter = Window / 4;
        var windows = new double[Math.Max(sides[0].Samples.Length / quarter, 1) + 4];
        foreach (var side in sides)
        {
            var weighed = side.Copy().Pass(Weigh(), isLoop).Samples;
            for (var i = 0; i < weighed.Length; i += quarter)
            {
                var power = 0d;
                foreach (var sample in weighed.AsSpan(i, Math.Min(quarter, weighed.Length - i)))
                    power += sample * sample;
                for (var w = 0; w < 4; w++)
                    windows[i / quarter + w] += power / Window;
            }
        }
        return Decibels(isLoop ? windows[3..^4].DefaultIfEmpty(windows[3]).Average() : windows.Max());
    }

    internal static float Decibels(double power) => (float)(10 * Math.Log10(power + 1e-12)) - 0.691f;

    /// The head makes high tones louder, the ear hears the deepest hardly.
    static Func<float, float> Weigh()
    {
        var head = Filter.Make(1.53512486f, -2.69169619f, 1.19839281f, -1.69065929f, 0.73248077f);
        var ear = Filter.Make(1, -2, 1, -1.99004745f, 0.99007225f);
        return sample => ear(head(sample));
    }
}
