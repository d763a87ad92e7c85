namespace Soundscape;

/// <summary>Makes the rush of air for the camera flights over the city while loading. The last one ends with the landing.</summary>
static class Flights
{
    static readonly (string Name, float From, float To, float Length)[] all =
        [("UI_Loading_Cam_1", 300, 1100, 0.8f), ("UI_Loading_Cam_2", 450, 1600, 0.7f), ("UI_Loading_Cam_3", 260, 700, 0.9f)];

    internal static IEnumerable<Sound> All => all.Select(static row => new Sound(row.Name, SoundKind.Air, random =>
    {
        var band = Filter.Band(row.From, row.To);
        // The sound swells quickly and fades slowly.
        return new Ring(row.Length + 0.05f).Add(0, row.Length,
            time => band(random.NextSingle() * 2 - 1) * MathF.Pow(MathF.Sin(MathF.PI * MathF.Sqrt(time / row.Length)), 2));
    }));
}
