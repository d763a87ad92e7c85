/*
 * Builds each decoration on a Shaper, through a table of names in Models that callers look up and
 * run. Shapes take the colour and surface last chosen with With, so the order of calls matters.
 * The cushion and the clock also change Place to tilt or turn a part, and restore it afterwards.
 * The fern and the sunflower share DrawPot and add their plants to it. Parts overlap a little,
 * which hides the open ends of tubes and profiles.
 */
namespace City.Interaction;

/// <summary>Draws decorations for homes and goods for gardens. Each stands on the ground.</summary>
static class HomeGoods
{
    const int Sides = 16;

    /// <summary>
    /// The vase's profile climbs the outside and then goes back down inside from 0.3 to 0.2, so the
    /// neck looks hollow from above.
    /// </summary>
    internal static readonly Dictionary<string, Action<Shaper>> Models = new()
    {
        ["Cushion"] = DrawCushion,
        ["Vase"] = static s => s.With(0x3F8F8C)
            .Lathe(default, Sides, (0, 0), (0.05f, 0), (0.085f, 0.09f), (0.07f, 0.2f), (0.035f, 0.26f), (0.05f, 0.3f),
                (0.035f, 0.3f), (0.03f, 0.2f))
            .With(Paints.Cream).Lathe(default, Sides, (0.0865f, 0.085f), (0.085f, 0.12f)),
        ["Fern"] = DrawFern, ["DeskLamp"] = DrawLamp, ["Clock"] = DrawClock, ["Picture"] = DrawPicture, ["Teapot"] = DrawTeapot,
        ["Candles"] = DrawCandles, ["Gnome"] = DrawGnome, ["WateringCan"] = DrawCan, ["Globe"] = DrawGlobe, ["Sunflower"] = DrawSunflower,
    };

    /// <summary>Draws a cushion that leans backwards, with corners that stand out and a button in the middle.</summary>
    static void DrawCushion(Shaper s)
    {
        var outer = s.Place;
        // The tilt comes first, about the cushion's centre; the lift of 0.175 then brings the
        // lower corners, 0.173 below the centre before the tilt, just above the ground.
        s.Place = Matrix4x4.CreateRotationX(-0.3f) * Matrix4x4.CreateTranslation(0, 0.175f, 0) * outer;
        const int steps = 10;
        s.With(0xE9B44C);
        // The back is the front turned half way round, with x and z both reversed. Reversing z
        // alone would also reverse the order of the points and turn that face inside out.
        foreach (var front in new[] { 1, -1 })
            s.Loft([.. Enumerable.Range(0, steps + 1).Select(x =>
                Enumerable.Range(0, steps + 1).Select(y => At(x, y, front)).ToArray())], closed: false);
        s.With(Paints.Coral).Tube(10, 0.018f, 0.014f, new Vector3(0, 0, 0.055f), new Vector3(0, 0, 0.072f));
        s.Place = outer;

        static Vector3 At(int x, int y, int front)
        {
            // Both run from exactly -1 to 1, so the base of Pow can't go negative and give NaN. An
            // even number of steps puts a point in the middle, where the dent is deepest.
            var (u, v) = (x * 2f / steps - 1, y * 2f / steps - 1);
            // Practically 0 at the edges, so the two halves meet, and 1 - 0.3 = 0.7 in the middle,
            // which gives a depth of 0.0595. The button starts at 0.055, just under that surface.
            var plump = MathF.Pow((1 - u * u) * (1 - v * v), 0.4f) - 0.3f * MathF.Exp(-(u * u + v * v) * 12);
            return new Vector3(u * (0.165f + 0.008f * v * v) * -front, v * (0.165f + 0.008f * u * u), plump * 0.085f * front);
        }
    }

    /// <summary>
    /// The profile folds over the rim to the middle at 0.14 × size, which closes the pot. Stems
    /// must start below that: 0.14 against 0.154 in the fern, 0.13 against 0.14 in the sunflower.
    /// </summary>
    static void DrawPot(Shaper s, int color, float size) =>
        s.With(color).Lathe(default, Sides, (0, 0), (0.06f * size, 0), (0.085f * size, 0.12f * size), (0.095f * size, 0.12f * size),
            (0.095f * size, 0.15f * size), (0, 0.14f * size));

