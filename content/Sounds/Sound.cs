using Engine.Sound;

namespace Soundscape;

/// <summary>A sound with its name and the function that makes it, in mono or stereo.</summary>
sealed record Sound(string Name, SoundKind Kind, Func<Random, Ring[]> Make)
{
    /// <summary>Highest level of a sample, slightly below the limit of the format.</summary>
    const float Loudest = 0.8f;

    /// <summary>Seconds of the fade-out at the end of a sound.</summary>
    const float End = 0.012f;

    /// <summary>Seconds of silence before a sound.</summary>
    const float Start = 0.006f;

    internal string Folder { get; init; } = "Audio/";

    /// <summary>True if the length must stay exact, because another sound follows directly.</summary>
    internal bool KeepsLength { get; init; }

    internal Sound(string name, SoundKind kind, Func<Random, Ring> make) : this(name, kind, random => [make(random)]) { }

    /// <summary>
    /// Returns the final samples: at the loudness of their kind, without harshness and without inaudible frequencies. The result is the
    /// same each time.
    /// </summary>
    internal Ring[] Finish()
    {
        var sides = Make(new Random(Name.Aggregate(17, static (seed, letter) => seed * 31 + letter)));
        foreach (var side in sides)
            side.Pass(Filter.High(45), Kind.IsLoop);
        if (!Kind.IsLoop && !KeepsLength)
            sides = Trim(sides);
        if (!Kind.MayWhistle)
            Harshness.Take(sides, Kind.IsLoop);
        for (var i = 0; i < 6; i++)
        {
            var factor = MathF.Pow(10, (Kind.Loudness - Loudness.Of(sides, Kind.IsLoop)) / 20);
            foreach (var side in sides)
                side.Change(sample => sample * factor);
            if (sides.Max(static side => side.Peak()) <= Loudest)
                break;
            // Limiting the peaks makes the sound quieter. The next round of the loop raises its volume again.
            foreach (var side in sides)
                side.Change(static sample => Loudest * MathF.Tanh(sample / Loudest));
        }
        return sides;
    }

    internal void Write(IOutput output) => output.Add($"{Folder}{Name}.sound", SoundFile.Kind, Encode(Finish()));

    internal byte[] Encode(Ring[] sides)
    {
        var samples = new float[sides[0].Samples.Length * sides.Length];
        for (var i = 0; i < samples.Length; i++)
            samples[i] = sides[i % sides.Length].Samples[i / sides.Length];
        return SoundFile.Write(samples, sides.Length, Kind.IsLoop ? 48000 + 32000 * sides.Length : 64000, Kind.IsLoop);
    }

    /// <summary>
    /// Adds a short silence at the start, because the codec lets attacks begin slightly early, and removes the silence at the end.
    /// </summary>
    static Ring[] Trim(Ring[] sides)
    {
        var floor = sides.Max(static side => side.Samples.Max(MathF.Abs)) * 0.002f;
        var length = sides.Max(side => Array.FindLastIndex(side.Samples, sample => MathF.Abs(sample) > floor)) + 1;
        var end = (int)(End * Ring.Rate);
        return [.. sides.Select(side => side.Cut((int)(Start * Ring.Rate), Math.Min(length + end, side.Samples.Length), end))];
    }
}
