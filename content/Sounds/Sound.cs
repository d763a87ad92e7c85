using Engine.Sound;

namespace Soundscape;

/// A sound by its name, and how it is made: one side, or left and right.
sealed record Sound(string Name, SoundKind Kind, Func<Random, Ring[]> Make)
{
    /// A hair below the loudest that can be kept.
    const float Loudest = 0.8f;

    /// Seconds in which a sound ends that would otherwise be cut.
    const float End = 0.012f;

    /// Seconds before it begins.
    const float Start = 0.006f;

    internal string Folder { get; init; } = "Audio/";

    /// Something else follows it to the moment.
    internal bool KeepsLength { get; init; }

    internal Sound(string name, SoundKind kind, Func<Random, Ring> make) : this(name, kind, random => [make(random)]) { }

    /// As it is kept: at its place on the ladder, without what hurts and what no ear or speaker needs. The same each time.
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
            // What is too high is bent, and the rest made up for it.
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

    /// Begins a moment late, since the codec lets an attack sound a little before it, and ends without the silence behind it.
    static Ring[] Trim(Ring[] sides)
    {
        var floor = sides.Max(static side => side.Samples.Max(MathF.Abs)) * 0.002f;
        var length = sides.Max(side => Array.FindLastIndex(side.Samples, sample => MathF.Abs(sample) > floor)) + 1;
        var end = (int)(End * Ring.Rate);
        return [.. sides.Select(side => side.Cut((int)(Start * Ring.Rate), Math.Min(length + end, side.Samples.Length), end))];
    }
}
