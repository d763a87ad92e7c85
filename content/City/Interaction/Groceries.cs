/*
 * Maps item names to methods that build small models from boxes, tubes, slabs and turned profiles.
 * A caller looks up a name in Models and runs the delegate on a Shaper; items that differ in
 * colour or proportions share a method through lambdas that bind the arguments. The Shaper keeps
 * its colour, surface and Place from one call to the next, so each method picks a colour before
 * its first shape, and those that change Place put it back. Labels sit slightly outside the
 * surface they cover, since faces in one plane would flicker.
 */
namespace City.Interaction;

/// <summary>
/// Draws the food and drink that markets and machines sell. Each item stands on the ground and has the scale of <see cref="Finds"/>.
/// </summary>
static class Groceries
{
    /// <summary>
    /// Number of faces round most turned shapes here. A body and its label need the same number:
    /// the middle of a face lies at cos(π/14), about 0.975 of the radius, so a stripe of radius
    /// 0.0456 is only 0.0445 out there and would sink into a rounder can of radius 0.045.
    /// </summary>
    const int Sides = 14;

    /// <summary>
    /// Keys must match in case. A repeated key would replace the earlier entry without an error,
    /// because the initializer assigns through the indexer.
    /// </summary>
    internal static readonly Dictionary<string, Action<Shaper>> Models = new()
    {
        ["OrangeSoda"] = static s => DrawCan(s, 0xF08A3C, Paints.Cream), ["LemonSoda"] = static s => DrawCan(s, 0xF2CE4B, 0x4F8A45),
        ["Cola"] = static s => DrawCan(s, 0xA8322C, Paints.Trim), ["GingerBeer"] = static s => DrawCan(s, 0x2F6F73, Paints.Marigold),
        ["IcedTea"] = static s => DrawBottle(s, 0xB5652B, 0x8DB44E), ["OrangeJuice"] = DrawJuice,
        ["Milk"] = DrawMilk, ["Apple"] = DrawApple, ["Orange"] = DrawOrange, ["Bananas"] = DrawBananas, ["Melon"] = DrawMelon,
        ["Loaf"] = DrawLoaf, ["Baguette"] = DrawBaguette, ["Cheese"] = DrawCheese, ["Sandwich"] = DrawSandwich, ["RiceBall"] = DrawRiceBall,
        ["Doughnut"] = DrawDoughnut, ["Cake"] = DrawCake,
        ["Biscuits"] = DrawBiscuits,
        ["Cereal"] = static s => DrawBox(s, new Vector3(0.17f, 0.25f, 0.06f), Paints.Marigold, Paints.Coral),
        ["Jam"] = static s => DrawJar(s, 0xB3243B, Paints.Cream), ["Honey"] = static s => DrawJar(s, 0xE9A426, Paints.Marigold),
        ["Soup"] = static s => DrawTin(s, 0xC2483F), ["Sardines"] = DrawSardines,
        ["Peanuts"] = static s => DrawBag(s, Paints.Coral, 0xC08D5E, (-0.014f, 0.1f, 0.019f), (0.012f, 0.118f, 0.017f)),
        ["Crisps"] = static s => DrawBag(s, 0x3F7FA8, 0xF2CE4B, (-0.018f, 0.098f, 0.017f), (0.018f, 0.1f, 0.018f), (0, 0.124f, 0.019f)),
        ["RepairKit"] = DrawRepairKit,
    };

    static void DrawCan(Shaper s, int color, int stripe)
    {
        // Pairs are (radius, height). The two metal ends leave the wall from 0.014 to 0.146 open,
        // and the painted part starts and stops at those same points, so no gap shows.
        s.With(0xC9D0D6, SurfaceKind.Metal).Lathe(default, Sides, (0, 0), (0.035f, 0), (0.045f, 0.014f))
            .Lathe(default, Sides, (0.045f, 0.146f), (0.036f, 0.162f), (0.036f, 0.166f), (0.032f, 0.16f), (0, 0.16f));
        s.With(color).Lathe(default, Sides, (0.045f, 0.014f), (0.045f, 0.146f));
        s.With(stripe).Lathe(default, Sides, (0.0456f, 0.055f), (0.0456f, 0.075f))
            .Lathe(default, Sides, (0.0456f, 0.085f), (0.0456f, 0.115f));
        s.With(0x9AA3AB, SurfaceKind.Metal).Box(new Vector3(0, 0.164f, 0.012f), new Vector3(0.016f, 0.003f, 0.03f));
    }

