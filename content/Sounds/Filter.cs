namespace Soundscape;

/// Filters of the second order. Each keeps what it heard, so it serves one sound.
static class Filter
{
    internal static Func<float, float> Low(float pitch, float width = 0.707f) => Make(pitch, width, static (cos, _) => ((1 - cos) / 2, 1 - cos, (1 - cos) / 2));

    internal static Func<float, float> High(float pitch, float width = 0.707f) => Make(pitch, width, static (cos, _) => ((1 + cos) / 2, -1 - cos, (1 + cos) / 2));

    internal static Func<float, float> Band(float from, float to) =>
        Make(MathF.Sqrt(from * to), MathF.Sqrt(from * to) / (to - from), static (_, alpha) => (alpha, 0, -alpha));

    static Func<float, float> Make(float pitch, float quality, Func<float, float, (float, float, float)> shape)
    {
        var (sin, cos) = MathF.SinCos(MathF.Tau * pitch / Ring.Rate);
        var alpha = sin / (2 * quality);
        var (b0, b1, b2) = shape(cos, alpha);
        var (a0, a1, a2) = (1 + alpha, -2 * cos, 1 - alpha);
        float x1 = 0, x2 = 0, y1 = 0, y2 = 0;
        return x =>
        {
            var y = (b0 * x + b1 * x1 + b2 * x2 - a1 * y1 - a2 * y2) / a0;
            (x2, x1, y2, y1) = (x1, x, y1, y);
            return y;
        };
    }
}
