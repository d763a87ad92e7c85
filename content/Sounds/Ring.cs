using Engine.Sound;

namespace Soundscape;

/// <summary>The samples of a sound. Sounds that are added beyond the end continue at the start, so that a loop has no seam.</summary>
sealed class Ring(float seconds)
{
    internal const int Rate = SoundFile.Rate;

    /// <summary>Rise time in seconds below which a sound counts as having an attack.</summary>
    const float Sudden = 0.005f;

    /// <summary>Number of samples on each side that are used to interpolate between two samples.</summary>
    const int Reach = 8;

    /// <summary>Interpolation weights at a quarter, half and three quarters of the distance.</summary>
    static readonly float[][] between = [.. new[] { 0.25f, 0.5f, 0.75f }.Select(static way => Enumerable.Range(1 - Reach, 2 * Reach)
        .Select(at => Sinc(at - way) * Sinc((at - way) / Reach)).ToArray())];

    static readonly (float Partial, float Share)[] partials =
        [(1, 1), (1.483f, .6f), (2.137f, .75f), (2.793f, .45f), (3.911f, .5f), (5.237f, .35f), (6.871f, .3f), (8.933f, .2f)];

    internal float[] Samples { get; private init; } = new float[(int)(seconds * Rate)];

    /// <summary>Times in seconds at which sudden sounds begin.</summary>
    internal List<float> Attacks { get; private init; } = [];

    /// <summary>Adds a wave. Its function gets the seconds since its start.</summary>
    internal Ring Add(float at, float length, Func<float, float> wave)
    {
        var place = (int)(at * Rate) % Samples.Length;
        var count = Math.Min((int)(length * Rate), Samples.Length);
        for (var i = 0; i < count; i++)
        {
            Samples[place] += wave(i / (float)Rate);
            if (++place == Samples.Length)
                place = 0;
        }
        return this;
    }

    /// <summary>
    /// Adds another sound from the second <paramref name="at"/> on. <paramref name="loudness"/> gets the seconds since then and returns the
    /// volume.
    /// </summary>
    internal Ring Lay(float at, Ring other, Func<float, float> loudness)
    {
        var place = 0;
        return Add(at, other.Samples.Length / (float)Rate, time => other.Samples[place++] * loudness(time));
    }

    /// <summary>Adds the sound of a struck body: a tone that falls to its pitch and fades.</summary>
    internal Ring Thud(float at, float pitch, float decay, float level)
    {
        var phase = 0f;
        return Strike(at).Add(at, decay * 7, time =>
        {
            phase += pitch * (1 + 0.5f * MathF.Exp(-time / 0.005f)) / Rate;
            return MathF.Sin(phase * MathF.Tau) * Envelope(time, 0.002f, decay) * level;
        });
    }

    /// <summary>Adds a tone that fades, and optionally rises or falls.</summary>
    internal Ring Ping(float at, float pitch, float decay, float level, float glide = 1)
    {
        var phase = 0f;
        return Strike(at).Add(at, decay * 7, time =>
        {
            phase += pitch * (1 + (glide - 1) * Math.Min(time / (decay * 2), 1)) / Rate;
            return MathF.Sin(phase * MathF.Tau) * Envelope(time, 0.0018f, decay) * level;
        });
    }

    /// <summary>Adds struck metal or glass. Its overtones are inharmonic, and the higher ones fade sooner.</summary>
    internal Ring Clang(float at, float pitch, float decay, float level)
    {
        foreach (var (partial, share) in partials)
            if (pitch * partial < 13000)
                Ping(at, pitch * partial, decay / MathF.Sqrt(partial), level * share);
        return this;
    }

