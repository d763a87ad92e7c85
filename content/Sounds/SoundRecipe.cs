using Engine.Sound;

namespace Soundscape;

/// Makes music, the city's own noise and the clicks of the interface.
public sealed class SoundRecipe : IRecipe
{
    /// A hair below the loudest that can be kept.
    const float Loudest = 0.89f;

    public void Make(IOutput output) =>
        Parallel.Invoke(() => Music.Add(output), () => Surroundings.Add(output), () => Clicks.Add(output), () => Flights.Add(output));

    /// One side, or left and right. Loudness is in decibels.
    internal static void Write(IOutput output, string name, float loudness, params Ring[] sides)
    {
        var factor = MathF.Pow(10, (loudness - sides.Average(static side => side.Loudness())) / 20);
        factor = Math.Min(factor, Loudest / sides.Max(static side => side.Samples.Max(MathF.Abs)));
        var samples = new float[sides[0].Samples.Length * sides.Length];
        for (var i = 0; i < samples.Length; i++)
            samples[i] = sides[i % sides.Length].Samples[i / sides.Length] * factor;
        output.Add($"Audio/{name}.sound", SoundFile.Kind, SoundFile.Write(samples, sides.Length));
    }
}
