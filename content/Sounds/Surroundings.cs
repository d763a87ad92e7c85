namespace Soundscape;

/// What is always there: the city far away, wind, and the sea.
static class Surroundings
{
    internal static void Add(IOutput output)
    {
        var random = new Random(3);
        SoundRecipe.Write(output, "Ambient_City", -29, City(random), City(random));
        SoundRecipe.Write(output, "Ambient_Wind", -32, Bands(random, 24, (180, 320, 1, 8), (380, 640, 0.7f, 6), (700, 1250, 0.35f, 4.8f)));
        SoundRecipe.Write(output, "Ambient_Sea", -27, Bands(random, 28, (120, 420, 0.7f, 7), (420, 1500, 1, 7), (1500, 3600, 0.25f, 7)));
        SoundRecipe.Write(output, "Ambient_Rain", -27, Rain(random), Rain(random));
    }

    /// A soft hiss, and single drops that hit something near.
    static Ring Rain(Random random)
    {
        const float length = 16;
        var rain = Bands(random, length, (250, 900, 0.4f, 8), (900, 2800, 1, 5.3f), (2800, 7500, 0.55f, 4));
        for (var drop = 0; drop < 260; drop++)
        {
            var pitch = 900 + 2600 * random.NextSingle();
            var (band, loud) = (Filter.Band(pitch, pitch * 1.3f), 0.08f + 0.25f * MathF.Pow(random.NextSingle(), 3));
            rain.Add(random.NextSingle() * length, 0.05f, time => band(Noise(random)) * loud * MathF.Exp(-time * 90));
        }
        return rain;
    }

    /// Cars pass somewhere behind the houses.
    static Ring City(Random random)
    {
        const float length = 40;
        var city = Bands(random, length, (35, 140, 0.7f, 13.3f), (160, 420, 0.9f, 10), (450, 1500, 0.62f, 8), (2500, 6000, 0.05f, 5));
        for (var car = 0; car < 11; car++)
        {
            var (lasts, band, loud) = (3 + 3 * random.NextSingle(), Filter.Band(300, 800), 0.2f + 0.25f * random.NextSingle());
            city.Add(random.NextSingle() * length, lasts, time => band(Noise(random)) * loud * MathF.Pow(MathF.Sin(MathF.PI * time / lasts), 2));
        }
        return city;
    }

    /// Noise in bands that swell and sink, each in so many seconds.
    static Ring Bands(Random random, float length, params (float From, float To, float Level, float Swell)[] bands)
    {
        var whole = new Ring(length);
        foreach (var (from, to, level, swell) in bands)
        {
            var noise = new Ring(length);
            noise.Add(0, length, _ => Noise(random));
            var (times, phase) = (MathF.Max(MathF.Round(length / swell), 1), random.NextSingle() * MathF.Tau);
            noise.Pass(Filter.Band(from, to)).Swell(time => 0.62f + 0.38f * MathF.Sin(time / length * times * MathF.Tau + phase));
            whole.Mix(noise, level * MathF.Pow(10, (-30 - noise.Loudness()) / 20));
        }
        return whole;
    }

    static float Noise(Random random) => random.NextSingle() * 2 - 1;
}