    /// <summary>Adds noise between two pitches. Its loudness doesn't depend on the width of the band.</summary>
    internal Ring Noise(Random random, float at, float from, float to, float rise, float decay, float level)
    {
        var band = Filter.Chain(Filter.Band(from, to), Filter.Low(to * 1.15f));
        var even = level * 1.7f / MathF.Sqrt(1.57f * (to - from) / (Rate / 2f));
        for (var i = 0; i < 400; i++)
            band(random.NextSingle() * 2 - 1);
        return (rise < Sudden ? Strike(at) : this).Add(at, rise + decay * 7,
            time => band(random.NextSingle() * 2 - 1) * even * Envelope(time, rise, decay) * 0.4f);
    }

    /// <summary>Marks the start of a sudden sound.</summary>
    internal Ring Strike(float at)
    {
        Attacks.Add(at);
        return this;
    }

    internal Ring Mix(Ring other, float level)
    {
        for (var i = 0; i < Samples.Length; i++)
            Samples[i] += other.Samples[i % other.Samples.Length] * level;
        Attacks.AddRange(other.Attacks);
        return this;
    }

    /// <summary>Applies a filter. For loops it first runs over the end, so that its state at the start fits.</summary>
    internal Ring Pass(Func<float, float> filter, bool isLoop = true)
    {
        Settle(filter, isLoop);
        return Change(filter);
    }

    /// <summary>
    /// Returns the sum of the squares of each stretch of samples, as they would be after a filter. The last stretch may be shorter. The
    /// sound itself stays as it is.
    /// </summary>
    internal double[] Powers(int stretch, Func<float, float> filter, bool isLoop)
    {
        Settle(filter, isLoop);
        var powers = new double[(Samples.Length + stretch - 1) / stretch];
        for (var i = 0; i < Samples.Length; i++)
        {
            var sample = filter(Samples[i]);
            powers[i / stretch] += sample * sample;
        }
        return powers;
    }

    void Settle(Func<float, float> filter, bool isLoop)
    {
        // The last second is enough for every filter to settle.
        for (var i = Math.Max(Samples.Length - Rate, 0); isLoop && i < Samples.Length; i++)
            filter(Samples[i]);
    }

    internal Ring Change(Func<float, float> change)
    {
        for (var i = 0; i < Samples.Length; i++)
            Samples[i] = change(Samples[i]);
        return this;
    }

    internal Ring Swell(Func<float, float> loudness)
    {
        for (var i = 0; i < Samples.Length; i++)
            Samples[i] *= loudness(i / (float)Rate);
        return this;
    }

    internal Ring Copy() => new(0) { Samples = [.. Samples], Attacks = [.. Attacks] };

    /// <summary>Returns the first samples after some silence. The last of them fade out.</summary>
    internal Ring Cut(int silence, int length, int fade)
    {
        var cut = new Ring(0) { Samples = [.. new float[silence], .. Samples[..length]],
            Attacks = [.. Attacks.Select(at => at + (float)silence / Rate)] };
        for (var i = 0; i < Math.Min(fade, length); i++)
            cut.Samples[^(i + 1)] *= i / (float)fade;
        return cut;
    }

    /// <summary>Returns the highest level, including values between the samples at four times the resolution.</summary>
    internal float Peak()
    {
        var peak = 0f;
        for (var i = 0; i < Samples.Length; i++)
        {
            peak = MathF.Max(peak, MathF.Abs(Samples[i]));
            if (MathF.Abs(Samples[i]) < peak * 0.7f || i < Reach || i >= Samples.Length - Reach)
                continue;
            foreach (var weights in between)
            {
                var sum = 0f;
                for (var near = 0; near < weights.Length; near++)
                    sum += Samples[i + near - Reach + 1] * weights[near];
                peak = MathF.Max(peak, MathF.Abs(sum));
            }
        }
        return peak;
    }

    static float Envelope(float time, float rise, float decay) =>
        time < rise ? 0.5f - 0.5f * MathF.Cos(MathF.PI * time / rise) : MathF.Exp(-(time - rise) / decay);

    static float Sinc(float x) => x == 0 ? 1 : MathF.Sin(MathF.PI * x) / (MathF.PI * x);
}