    static void DrawBottle(Shaper s, int content, int label)
    {
        s.With(content).Lathe(default, Sides, (0, 0), (0.042f, 0), (0.046f, 0.12f), (0.04f, 0.16f), (0.018f, 0.205f), (0.018f, 0.23f));
        s.With(label).Lathe(default, Sides, (0.0472f, 0.045f), (0.0472f, 0.11f));
        s.With(Paints.Coral).Lathe(default, Sides, (0.021f, 0.218f), (0.021f, 0.243f), (0, 0.243f));
    }

    static void DrawJuice(Shaper s)
    {
        DrawBottle(s, 0xF2A03D, Paints.Trim);
        // The disc ends at 0.049, just beyond the label radius of 0.0472 in DrawBottle; a wider
        // label there would hide it.
        s.With(0xF08A3C).Tube(10, 0.024f, 0.024f, new Vector3(0, 0.078f, 0.03f), new Vector3(0, 0.078f, 0.049f));
        s.With(0x6E9C46).Box(new Vector3(0.012f, 0.106f, 0.045f), new Vector3(0.02f, 0.01f, 0.008f));
    }

    static void DrawMilk(Shaper s)
    {
        // The gable keeps its width but narrows in depth to 0.09 × 0.12 = 0.0108, which matches
        // the fin of depth 0.01 on top.
        s.With(Paints.Trim).Box(new Vector3(0, 0.08f, 0), new Vector3(0.09f, 0.16f, 0.09f), 0.004f)
            .Box(new Vector3(0, 0.183f, 0), new Vector3(0.09f, 0.045f, 0.09f), 0, new Vector2(1, 0.12f))
            .Box(new Vector3(0, 0.215f, 0), new Vector3(0.09f, 0.024f, 0.01f));
        s.With(0x3F7FA8).Box(new Vector3(0, 0.05f, 0), new Vector3(0.093f, 0.05f, 0.093f), 0.003f);
    }

    static void DrawApple(Shaper s)
    {
        // The profile dips from 0.1 to 0.088 in the middle, and the stalk starts at 0.086, so its
        // lower end stays hidden in the fruit.
        s.With(0xC73A32).Lathe(default, Sides, (0, 0.008f), (0.025f, 0), (0.05f, 0.025f), (0.057f, 0.055f), (0.045f, 0.09f),
            (0.02f, 0.1f), (0, 0.088f));
        s.With(0x6E4B3A).Tube(5, 0.004f, 0.003f, new Vector3(0, 0.086f, 0), new Vector3(0.008f, 0.122f, 0));
        s.With(0x6E9C46).Sheet(new Vector3(0.006f, 0.11f, 0), new Vector3(0.024f, 0.124f, -0.012f), new Vector3(0.042f, 0.118f, 0),
            new Vector3(0.024f, 0.112f, 0.012f));
    }

    static void DrawOrange(Shaper s)
    {
        s.With(0xF08A3C).Lathe(default, Sides, (0, 0), (0.03f, 0.006f), (0.053f, 0.03f), (0.058f, 0.055f), (0.05f, 0.084f),
            (0.025f, 0.104f), (0, 0.107f));
        s.With(0x6E9C46).Lathe(new Vector3(0, 0.104f, 0), 6, (0.01f, 0), (0, 0.006f));
    }

    static void DrawBananas(Shaper s)
    {
        // The bananas fan out at -0.36, -0.12, 0.12 and 0.36 radians. Each is three tubes, and
        // Part includes both its ends, so points 3 and 7 belong to two tubes and the joins meet.
        for (var i = 0; i < 4; i++)
        {
            var way = Vector3.Transform(Vector3.UnitX, Matrix4x4.CreateRotationY((i - 1.5f) * 0.24f));
            s.With(i % 2 == 0 ? 0xF2CE4B : 0xE9C23F).Tube(9, 0.009f, 0.023f, Part(0, 3)).Tube(9, 0.023f, 0.023f, Part(3, 7))
                .Tube(9, 0.023f, 0.007f, Part(7, 10));

            // The height follows a parabola that is lowest at point 5: 0.024 there, just over the
            // radius of 0.023, so the fruit rests on the ground. At point 0 it is 0.024 + 25 ×
            // 0.0021 = 0.0765.
            Vector3[] Part(int from, int to) => [.. Enumerable.Range(from, to - from + 1)
                .Select(at => way * (-0.1f + at * 0.021f) + new Vector3(0, 0.024f + (at - 5) * (at - 5) * 0.0021f, 0))];
        }
        s.With(0x7A6A3A).Box(new Vector3(-0.1f, 0.08f, 0), new Vector3(0.024f, 0.03f, 0.05f), 0.008f);
    }