    static void DrawFern(Shaper s)
    {
        DrawPot(s, 0xC0714F, 1.1f);
        for (var i = 0; i < 14; i++)
        {
            var (sin, cos) = MathF.SinCos(i * 2.4f);
            // Leaves come in three lengths, and longer ones hang lower. With i = 1, far is 0.14,
            // so the tip is 0.21 from the middle and 0.24 high.
            var far = 0.09f + i % 3 * 0.05f;
            s.With(i % 2 == 0 ? 0x5E8F4E : 0x7DB055)
                .Tube(4, 0.014f, 0.003f, new Vector3(0, 0.14f, 0), new Vector3(sin * far * 0.6f, 0.34f - i % 3 * 0.03f, cos * far * 0.6f),
                new Vector3(sin * far * 1.5f, 0.28f - i % 3 * 0.04f, cos * far * 1.5f));
        }
    }

    static void DrawLamp(Shaper s)
    {
        s.With(Paints.Coral).Lathe(default, Sides, (0, 0), (0.08f, 0), (0.075f, 0.025f), (0.012f, 0.04f), (0.012f, 0.24f));
        s.With(0xFFE2A6, SurfaceKind.Lamp).Lathe(new Vector3(0, 0.22f, 0), Sides, (0.12f, 0), (0.07f, 0.14f), (0, 0.14f));
    }

    static void DrawClock(Shaper s)
    {
        s.With(Paints.Wood).Box(new Vector3(0, 0.1f, 0), new Vector3(0.24f, 0.2f, 0.09f), 0.05f)
            .Box(new Vector3(0, 0.012f, 0), new Vector3(0.28f, 0.024f, 0.11f), 0.008f);
        var outer = s.Place;
        // The quarter turn points the lathe's axis along z, so the dial faces forwards and ends at
        // 0.044 + 0.008 = 0.052. Place is restored before the hands, which are set in upright
        // coordinates from 0.0525.
        s.Place = Matrix4x4.CreateRotationX(MathF.PI / 2) * Matrix4x4.CreateTranslation(0, 0.11f, 0.044f) * outer;
        s.With(Paints.Trim).Lathe(default, 20, (0.075f, 0), (0.072f, 0.008f), (0, 0.008f));
        s.Place = outer;
        s.With(0x23262D).Box(new Vector3(0, 0.13f, 0.054f), new Vector3(0.006f, 0.05f, 0.003f))
            .Box(new Vector3(-0.017f, 0.11f, 0.054f), new Vector3(0.036f, 0.006f, 0.003f));
    }

    static void DrawPicture(Shaper s)
    {
        s.With(0x8A5F3C).Box(new Vector3(0, 0.16f, 0), new Vector3(0.38f, 0.3f, 0.025f), 0.006f);
        // The two panels overlap between heights 0.125 and 0.14. The lower one is 0.001 deeper, so
        // it wins there instead of flickering.
        s.With(0x9CCBD6).Box(new Vector3(0, 0.2f, 0.013f), new Vector3(0.32f, 0.15f, 0.004f));
        s.With(0x2F6F73).Box(new Vector3(0, 0.1f, 0.013f), new Vector3(0.32f, 0.08f, 0.005f));
        s.With(Paints.Coral).Box(new Vector3(0.04f, 0.145f, 0.016f), new Vector3(0.09f, 0.025f, 0.004f))
            .Box(new Vector3(0.04f, 0.19f, 0.016f), new Vector3(0.05f, 0.06f, 0.004f));
    }

    static void DrawTeapot(Shaper s)
    {
        s.With(0x6FA287).Lathe(default, Sides, (0, 0), (0.05f, 0), (0.09f, 0.05f), (0.085f, 0.1f), (0.045f, 0.135f))
            .Tube(7, 0.02f, 0.01f, new Vector3(0.07f, 0.05f, 0), new Vector3(0.12f, 0.08f, 0), new Vector3(0.145f, 0.13f, 0))
            .Tube(6, 0.009f, 0.009f, new Vector3(-0.07f, 0.11f, 0), new Vector3(-0.13f, 0.1f, 0), new Vector3(-0.12f, 0.05f, 0),
                new Vector3(-0.085f, 0.04f, 0));
        s.With(Paints.Cream).Lathe(default, Sides, (0.047f, 0.132f), (0.03f, 0.15f), (0.008f, 0.155f), (0.013f, 0.17f), (0, 0.178f));
    }

    static void DrawCandles(Shaper s)
    {
        foreach (var (x, z, high, color) in new[] { (-0.05f, 0.02f, 0.16f, 0xF4F0E4), (0.05f, 0, 0.22f, 0xC2483F),
            (0.005f, -0.06f, 0.12f, 0xE9B44C) })
        {
            s.With(color).Lathe(new Vector3(x, 0.01f, z), 12, (0.03f, 0), (0.03f, high), (0, high));
            s.With(0xFFB84D, SurfaceKind.Lamp).Lathe(new Vector3(x, high + 0.02f, z), 8, (0, 0), (0.009f, 0.014f), (0, 0.04f));
        }
        s.With(Paints.Metal, SurfaceKind.Metal).Lathe(default, Sides, (0.12f, 0), (0.12f, 0.01f), (0, 0.01f));
    }

