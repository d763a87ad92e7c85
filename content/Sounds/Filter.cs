namespace Soundscape;

/// <summary>Makes second-order filters. Each filter keeps a state, so it can be used for only one sound.</summary>
static class Filter
{
    internal static Func<float, float> Low(float pitch, float width = 0.707f) =>
        Shape(pitch, width, static (cos, _) => ((1 - cos) / 2, 1 - cos, (1 - cos) / 2));

    internal static Func<float, float> High(float pitch, float width = 0.707f) =>
        Shape(pitch, width, static (cos, _) => ((1 + cos) / 2, -1 - cos, (1 + cos) / 2));

    internal static Func<float, float> Band(float from, float to) => Peak(MathF.Sqrt(from * to), MathF.Sqrt(from * to) / (to - from));

    internal static Func<float, float> Peak(float pitch, float quality) => Shape(pitch, quality, static (_, alpha) => (alpha, 0, -alpha));

    /// <summary>Raises frequencies around a pitch by a number of decibels.</summary>
    internal static Func<float, float> Boost(float pitch, float decibels, float quality = 1)
    {
        var band = Peak(pitch, quality);
        var more = MathF.Pow(10, decibels / 20) - 1;
        return sample => sample + more * band(sample);
    }

    /// <summary>Lowers all frequencies well above a pitch by a number of decibels.</summary>
    internal static Func<float, float> Dull(float pitch, float decibels)
    {
        var left = MathF.Pow(10, -decibels / 20);
        var share = 1 - MathF.Exp(-MathF.Tau * pitch / Ring.Rate);
        var low = 0f;
        return sample =>
        {
            low += (sample - low) * share + 1e-20f;
            return low + (sample - low) * left;
        };
    }

    internal static Func<float, float> Chain(params Func<float, float>[] filters) => sample =>
    {
        foreach (var filter in filters)
            sample = filter(sample);
        return sample;
    };

    /// <summary>Makes a filter from its coefficients. a0 is 1.</summary>
    internal static Func<float, float> Make(double b0, double b1, double b2, double a1, double a2)
    {
        double x1 = 0, x2 = 0, y1 = 0, y2 = 0;
        return sample =>
        {
            var y = b0 * sample + b1 * x1 + b2 * x2 - a1 * y1 - a2 * y2;
            // Processors are slow with extremely small numbers.
            if (Math.Abs(y) < 1e-20)
                y = 0;
            (x2, x1, y2, y1) = (x1, sample, y1, y);
            return (float)y;
        };
    }

    static Func<float, float> Shape(float pitch, float quality, Func<double, double, (double, double, double)> shape)
    {
        var (sin, cos) = Math.SinCos(Math.Tau * pitch / Ring.Rate);
        var alpha = sin / (2 * quality);
        var (b0, b1, b2) = shape(cos, alpha);
        return Make(b0 / (1 + alpha), b1 / (1 + alpha), b2 / (1 + alpha), -2 * cos / (1 + alpha), (1 - alpha) / (1 + alpha));
    }
}