    static void DrawMelon(Shaper s)
    {
        // Keep this even: colours alternate by index, so an odd number would put two equal stripes
        // together where the last slice meets the first.
        const int slices = 12;
        var outer = s.Place;
        for (var i = 0; i < slices; i++)
        {
            // Matrices apply from left to right, so the slice turns about the melon's own axis
            // before outer places it. Starting from outer keeps the turns from adding up.
            s.Place = Matrix4x4.CreateRotationY(i * MathF.Tau / slices) * outer;
            s.With(i % 2 == 0 ? 0x3F7A3C : 0x7DB055);
            for (var ring = 0; ring < 8; ring++)
            {
                Vector3 At(int side, int high)
                {
                    // Sides 0 and 1 lie at -15 and 15 degrees, so neighbouring slices share an
                    // edge. The second angle runs from 0.05 to π - 0.05, short of the poles, where
                    // a quad would shrink to a triangle.
                    var (angle, up) = ((side - 0.5f) * MathF.Tau / slices, 0.05f + high * (MathF.PI - 0.1f) / 8);
                    return new Vector3(MathF.Sin(up) * MathF.Cos(angle) * 0.12f, 0.105f - MathF.Cos(up) * 0.105f,
                        MathF.Sin(up) * MathF.Sin(angle) * 0.12f);
                }
                s.Quad(At(1, ring), At(1, ring + 1), At(0, ring + 1), At(0, ring));
            }
        }
        s.Place = outer;
        s.With(0x6E4B3A).Tube(5, 0.006f, 0.004f, new Vector3(0, 0.2f, 0), new Vector3(0.015f, 0.235f, 0));
    }

    static void DrawLoaf(Shaper s)
    {
        s.With(0xC98A44).Box(new Vector3(0, 0.05f, 0), new Vector3(0.24f, 0.1f, 0.11f), 0.04f);
        s.With(0xF1D9A8);
        for (var i = -1; i <= 1; i++)
            s.Box(new Vector3(i * 0.06f, 0.098f, 0), new Vector3(0.014f, 0.008f, 0.075f), 0.003f);
    }

    static void DrawBaguette(Shaper s)
    {
        s.With(0xD79A50).Tube(9, 0.012f, 0.034f, new Vector3(-0.26f, 0.034f, 0), new Vector3(-0.2f, 0.034f, 0));
        s.Tube(9, 0.034f, 0.034f, new Vector3(-0.2f, 0.034f, 0), new Vector3(0.2f, 0.034f, 0));
        s.Tube(9, 0.034f, 0.012f, new Vector3(0.2f, 0.034f, 0), new Vector3(0.26f, 0.034f, 0));
        s.With(0xF1D9A8);
        for (var i = -2; i <= 2; i++)
            s.Box(new Vector3(i * 0.085f, 0.067f, 0), new Vector3(0.05f, 0.006f, 0.014f), 0.003f);
    }

    static void DrawCheese(Shaper s)
    {
        // The slab is 0.11 deep around z = 0, so its front is at 0.055, where the holes sit. They
        // must stay below the slope, whose height is (x + 0.1) × 0.425: 0.068 at x = 0.06.
        s.With(0xF2C14E).Slab([new(-0.1f, 0), new(0.1f, 0), new(0.1f, 0.085f)], 0.11f, 0.006f);
        s.With(0xD9A038);
        foreach (var (x, y) in new[] { (0.06f, 0.03f), (0.02f, 0.022f), (0.078f, 0.058f) })
            s.Box(new Vector3(x, y, 0.055f), new Vector3(0.018f, 0.016f, 0.004f), 0.007f);
    }

