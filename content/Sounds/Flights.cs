namespace Soundscape;

/// Air rushes past a camera that flies over the city; the last one lands.
static class Flights
{
    static readonly (string Name, float From, float To, float Length)[] all =
        [("UI_Loading_Cam_1", 300, 1100, 0.8f), ("UI_Loading_Cam_2", 450, 1600, 0.7f), ("UI_Loading_Cam_3", 120, 500, 0.9f)];

    internal static void Add(IOutput output)
    {
        var random = new Random(8);
        foreach (var (name, from, to, length) in all)
        {
            var (sound, band) = (new Ring(length + 0.05f), Filter.Band(from, to));
            // It swells quickly and dies away slowly.
            sound.Add(0, length, time => band(random.NextSingle() * 2 - 1) * MathF.Pow(MathF.Sin(MathF.PI * MathF.Sqrt(time / length)), 2));
            SoundRecipe.Write(output, name, -28, sound);
        }
    }
}
