/*
 * Models things for yards and parks from simple shapes around an origin on the ground, with y up.
 * All ties the drawing methods to colliders, materials and level distances; Prop.Make passes a
 * method a new Shaper and a Detail and turns the result into a mesh. With sets the paint for the
 * shapes that follow, so the order of calls decides what gets which colour. Coarser levels save
 * work with fewer sides, fewer tufts or square edges.
 */
namespace City.Props;

/// <summary>Draws the things in yards and parks.</summary>
static class Garden
{
    internal const float HedgeLength = 6;

    /// <summary>
    /// Solid.Whole makes Prop use the bounding box of the Middle mesh as collider, so a change to
    /// what is drawn at Middle also changes what bodies bump into. Null lets them pass, as under
    /// the pavilion's roof, where one box would fill the space between the posts.
    /// </summary>
    internal static readonly Prop[] All =
    [
        new("Meadow", DrawMeadow, null, null, 25, 85),
        new("Hedge", DrawHedge, Solid.Whole, null, 25, 130),
        new("Washing", DrawWashing, null, null, 30, 90),
        new("Shed", DrawShed, Solid.Whole, SurfaceTags.Wood, 30, 120),
        new("Sandpit", DrawSandpit, Solid.Whole, null, 30, 100),
        new("Swing", DrawSwing, null, null, 30, 100),
        new("Pavilion", DrawPavilion, null, null, 45, 120, 300),
    ];

    static float Round(Detail detail, float radius) => detail == Detail.Near ? radius : 0;

    /// <summary>Draws long grass with flowers.</summary>
    static void DrawMeadow(Shaper s, Detail detail)
    {
        // Near and Middle take the same random numbers in the same order for each tuft, so the
        // first eight tufts keep their colours and heights when the level changes. An extra random
        // call at one level would break that.
        var random = Seeds.For(3);
        var count = detail == Detail.Near ? 16 : 8;
        for (var i = 0; i < count; i++)
        {
            // Steps of 2.4 radians, about 137.5 degrees, keep the tufts from lining up, and the
            // square root spreads them evenly over the area. Tuft 4 stands 0.3 + 2.2 * 0.5 = 1.4 m
            // from the middle. The divisor is 16 even for eight tufts, so that they stay in place
            // between levels.
            var (sin, cos) = MathF.SinCos(i * 2.4f);
            var foot = new Vector3(sin, 0, cos) * (0.3f + 2.2f * MathF.Sqrt(i / 16f));
            s.With(random.Pick(0x7DA650, 0x8FB85C, 0x86AF54), SurfaceKind.Leaves);
            for (var blade = 0; blade < 3; blade++)
            {
                var lean = new Vector3(MathF.Sin(i + blade * 2.1f), 0, MathF.Cos(i + blade * 2.1f)) * 0.13f;
                var side = new Vector3(lean.Z, 0, -lean.X) * 0.4f;
                var tip = foot + lean * 1.6f + new Vector3(0, random.Between(0.16f, 0.3f), 0);
                s.Triangle(foot - side, tip, foot + side).Triangle(foot + side, tip, foot - side);
            }
            if (i % 2 == 0)
                s.With(random.Pick(Paints.Trim, Paints.Marigold, Paints.Coral, Paints.Trim))
                    .Lathe(foot + new Vector3(0.05f, 0.2f, 0), 5, (0, 0), (0.07f, 0.05f), (0, 0.07f));
        }
    }

    static void DrawHedge(Shaper s, Detail detail) =>
        s.With(0x6F9F4C, SurfaceKind.Leaves)
        .Box(new Vector3(0, 0.55f, 0), new Vector3(0.7f, 1.1f, HedgeLength), Round(detail, 0.2f), open: true);

    /// <summary>Draws a washing line. Slot 1 is the colour of some of the clothes.</summary>
    static void DrawWashing(Shaper s, Detail detail)
    {
        const float half = 2.2f, height = 1.9f;
        s.With(Paints.Metal);
        foreach (var x in new[] { -half, half })
            s.Box(new Vector3(x, 1, 0), new Vector3(0.08f, 2, 0.08f), open: true)
                .Box(new Vector3(x, 1.95f, 0), new Vector3(0.07f, 0.07f, 1.1f));
        foreach (var (z, from) in new[] { (-0.45f, -1.9f), (0.45f, -1.5f) })
        {
            s.With(Paints.Metal).Box(new Vector3(0, 1.97f, z), new Vector3(half * 2, 0.02f, 0.02f));
            var x = from;
            foreach (var (width, length, color) in new[]
                { (0.9f, 1.2f, Paints.Trim), (0.5f, 0.7f, 0), (0.5f, 0.75f, Paints.Marigold), (0.7f, 1.0f, 0xA3BECB) })
            {
                // Colour 0 marks the garment that takes slot 1, so black can't be a plain colour
                // in this list.
                if (color == 0)
                    s.With(new Color32(255, 255, 255), slot: 1);
                else
                    s.With(color);
                s.Sheet(new Vector3(x, height - length, z + 0.06f), new Vector3(x, height + 0.07f, z),
                    new Vector3(x + width, height + 0.07f, z), new Vector3(x + width, height - length, z + 0.03f));
                x += width + 0.18f;
            }
        }
    }