    static void DrawSandwich(Shaper s)
    {
        // Each layer starts where the one below ends, so a new thickness means moving the layers
        // above it. Three sides make the lathe a triangle, and a width over 1 lets the filling
        // stick out: 0.12 × 1.06 = 0.1272.
        foreach (var (y, high, color, wide) in new[]
            { (0, 0.024f, 0xE8C48A, 1f), (0.024f, 0.01f, 0x7DB055, 1.06f), (0.034f, 0.012f, 0xC73A32, 1), (0.046f, 0.01f, 0xF2CE4B, 1.04f),
                (0.056f, 0.024f, 0xE8C48A, 1) })
            s.With(color).Lathe(new Vector3(0, y, 0), 3, (0, 0), (0.12f * wide, 0), (0.12f * wide, high), (0, high));
    }

    static void DrawRiceBall(Shaper s)
    {
        s.With(Paints.Trim).Slab([new(-0.07f, 0), new(0.07f, 0), new(0.075f, 0.025f), new(0.02f, 0.115f), new(-0.02f, 0.115f),
            new(-0.075f, 0.025f)], 0.055f, 0.018f);
        s.With(0x26352E).Box(new Vector3(0, 0.03f, 0), new Vector3(0.062f, 0.064f, 0.06f), 0.004f);
    }

    static void DrawDoughnut(Shaper s)
    {
        s.With(0xD9A25E).Lathe(default, 20, (0.03f, 0.025f), (0.045f, 0), (0.075f, 0), (0.09f, 0.025f), (0.085f, 0.036f));
        s.With(0xE88BB0).Lathe(default, 20, (0.087f, 0.03f), (0.078f, 0.048f), (0.06f, 0.055f), (0.04f, 0.048f), (0.03f, 0.025f));
        for (var i = 0; i < 9; i++)
        {
            // Steps of 2.4 radians, close to the golden angle, scatter the sprinkles without
            // visible rows, while their distance switches between 0.056 and 0.068.
            var (sin, cos) = MathF.SinCos(i * 2.4f);
            s.With(i % 3 == 0 ? Paints.Trim : i % 3 == 1 ? Paints.Marigold : Paints.Teal)
                .Box(new Vector3(sin, 0, cos) * (0.056f + i % 2 * 0.012f) + new Vector3(0, 0.055f, 0), new Vector3(0.012f, 0.004f, 0.005f));
        }
    }

    static void DrawCake(Shaper s)
    {
        var outer = s.Place;
        foreach (var (y, high, color) in new[] { (0f, 0.03f, 0xE3B677), (0.03f, 0.012f, 0xC73A32), (0.042f, 0.03f, 0xE3B677),
            (0.072f, 0.018f, Paints.Cream) })
        {
            // A slab is thick along z, so it is laid flat, then raised by half its thickness, then
            // placed by outer. Raising it before the turn would shift it along z instead. The tip
            // at y = 0.1 ends up at z = -0.1.
            s.Place = Matrix4x4.CreateRotationX(-MathF.PI / 2) * Matrix4x4.CreateTranslation(0, y + high / 2, 0) * outer;
            s.With(color).Slab([new(-0.09f, -0.05f), new(0.09f, -0.05f), new(0, 0.1f)], high, 0.003f);
        }
        s.Place = outer;
        s.With(0xC73A32).Lathe(new Vector3(0, 0.088f, 0.02f), 9, (0, 0), (0.016f, 0.008f), (0.016f, 0.02f), (0, 0.03f));
    }

    static void DrawBox(Shaper s, Vector3 size, int color, int picture)
    {
        s.With(color).Box(new Vector3(0, size.Y / 2, 0), size);
        s.With(Paints.Cream).Box(new Vector3(0, size.Y * 0.76f, size.Z / 2), new Vector3(size.X * 0.78f, size.Y * 0.22f, 0.004f));
        s.With(picture).Box(new Vector3(0, size.Y * 0.36f, size.Z / 2), new Vector3(size.X * 0.62f, size.Y * 0.4f, 0.006f));
    }

    /// <summary>Draws a tray with a row of round biscuits.</summary>
    static void DrawBiscuits(Shaper s)
    {
        s.With(Paints.Teal).Box(new Vector3(0, 0.025f, 0), new Vector3(0.2f, 0.05f, 0.08f));
        s.With(Paints.Cream).Box(new Vector3(0, 0.025f, 0.04f), new Vector3(0.12f, 0.028f, 0.003f));
        for (var i = 0; i < 5; i++)
        {
            // Biscuits are 0.032 thick on a step of 0.036, which leaves gaps of 0.004 and centres
            // the row, from -0.088 to 0.088.
            var middle = new Vector3(-0.088f + i * 0.036f, 0.052f, 0);
            s.With(i % 2 == 0 ? 0xD9A25E : 0x7A4A2B).Tube(14, 0.036f, 0.036f, middle, middle + new Vector3(0.032f, 0, 0));
        }
    }

