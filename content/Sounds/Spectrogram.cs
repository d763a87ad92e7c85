/*
 * Weights the samples around each pixel column's middle with a Hann window, transforms them into
 * frequencies and averages the power of the bins that each row covers. One buffer serves all
 * columns and is transformed in place, so Draw refills it completely each time. Transform needs a
 * power of two as its length, which Window keeps.
 */
using System.Numerics;

namespace Soundscape;

/// <summary>
/// Draws the spectrogram of a sound: time to the right, pitch upwards from 60 Hz to 16 kHz on a logarithmic scale, and loudness as
/// brightness.
/// </summary>
static class Spectrogram
{
    const int Window = 4096;
    const float Lowest = 60, Highest = 16000;

    /// <summary>
    /// Returns the brightness of each pixel, row by row from the top, from 0 (60 dB below <paramref name="loudest"/>) to 1.
    /// </summary>
    internal static float[] Draw(ReadOnlySpan<float> samples, int width, int height, float loudest = -20)
    {
        var picture = new float[width * height];
        var wave = new Complex[Window];
        for (var x = 0; x < width; x++)
        {
            var middle = (int)((x + 0.5f) / width * samples.Length);
            for (var i = 0; i < Window; i++)
            {
                var at = middle + i - Window / 2;
                // Places beyond either end count as silence, so the outer columns need no special
                // case.
                wave[i] = at >= 0 && at < samples.Length ? samples[at] * (0.5 - 0.5 * Math.Cos(Math.Tau * i / Window)) : 0;
            }
            Transform(wave);
            for (var y = 0; y < height; y++)
            {
                var (from, to) = (BinOf((height - 1f - y) / height), BinOf((height - (float)y) / height));
                var power = 0d;
                // Both ends are included, so low rows narrower than a bin still read one.
                for (var bin = (int)from; bin <= (int)to; bin++)
                    power += wave[bin].Magnitude * wave[bin].Magnitude;
                // A sine of amplitude 1 peaks at Window / 4 after the weighting, so this factor
                // brings its bin to 0 dB. The tiny addend keeps silence at -120 dB instead of
                // minus infinity.
                var decibels = 10 * MathF.Log10((float)(power / ((int)to - (int)from + 1)) * 16 / Window / Window + 1e-12f);
                picture[y * width + x] = Math.Clamp((decibels - loudest + 60) / 60, 0, 1);
            }
        }
        return picture;
    }

    static float BinOf(float share) => Lowest * MathF.Pow(Highest / Lowest, share) / Ring.Rate * Window;

    static void Transform(Complex[] wave)
    {
        // Reorders by reversed index bits; j counts in reverse, and i < j swaps each pair once.
        for (int i = 1, j = 0; i < wave.Length; i++)
        {
            var bit = wave.Length >> 1;
            for (; (j & bit) != 0; bit >>= 1)
                j ^= bit;
            j ^= bit;
            if (i < j)
                (wave[i], wave[j]) = (wave[j], wave[i]);
        }
        for (var size = 2; size <= wave.Length; size *= 2)
        {
            var turn = Complex.FromPolarCoordinates(1, -Math.Tau / size);
            for (var start = 0; start < wave.Length; start += size)
            {
                var factor = Complex.One;
                for (var i = start; i < start + size / 2; i++, factor *= turn)
                    (wave[i], wave[i + size / 2]) = (wave[i] + factor * wave[i + size / 2], wave[i] - factor * wave[i + size / 2]);
            }
        }
    }
}
