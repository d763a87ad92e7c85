using Engine.Sound;
using Soundscape;

namespace CityTests;

/// <summary>Measures how an encoded clip sounds, and names its faults.</summary>
static class Ears
{
    const int Rate = Ring.Rate;

    /// <summary>Decodes a clip. A loop gets the first second of its second round as well.</summary>
    internal static Ring[] Decode(byte[] file, bool isLoop)
    {
        var clip = SoundFile.Read(new MemoryStream(file), "clip");
        var samples = new short[((int)(clip.Duration * Rate + 0.5f) + (isLoop ? Rate : 0)) * clip.Channels];
        new SoundDecoder(clip) { IsLooping = isLoop }.Read(samples);
        var sides = Enumerable.Range(0, clip.Channels)
            .Select(_ => new Ring(samples.Length / clip.Channels / (float)Rate + 0.00001f)).ToArray();
        for (var i = 0; i < samples.Length / clip.Channels * clip.Channels; i++)
            sides[i % clip.Channels].Samples[i / clip.Channels] = samples[i] / 32768f;
        return sides;
    }

    internal static IEnumerable<string> Check(Sound sound, Ring[] made, Ring[] heard)
    {
        var kind = sound.Kind;
        foreach (var fault in CheckWhole(kind, heard, 1.5f))
            yield return fault;
        foreach (var (i, side) in heard.Index())
        {
            if (MathF.Abs(side.Samples.Average()) > 0.001f)
                yield return "has an offset from zero";
            if (FindClick(side, made[i], kind.IsLoop) is { } place)
                yield return $"has a click at {place.At:0.000} s of {ToDecibels(MathF.Sqrt((float)place.Power)):0} dB";
        }
        if (kind.IsLoop)
        {
            for (var i = 0; i < made.Length; i++)
                if (SeamAboveRest(made[i], heard[i].Samples) is > 6 and var louder)
                    yield return $"has a click at its seam: {louder:0.0} dB";
            yield break;
        }
        var (start, end) = (heard.Max(static side => MathF.Abs(side.Samples[0])), heard.Max(static side => MathF.Abs(side.Samples[^1])));
        if (ToDecibels(MathF.Max(start, end)) > -50)
            yield return $"doesn't begin and end in silence: {ToDecibels(start):0} and {ToDecibels(end):0} dB";
        if (Rise(heard[0].Samples) is < 0.0015f and var rise)
            yield return $"rises within {rise * 1000:0.0} ms";
    }

    /// <summary>Checks the loudness, and whether the sound is too deep for small speakers or too harsh to hear for long.</summary>
    internal static IEnumerable<string> CheckWhole(SoundKind kind, Ring[] heard, float tolerance)
    {
        var loudness = Loudness.Of(heard, kind.IsLoop);
        if (MathF.Abs(loudness - kind.Loudness) > tolerance)
            yield return $"is {loudness:0.0} dB loud instead of {kind.Loudness}";
        if (ToDecibels(heard.Max(static side => side.Peak())) is > -1 and var peak)
            yield return $"peaks at {peak:0.0} dB";
        var lost = loudness - Loudness.Of(Pass(heard, kind.IsLoop, static () => Filter.Chain(Filter.High(220), Filter.High(220))),
            kind.IsLoop);
        if (lost > kind.LostOnSmallSpeakers)
            yield return $"loses {lost:0.0} dB on small speakers";
        var air = loudness
            - Loudness.Of(Pass(heard, kind.IsLoop, static () => Filter.Chain(Filter.High(4000), Filter.Low(12000))), kind.IsLoop);
        if (air > kind.AboveAir)
            yield return $"is muffled: the part above 4 kHz is {air:0.0} dB below the whole";
        if (!kind.MayWhistle && Harshness.Of(heard, kind.IsLoop) is var (below, pitch) && below < Harshness.Least)
            yield return $"is harsh: a tone at {pitch:0} Hz lasts, at only {below:0.0} dB below the whole";
    }

