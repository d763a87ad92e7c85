namespace People.Sounds;

/// A short sound in the making: noises and tones laid over each other, in seconds and hertz.
sealed class Tone(float seconds, int seed)
{
    const int Rate = Engine.Sound.SoundFile.Rate;

    readonly float[] samples = new float[(int)(seconds * Rate)];
    readonly Random random = new(seed);

    /// A body that is struck: it falls from one pitch to the other and dies away.
    internal Tone Thump(float at, float from, float to, float fade, float loudness)
    {
        var phase = 0f;
        return Add(at, fade * 6, time =>
        {
            phase += (to + (from - to) * MathF.Exp(-time / fade * 2)) / Rate;
            return MathF.Sin(phase * MathF.Tau) * MathF.Exp(-time / fade) * Math.Min(time / .002f, 1) * loudness;
        });
    }

    /// Air, sand and cloth: noise around a pitch that rises and dies away. A wide one hisses, a narrow one whistles.
    internal Tone Rustle(float at, float pitch, float width, float rise, float fade, float loudness)
    {
        var (low, band) = (0f, 0f);
        var tune = 2 * MathF.Sin(MathF.PI * Math.Min(pitch, Rate / 7f) / Rate);
        return Add(at, rise + fade * 6, time =>
        {
            var noise = random.NextSingle() * 2 - 1;
            low += tune * band;
            var high = noise - low - width * band;
            band += tune * high;
            return band * width * (time < rise ? time / rise : MathF.Exp(-(time - rise) / fade)) * loudness;
        });
    }

    /// As loud as this at its loudest, and silent at its end.
    internal float[] Finish(float loudest)
    {
        var peak = samples.Max(MathF.Abs);
        var tail = Math.Min(Rate / 100, samples.Length);
        for (var i = 0; i < samples.Length; i++)
            samples[i] *= loudest / peak * Math.Min((samples.Length - i) / (float)tail, 1);
        return samples;
    }

    Tone Add(float at, float length, Func<float, float> wave)
    {
        var start = (int)(at * Rate);
        for (var i = 0; i < length * Rate && start + i < samples.Length; i++)
            samples[start + i] += wave(i / (float)Rate);
        return this;
    }
}
