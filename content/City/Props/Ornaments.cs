namespace City.Props;

/// What delights: flags over streets, the plaza's fountain.
static class Ornaments
{
    internal static readonly Prop Flags = new("Flags", DrawFlags, 150);
    internal static readonly Prop Fountain = new("Fountain", DrawFountain, 50, 250);

    /// Between lamp posts of a narrow street, across z.
    static void DrawFlags(Shaper s, Detail detail)
    {
        const int count = 12;
        const float half = 7.6f, height = 6.1f, sag = 0.9f;
        Vector3 At(float t) => new((t * 2 - 1) * half, height - sag * (1 - (t * 2 - 1) * (t * 2 - 1)), 0);
        for (var i = 0; i < count; i++)
        {
            var (a, b) = (At((i + 0.12f) / count), At((i + 0.88f) / count));
            var tip = (a + b) / 2 - new Vector3(0, 0.85f, 0);
            s.With(Paints.Flags[i % 4], glow: 60).Triangle(a, b, tip).Triangle(b, a, tip);
            var (from, to) = (At((float)i / count), At((i + 1f) / count));
            var thick = new Vector3(0, 0.025f, 0);
            s.With(Paints.Metal).Sheet(from - thick, from + thick, to + thick, to - thick);
        }
    }

    static void DrawFountain(Shaper s, Detail detail)
    {
        var sides = detail == Detail.Near ? 24 : 12;
        s.With(0xE4D8C4).Lathe(default, sides, (5, 0), (5, 0.5f), (4.6f, 0.55f), (4.5f, 0.3f));
        s.With(0x7FB9C4, SurfaceKind.Water).Lathe(default, sides, (4.55f, 0.38f), (0, 0.38f));
        s.With(0xE4D8C4).Lathe(default, sides / 2, (0.7f, 0.3f), (0.45f, 0.9f), (0.4f, 1.7f), (1.9f, 2.0f), (2, 2.15f), (0.2f, 2.05f));
        s.With(Paints.Coral).Lathe(default, sides / 2, (0.2f, 2), (0.25f, 2.8f), (0.5f, 3.1f), (0.3f, 3.5f), (0, 3.7f));
    }
}