    /// <summary>
    /// Returns how alike two sounds are, from 0 to 1. Differences in loudness and shifts within a millisecond don't count.
    /// </summary>
    internal static float Likeness(Ring a, Ring b)
    {
        var best = 0f;
        var length = Math.Min(a.Samples.Length, b.Samples.Length) - 100;
        for (var shift = 0; shift < 96; shift++)
        {
            double product = 0, powerA = 0, powerB = 0;
            for (var i = 48; i < length; i++)
            {
                var (x, y) = (a.Samples[i], b.Samples[i + shift - 48]);
                (product, powerA, powerB) = (product + x * y, powerA + x * x, powerB + y * y);
            }
            best = MathF.Max(best, (float)(product / Math.Sqrt(powerA * powerB + 1e-12)));
        }
        return best;
    }

    /// <summary>
    /// Finds two milliseconds above 5 kHz that stand out of their surroundings and aren't the start of a stroke. Null if there are none.
    /// </summary>
    static (float At, double Power)? FindClick(Ring side, Ring made, bool isLoop)
    {
        const int step = Rate / 500;
        var powers = side.Powers(step, Filter.Chain(Filter.High(5000), Filter.High(5000)), isLoop).Select(static sum => sum / step)
            .ToArray();
        var length = (float)made.Samples.Length / Rate;
        var sudden = made.Attacks.Select(at => (int)(at % length * Rate / step)).ToHashSet();
        var rounds = (int)(length * Rate / step);
        // A loop continues at both ends; other sounds have silence there.
        for (var i = isLoop ? 12 : 0; i < powers.Length - (isLoop ? 13 : 0); i++)
        {
            var around = (powers[Math.Max(i - 12, 0)..Math.Min(i + 13, powers.Length)].Sum() - powers[i]) / 24;
            // Clicks below -70 dB are inaudible.
            if (powers[i] > around * 16 && powers[i] > 1e-7 && !Enumerable.Range(-2, 6).Any(near => sudden.Contains(i % rounds - near)))
                return (i * step / (float)Rate, powers[i]);
        }
        return null;
    }

    /// <summary>
    /// Returns how much more the codec changed above 5 kHz around the loop's seam than elsewhere, in decibels. Only changes are compared,
    /// because a beat would hide a click. If the loop begins with a stroke, its other strokes are the measure.
    /// </summary>
    static float SeamAboveRest(Ring ring, float[] heard)
    {
        var made = ring.Samples;
        var strokes = ring.Attacks.Select(static at => (int)(at * Rate)).Where(static at => at > Rate / 50).ToArray();
        var isStruck = ring.Attacks.Exists(static at => at < 0.02f) && strokes.Length > 0;
        const int window = Rate / 200;
        var high = Filter.Chain(Filter.High(5000), Filter.High(5000));
        var seam = 0d;
        var rest = new List<double>();
        for (var at = 0; at + window <= heard.Length; at += window)
        {
            var sum = 0d;
            for (var i = at; i < at + window; i++)
                sum += Math.Pow(high(heard[i] - made[i % made.Length]), 2);
            if (Math.Abs(at - made.Length) < Rate / 50)
                seam = Math.Max(seam, sum);
            else if (at > Rate / 10 && (!isStruck || strokes.Any(stroke => Math.Abs(at % made.Length - stroke) < Rate / 50)))
                rest.Add(sum);
        }
        rest.Sort();
        return (float)(10 * Math.Log10((seam + 1e-8) / (rest[(int)(rest.Count * (isStruck ? 0.98f : 0.9f))] + 1e-8)));
    }

    /// <summary>Returns the seconds from the first audible sample to nearly the full loudness of the attack.</summary>
    static float Rise(float[] samples)
    {
        var start = Array.FindIndex(samples, static sample => MathF.Abs(sample) > 0.003f);
        var attack = samples.AsSpan(start, Math.Min(Rate / 50, samples.Length - start)).ToArray().Max(MathF.Abs) * 0.8f;
        // A sound that only swells has no attack.
        return attack < 0.01f ? 1 : (Array.FindIndex(samples, start, sample => MathF.Abs(sample) > attack) - start) / (float)Rate;
    }

    static Ring[] Pass(Ring[] sides, bool isLoop, Func<Func<float, float>> filter) =>
        [.. sides.Select(side => side.Copy().Pass(filter(), isLoop))];

    static float ToDecibels(float level) => 20 * MathF.Log10(level + 1e-6f);
}