    static void DrawJar(Shaper s, int content, int lid)
    {
        s.With(content).Lathe(default, Sides, (0, 0), (0.042f, 0), (0.048f, 0.012f), (0.048f, 0.08f), (0.038f, 0.1f));
        s.With(Paints.Trim).Lathe(default, Sides, (0.0492f, 0.03f), (0.0492f, 0.066f));
        s.With(lid).Lathe(default, Sides, (0.043f, 0.096f), (0.043f, 0.118f), (0, 0.12f));
    }

    static void DrawTin(Shaper s, int color)
    {
        // The rim at 0.13 stands above the lid at 0.126. Wrapper and band use growing radii, so
        // each covers what is beneath it.
        s.With(0xC3CAD1, SurfaceKind.Metal).Lathe(default, Sides, (0, 0), (0.05f, 0), (0.05f, 0.13f), (0.045f, 0.126f), (0, 0.126f));
        s.With(color).Lathe(default, Sides, (0.0512f, 0.014f), (0.0512f, 0.116f));
        s.With(Paints.Trim).Lathe(default, Sides, (0.052f, 0.062f), (0.052f, 0.1f));
    }

    static void DrawSardines(Shaper s)
    {
        s.With(0xC3CAD1, SurfaceKind.Metal).Box(new Vector3(0, 0.02f, 0), new Vector3(0.17f, 0.04f, 0.11f), 0.018f);
        s.With(0x3F7FA8).Box(new Vector3(0, 0.04f, 0), new Vector3(0.14f, 0.004f, 0.08f));
        s.With(Paints.Trim).Lathe(new Vector3(0.02f, 0.042f, 0), 10, (0.024f, 0), (0, 0.002f));
        s.With(0x9AA3AB, SurfaceKind.Metal).Box(new Vector3(-0.055f, 0.045f, 0), new Vector3(0.03f, 0.004f, 0.022f));
    }

    /// <summary>Draws a bag with a picture of its content: discs, each with its place and radius.</summary>
    static void DrawBag(Shaper s, int color, int content, params ReadOnlySpan<(float X, float Y, float Radius)> discs)
    {
        s.With(color).Box(new Vector3(0, 0.1f, 0), new Vector3(0.15f, 0.17f, 0.07f), 0.03f)
            .Box(new Vector3(0, 0.195f, 0), new Vector3(0.15f, 0.022f, 0.012f))
            .Box(new Vector3(0, 0.012f, 0), new Vector3(0.15f, 0.024f, 0.012f));
        s.With(Paints.Trim).Box(new Vector3(0, 0.11f, 0.034f), new Vector3(0.1f, 0.08f, 0.008f));
        // Each disc ends 0.001 further forward than the one before, at 0.04, 0.041 and 0.042 for
        // three, so overlapping discs have no common plane. An empty list leaves a blank label.
        for (var i = 0; i < discs.Length; i++)
        {
            var (x, y, radius) = discs[i];
            s.With(content).Tube(10, radius, radius, new Vector3(x, y, 0.03f), new Vector3(x, y, 0.04f + i * 0.001f));
        }
    }

    static void DrawRepairKit(Shaper s)
    {
        s.With(Paints.Coral).Box(new Vector3(0, 0.06f, 0), new Vector3(0.3f, 0.12f, 0.14f), 0.012f);
        s.With(Paints.Metal, SurfaceKind.Metal).Box(new Vector3(0, 0.095f, 0), new Vector3(0.304f, 0.01f, 0.144f))
            .Tube(6, 0.008f, 0.008f, new Vector3(-0.07f, 0.12f, 0), new Vector3(-0.06f, 0.16f, 0), new Vector3(0.06f, 0.16f, 0),
                new Vector3(0.07f, 0.12f, 0));
        s.With(Paints.Cream).Box(new Vector3(0, 0.05f, 0.07f), new Vector3(0.09f, 0.05f, 0.005f), 0.002f);
    }
}