    /// <summary>Draws a shed whose door faces z. Slot 1 is the colour of its boards.</summary>
    static void DrawShed(Shaper s, Detail detail)
    {
        const float half = 1.3f, deep = 1, wall = 2, ridge = 2.8f, over = 0.2f;
        var white = new Color32(255, 255, 255);
        s.With(white, slot: 1).Box(new Vector3(0, wall / 2, 0), new Vector3(half * 2, wall, deep * 2), open: true);
        // Applying way to both x and z turns the gable by half a circle instead of mirroring it,
        // so both triangles keep an order of corners that faces outwards.
        foreach (var way in new[] { -1, 1 })
            s.Triangle(new Vector3(-half * way, wall, deep * way), new Vector3(half * way, wall, deep * way),
                new Vector3(0, ridge, deep * way));
        s.With(0x6A6F7C);
        // The eaves lie 0.1 below the top of the wall but 0.2 further out. Right above the wall,
        // at x = 1.3, the roof is still about 2.03 high and clears it.
        foreach (var side in new[] { -1, 1 })
            s.Sheet(new Vector3(side * (half + over), wall - 0.1f, -deep - over), new Vector3(0, ridge + 0.05f, -deep - over),
                new Vector3(0, ridge + 0.05f, deep + over), new Vector3(side * (half + over), wall - 0.1f, deep + over));
        s.With(Paints.Trim).Box(new Vector3(0.3f, 0.9f, deep), new Vector3(0.9f, 1.8f, 0.06f));
        s.With(Paints.Glass, SurfaceKind.Glass).Box(new Vector3(-0.7f, 1.3f, deep), new Vector3(0.5f, 0.5f, 0.05f));
    }

    static void DrawSandpit(Shaper s, Detail detail)
    {
        const float half = 1.7f;
        s.With(0xF0D9A8).Box(new Vector3(0, 0.08f, 0), new Vector3(half * 2, 0.16f, half * 2), open: true);
        s.With(Paints.Wood);
        // The boards along z are longer by one board's width and those along x shorter by it, so
        // they meet at 1.575 and don't overlap in the corners.
        foreach (var side in new[] { -half, half })
            s.Box(new Vector3(side, 0.14f, 0), new Vector3(0.25f, 0.28f, half * 2 + 0.25f), Round(detail, 0.04f), open: true)
                .Box(new Vector3(0, 0.14f, side), new Vector3(half * 2 - 0.25f, 0.28f, 0.25f), Round(detail, 0.04f), open: true);
        var sides = detail == Detail.Near ? 10 : 5;
        s.With(0xE8CD96).Lathe(new Vector3(0.5f, 0.16f, 0.4f), sides, (0.6f, 0), (0.15f, 0.32f), (0, 0.34f));
        s.With(Paints.Coral).Lathe(new Vector3(-0.7f, 0.16f, -0.5f), sides, (0.11f, 0), (0.15f, 0.24f)).With(Paints.Teal)
            .Lathe(new Vector3(-0.2f, 0.16f, -0.9f), sides, (0.2f, 0), (0.2f, 0.1f), (0, 0.12f));
    }

    /// <summary>Draws a swing along x: two seats between slanting legs.</summary>
    static void DrawSwing(Shaper s, Detail detail)
    {
        const float half = 1.7f, height = 2.3f;
        var sides = detail == Detail.Near ? 6 : 3;
        s.With(Paints.Coral);
        foreach (var x in new[] { -half, half })
            foreach (var z in new[] { -0.8f, 0.8f })
                s.Tube(sides, 0.06f, 0.05f, new Vector3(x, 0, z), new Vector3(x, height, 0));
        s.Tube(sides, 0.06f, 0.06f, new Vector3(-half, height, 0), new Vector3(half, height, 0));
        foreach (var x in new[] { -0.75f, 0.75f })
        {
            s.With(Paints.Metal);
            // The ropes reach from the seat at 0.5 to the bar at 2.3. These numbers are written
            // out, so they must follow a change of height.
            foreach (var rope in new[] { -0.22f, 0.22f })
                s.Box(new Vector3(x + rope, 1.4f, 0), new Vector3(0.025f, 1.8f, 0.025f));
            s.With(Paints.Marigold).Box(new Vector3(x, 0.5f, 0), new Vector3(0.52f, 0.05f, 0.24f), Round(detail, 0.015f));
        }
    }

    /// <summary>Draws a pavilion: a round roof on posts, without a floor of its own.</summary>
    static void DrawPavilion(Shaper s, Detail detail)
    {
        const int posts = 8;
        const float radius = 3.6f, height = 3.1f;
        var sides = detail == Detail.Near ? 16 : 8;
        s.With(Paints.Trim);
        for (var i = 0; i < posts; i++)
        {
            // The half step puts posts at 22.5 degrees, 67.5 degrees and so on, which leaves the
            // ways in along x and z open.
            var (sin, cos) = MathF.SinCos(MathF.Tau * (i + 0.5f) / posts);
            s.Lathe(new Vector3(sin * radius, 0, cos * radius), detail == Detail.Near ? 8 : 4, (0.16f, 0), (0.16f, 0.3f), (0.09f, 0.4f),
                (0.09f, height));
        }
        // The beam takes two profiles: the first rises along the outside, the second runs down the
        // inside and then outwards, which turns its faces inwards and down.
        s.Lathe(default, sides, (radius + 0.15f, height - 0.35f), (radius + 0.15f, height + 0.05f))
            .Lathe(default, sides, (radius - 0.1f, height + 0.05f), (radius - 0.1f, height - 0.35f), (radius + 0.15f, height - 0.35f));
        s.With(Paints.Coral).Lathe(default, sides, (radius + 0.75f, height - 0.05f), (radius * 0.55f, height + 1.0f),
            (0.35f, height + 1.6f), (0.3f, height + 2.1f), (0, height + 2.6f));
        s.With(0xC9BFAE).Lathe(default, sides, (0, height + 0.9f), (radius + 0.75f, height - 0.05f));
    }
}