    static void DrawGnome(Shaper s)
    {
        s.With(0x34435E).Lathe(default, Sides, (0.07f, 0), (0.085f, 0.06f), (0.055f, 0.15f));
        s.With(0xE8B98A).Lathe(new Vector3(0, 0.14f, 0), Sides, (0.03f, 0), (0.052f, 0.03f), (0.045f, 0.07f));
        s.With(Paints.Trim).Lathe(new Vector3(0, 0.1f, 0.022f), 12, (0, 0), (0.04f, 0.03f), (0.045f, 0.06f), (0, 0.075f));
        s.With(Paints.Coral).Lathe(new Vector3(0, 0.19f, 0), Sides, (0.06f, 0), (0.045f, 0.04f), (0, 0.16f));
        s.With(0xE8A07A).Lathe(new Vector3(0, 0.17f, 0.052f), 8, (0, 0), (0.012f, 0.01f), (0, 0.022f));
    }

    static void DrawCan(Shaper s)
    {
        s.With(0x5FA6A0, SurfaceKind.Metal).Lathe(default, Sides, (0, 0), (0.08f, 0), (0.07f, 0.16f), (0.06f, 0.16f), (0.06f, 0.1f))
            .Tube(6, 0.014f, 0.01f, new Vector3(0.07f, 0.03f, 0), new Vector3(0.2f, 0.17f, 0))
            .Tube(6, 0.008f, 0.008f, new Vector3(-0.06f, 0.15f, 0), new Vector3(-0.13f, 0.13f, 0), new Vector3(-0.08f, 0.04f, 0));
        s.With(Paints.Marigold, SurfaceKind.Metal).Lathe(new Vector3(0.2f, 0.165f, 0), 10, (0.01f, 0), (0.03f, 0.02f), (0, 0.022f));
    }

    static void DrawGlobe(Shaper s)
    {
        s.With(Paints.Wood).Lathe(default, Sides, (0.07f, 0), (0.065f, 0.018f), (0.012f, 0.03f), (0.012f, 0.07f));
        s.With(0x4F9CC0).Lathe(new Vector3(0, 0.07f, 0), 20, (0, 0), (0.055f, 0.022f), (0.085f, 0.06f), (0.09f, 0.09f), (0.085f, 0.12f),
            (0.055f, 0.158f), (0, 0.18f));
        s.With(0x8DB44E).Box(new Vector3(0.02f, 0.18f, 0.075f), new Vector3(0.06f, 0.05f, 0.03f), 0.014f)
            .Box(new Vector3(-0.045f, 0.135f, 0.065f), new Vector3(0.04f, 0.05f, 0.03f), 0.014f);
        // Thirteen points make a half circle on the -x side, from 0.06 up to 0.26 round the ball's
        // centre at 0.16. Its radius of at least 0.1 clears the ball's 0.09.
        s.With(Paints.Marigold, SurfaceKind.Metal)
            .Tube(6, 0.006f, 0.006f, [.. Enumerable.Range(0, 13).Select(static i =>
                new Vector3(-MathF.Sin(i * MathF.PI / 12) * 0.102f, 0.16f - MathF.Cos(i * MathF.PI / 12) * 0.1f, 0))]);
    }

    static void DrawSunflower(Shaper s)
    {
        DrawPot(s, 0x3F7FA8, 1);
        s.With(0x5E8F4E).Tube(6, 0.009f, 0.008f, new Vector3(0, 0.13f, 0), new Vector3(0.01f, 0.4f, 0));
        for (var i = 0; i < 12; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / 12);
            // Each petal is a kite: inner point, one side, tip, other side. The sides are offset
            // by 0.018 at right angles to the petal; for i = 0 they lie at x = -0.008 and 0.028,
            // at height 0.48.
            s.With(0xF2C14E).Sheet(new Vector3(0.01f, 0.41f, 0.02f),
                new Vector3(0.01f + sin * 0.07f - cos * 0.018f, 0.41f + cos * 0.07f + sin * 0.018f, 0.026f),
                new Vector3(0.01f + sin * 0.1f, 0.41f + cos * 0.1f, 0.02f),
                new Vector3(0.01f + sin * 0.07f + cos * 0.018f, 0.41f + cos * 0.07f - sin * 0.018f, 0.026f));
        }
        s.With(0x5A3826).Box(new Vector3(0.01f, 0.41f, 0.025f), new Vector3(0.07f, 0.07f, 0.02f), 0.03f);
    }
}
