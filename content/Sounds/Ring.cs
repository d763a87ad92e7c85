using Engine.Sound;

namespace Soundscape;

/// A sound without an end: what passes the last sample goes on at the first, so that nobody hears a seam.
sealed class Ring(float seconds)
{
    internal const int Rate = SoundFile.Rate;

    internal float[] Samples { get; private init; } = new float[(int)(seconds * Rate)];

    /// The wave gets the seconds since it began.
    internal void Add(float at, float length, Func<float, float> wave)
    {
        var place = (int)(at * Rate) % Samples.Length;
        var count = (int)(length * Rate);
        for (var i = 0; i < count; i++)
        {
            Samples[place] += wave(i / (float)Rate);
            if (++place == Samples.Length)
                place = 0;
        }
    }

    internal void Mix(Ring other, float loudness)
    {
        for (var i = 0; i < Samples.Length; i++)
            Samples[i] += other.Samples[i] * loudness;
    }

    /// Twice round, so that the filter comes to the start as it left the end.
    internal Ring Pass(Func<float, float> filter)
    {
        foreach (var sample in Samples)
            filter(sample);
        for (var i = 0; i < Samples.Length; i++)
            Samples[i] = filter(Samples[i]);
        return this;
    }

    internal Ring Swell(Func<float, float> loudness)
    {
        for (var i = 0; i < Samples.Length; i++)
            Samples[i] *= loudness(i / (float)Rate);
        return this;
    }

    /// How loud it seems, in decibels. Deep tones count little.
    internal float Loudness()
    {
        var high = Filter.High(120);
        var sum = Samples.Sum(sample => Math.Pow(high(sample), 2));
        return (float)(10 * Math.Log10(sum / Samples.Length + 1e-12));
    }
}
