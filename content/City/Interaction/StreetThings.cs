namespace City.Interaction;

/// <summary>Draws things in the street that players look through or play with. The player stands before them at +z.</summary>
static class StreetThings
{
    /// <summary>Draws a telescope on a foot. Its eyepiece points to the player.</summary>
    internal static void DrawTelescope(Shaper s)
    {
        s.With(0x3F6F78).Lathe(default, 16, (0.2f, 0), (0.2f, 0.04f), (0.07f, 0.12f), (0.055f, 1.16f), (0.09f, 1.2f), (0, 1.22f));
        s.With(Paints.Marigold, SurfaceKind.Metal).Box(new Vector3(0, 1.3f, 0), new Vector3(0.06f, 0.2f, 0.08f), 0.015f);
        s.With(0x3F6F78).Tube(14, 0.09f, 0.105f, new Vector3(0, 1.43f, 0.2f), new Vector3(0, 1.49f, -0.42f));
        s.With(Paints.Marigold, SurfaceKind.Metal).Tube(14, 0.045f, 0.09f, new Vector3(0, 1.405f, 0.36f), new Vector3(0, 1.43f, 0.2f))
            .Tube(14, 0.118f, 0.118f, new Vector3(0, 1.487f, -0.38f), new Vector3(0, 1.495f, -0.46f));
        s.With(0x1E2A33, SurfaceKind.Glass).Tube(12, 0.1f, 0.02f, new Vector3(0, 1.4955f, -0.461f), new Vector3(0, 1.496f, -0.468f));
        s.With(Paints.Trim).Box(new Vector3(0, 1, 0.075f), new Vector3(0.11f, 0.16f, 0.02f), 0.006f);
    }

    internal static void DrawStump(Shaper s)
    {
        s.With(0x8B7A6B).Lathe(default, 9, (0.3f, 0), (0.2f, 0.12f), (0.17f, 0.3f));
        s.With(0xD9B98A).Lathe(new Vector3(0, 0.3f, 0), 9, (0.17f, 0), (0, 0.015f));
    }

    /// <summary>Draws the part of a dead tree that falls when the tree is felled. Its origin is at the break.</summary>
    internal static void DrawDeadTree(Shaper s)
    {
        s.With(0x93836F).Tube(8, 0.17f, 0.09f, default, new Vector3(0.05f, 1.3f, 0), new Vector3(-0.03f, 2.6f, 0.05f),
            new Vector3(0.06f, 3.4f, 0));
        foreach (var (height, turn, length) in new[] { (1.5f, 40f, 1f), (1.9f, 170f, 1.2f), (2.3f, 280f, 0.9f), (2.7f, 70f, 0.8f),
            (3, 210f, 0.7f) })
        {
            var (sin, cos) = MathF.SinCos(turn * Angles.ToRadians);
            var way = new Vector3(sin, 0, cos);
            var foot = new Vector3(0, height, 0);
            s.Tube(5, 0.05f, 0.016f, foot, foot + way * length * 0.6f + Vector3.UnitY * length * 0.35f,
                foot + way * length + Vector3.UnitY * length);
        }
    }

    /// <summary>Draws a notice board under a small roof, with many papers.</summary>
    internal static void DrawNoticeBoard(Shaper s)
    {
        s.With(0x8A5F3C);
        foreach (var x in new[] { -0.6f, 0.6f })
            s.Box(new Vector3(x, 0.95f, 0), new Vector3(0.09f, 1.9f, 0.09f), 0.012f);
        s.Box(new Vector3(0, 1.35f, 0), new Vector3(1.16f, 0.92f, 0.05f), 0.01f);
        s.With(0xD9BE8F).Box(new Vector3(0, 1.35f, 0.026f), new Vector3(1.06f, 0.82f, 0.012f));
        s.With(Paints.Teal).Box(new Vector3(0, 1.93f, 0), new Vector3(1.5f, 0.09f, 0.36f), 0.01f, new Vector2(1, 0.3f));
        var random = Seeds.For(91, 2);
        for (var i = 0; i < 8; i++)
        {
            var at = new Vector3((i % 4 - 1.5f) * 0.25f + random.Between(-0.02f, 0.02f),
                1.54f - i / 4 * 0.38f + random.Between(-0.03f, 0.03f), 0.034f);
            s.With(random.Pick(Paints.Trim, 0xF7E3B0, 0xCFE3E6, 0xF5C9B8)).Box(at, new Vector3(0.2f, random.Between(0.24f, 0.32f), 0.004f));
            s.With(Paints.Coral, SurfaceKind.Metal).Box(at + new Vector3(0, 0.1f, 0.005f), new Vector3(0.018f, 0.018f, 0.012f), 0.006f);
        }
    }

    /// <summary>Draws a buoy, whose origin is on the water.</summary>
    internal static void DrawBuoy(Shaper s)
    {
        s.With(Paints.Coral).Lathe(new Vector3(0, -0.5f, 0), 16, (0.5f, 0), (0.95f, 0.35f), (0.95f, 0.75f), (0.7f, 0.95f),
            (0.32f, 1), (0.2f, 2.3f));
        s.With(Paints.Trim).Lathe(new Vector3(0, 1.05f, 0), 16, (0.29f, 0), (0.25f, 0.35f));
        s.With(Paints.LampLight, SurfaceKind.Lamp).Lathe(new Vector3(0, 1.8f, 0), 12, (0.16f, 0), (0.2f, 0.08f), (0.16f, 0.3f), (0, 0.4f));
    }

    /// <summary>
    /// Draws a lemonade stand with a parasol, a jar and a box of lemons. The seller stands behind it, and the goods in the middle.
    /// </summary>
    internal static void DrawLemonadeStand(Shaper s)
    {
        // The parasol is above the camera behind the player.
        const float top = 0.92f, pole = 2.75f;
        s.With(0xB98A5A).Box(new(0, top - 0.03f, 0), new(1.6f, 0.06f, 0.6f), 0.01f);
        for (var i = 0; i < 6; i++)
            s.With(i % 2 == 0 ? Paints.Marigold : Paints.Trim)
                .Box(new(-0.625f + i * 0.25f, top / 2 - 0.03f, 0), new(0.25f, top - 0.06f, 0.46f));
        s.With(Paints.Trim).Box(new(0, 0.52f, 0.24f), new(1.14f, 0.3f, 0.03f), 0.01f);
        s.With(Paints.Coral).Letters("LEMONADE", new(0, 0.52f, 0.262f), -Vector3.UnitX, Vector3.UnitY, 0.15f);
        s.With(Paints.Trim, SurfaceKind.Metal).Tube(8, 0.025f, 0.025f, new(-0.68f, 0, -0.14f), new(-0.68f, pole, -0.14f));
        for (var i = 0; i < 8; i++)
        {
            var (from, to) = (i * MathF.Tau / 8, (i + 1) * MathF.Tau / 8);
            var tip = new Vector3(-0.3f, pole + 0.1f, 0);
            var left = tip + new Vector3(MathF.Sin(from), -0.36f, MathF.Cos(from)) * new Vector3(1.15f, 1, 1.15f);
            var right = tip + new Vector3(MathF.Sin(to), -0.36f, MathF.Cos(to)) * new Vector3(1.15f, 1, 1.15f);
            s.With(i % 2 == 0 ? Paints.Marigold : Paints.Trim).Triangle(tip, left, right).Triangle(tip, right, left);
        }
        s.With(0xF2D65C).Lathe(new(-0.45f, top, 0), 14, (0.13f, 0), (0.14f, 0.05f), (0.14f, 0.24f), (0, 0.25f));
        s.With(0xD7E9EA, SurfaceKind.Glass).Lathe(new(-0.45f, top + 0.25f, 0), 14, (0.14f, 0), (0.1f, 0.08f), (0.11f, 0.1f), (0, 0.11f));
        s.With(0x8A5F3C).Box(new(0.56f, top + 0.06f, -0.04f), new(0.36f, 0.12f, 0.3f), 0.01f);
        for (var i = 0; i < 6; i++)
            s.With(0xF5D130).Lathe(new(0.46f + i % 3 * 0.1f, top + 0.1f, -0.11f + i / 3 * 0.13f), 8, (0, 0), (0.045f, 0.03f),
                (0.045f, 0.06f), (0, 0.09f));
    }

    /// <summary>Draws an easel with a picture of a tree, which faces the painter.</summary>
    internal static void DrawEasel(Shaper s)
    {
        s.With(0xB98A5A);
        foreach (var x in new[] { -0.36f, 0.36f })
            s.Tube(6, 0.022f, 0.022f, new(x, 0, 0.14f), new(x * 0.2f, 1.75f, -0.06f));
        s.Tube(6, 0.022f, 0.022f, new(0, 0, -0.5f), new(0, 1.7f, -0.06f)).Box(new(0, 0.78f, 0.06f), new(0.72f, 0.04f, 0.1f), 0.008f);
        s.With(Paints.Trim).Box(new(0, 1.18f, 0.05f), new(0.62f, 0.76f, 0.03f), 0.004f);
        s.With(0xBFE0EA).Box(new(0, 1.3f, 0.067f), new(0.56f, 0.46f, 0.004f));
        s.With(0x9CC765).Box(new(0, 0.96f, 0.067f), new(0.56f, 0.24f, 0.004f));
        s.With(0x7A5238).Box(new(0.03f, 1.06f, 0.071f), new(0.05f, 0.28f, 0.004f));
        s.With(0x5E9A45).Box(new(0.03f, 1.3f, 0.073f), new(0.36f, 0.26f, 0.004f)).Box(new(0.03f, 1.4f, 0.073f), new(0.22f, 0.14f, 0.004f));
        // The painter's model: a small figure in the picture.
        s.With(0xE5672E).Box(new(0.085f, 1.04f, 0.07f), new(0.04f, 0.15f, 0.002f));
    }

    internal static void DrawGatePost(Shaper s)
    {
        s.With(Paints.Marigold, SurfaceKind.Metal).Box(new Vector3(0, 0.55f, 0), new Vector3(0.3f, 1.1f, 0.26f), 0.03f);
        s.With(0x23262D).Box(new Vector3(0, 0.86f, 0.135f), new Vector3(0.14f, 0.14f, 0.02f), 0.01f);
    }

    /// <summary>Draws the red and white arm of a barrier, with a counterweight behind the post. Its origin is at the hinge.</summary>
    internal static void DrawBoom(Shaper s)
    {
        const float stripe = 0.46f;
        for (var i = 0; i < 6; i++)
            s.With(i % 2 == 0 ? Paints.Trim : Paints.Coral)
                .Box(new Vector3(stripe * (i + 0.5f), 0, 0), new Vector3(stripe, 0.09f, 0.05f), 0.008f);
        s.With(0x23262D).Box(new Vector3(-0.3f, 0, 0), new Vector3(0.3f, 0.2f, 0.12f), 0.02f);
    }

    internal static void DrawKnob(Shaper s) => s.With(Paints.Marigold, SurfaceKind.Metal)
        .Box(default, new Vector3(0.15f, 0.15f, 0.04f), 0.06f).Box(new Vector3(0, 0, 0.03f), new Vector3(0.17f, 0.035f, 0.035f), 0.012f);

    /// <summary>Draws a capsule machine: a glass ball full of capsules, on a red case with a knob.</summary>
    internal static void DrawCapsuleMachine(Shaper s)
    {
        s.With(Paints.Coral).Box(new Vector3(0, 0.42f, 0), new Vector3(0.56f, 0.84f, 0.46f), 0.05f);
        s.With(Paints.Trim).Box(new Vector3(0, 0.57f, 0.235f), new Vector3(0.4f, 0.36f, 0.02f), 0.02f);
        s.With(0x23262D).Box(new Vector3(0, 0.19f, 0.235f), new Vector3(0.24f, 0.18f, 0.03f), 0.02f);
        s.With(Paints.Coral).Lathe(new Vector3(0, 0.84f, 0), 20, (0.22f, 0), (0.24f, 0.05f), (0.17f, 0.08f));
        var random = Seeds.For(77, 3);
        for (var i = 0; i < 30; i++)
        {
            var (sin, cos) = MathF.SinCos(i * 2.4f);
            var away = 0.17f * MathF.Sqrt((i % 10 + 0.5f) / 10);
            s.With(random.Pick(Paints.Coral, Paints.Marigold, Paints.Teal, 0xE88BB0, 0x8DB44E, Paints.Trim))
                .Lathe(new Vector3(sin * away, 0.93f + i / 10 * 0.085f, cos * away), 7, (0, 0), (0.043f, 0.043f), (0, 0.086f));
        }
        s.With(0xD7E9EA, SurfaceKind.Glass);
        foreach (var x in new[] { -0.24f, 0.24f })
            foreach (var z in new[] { -0.19f, 0.19f })
                s.Tube(5, 0.012f, 0.012f, new Vector3(x, 0.86f, z), new Vector3(x, 1.32f, z));
        s.With(Paints.Coral).Lathe(new Vector3(0, 1.31f, 0), 20, (0.3f, 0), (0.3f, 0.04f), (0.2f, 0.11f), (0.05f, 0.14f), (0, 0.19f));
    }

    /// <summary>
    /// Draws the frame at the kerb in which players change the parts of their car. x leads to the pavement, z in the direction of the
    /// traffic. Lamps hang above it; tools and tyres stand beside it.
    /// </summary>
    internal static void DrawCraftFrame(Shaper s)
    {
        const float kerb = 0.15f, post = 1.85f, street = -1.05f, high = 2.95f, deep = 1.5f;
        s.With(Paints.Marigold);
        foreach (var side in new[] { -1, 1 })
            s.Box(new(side * 1.02f, 0.012f, 0), new(0.1f, 0.012f, 5.4f)).Box(new(0, 0.012f, side * 2.65f), new(2.14f, 0.012f, 0.1f));
        foreach (var z in new[] { -deep, deep })
        {
            s.With(Paints.Teal, SurfaceKind.Metal).Box(new(post, high / 2, z), new(0.14f, high, 0.14f), 0.02f)
                .Box(new((post + street) / 2, high, z), new(post - street + 0.14f, 0.12f, 0.12f), 0.02f)
                .Tube(6, 0.035f, 0.035f, new(post, high - 0.8f, z), new(post - 0.8f, high, z));
            s.With(Paints.LampLight, SurfaceKind.Lamp, glow: 200).Box(new(0, high - 0.08f, z), new(1.3f, 0.04f, 0.07f));
        }
        s.With(Paints.Coral, SurfaceKind.Metal).Box(new(street, high, 0), new(0.1f, 0.34f, deep * 2 + 0.12f), 0.02f);
        s.With(Paints.Trim, SurfaceKind.Lamp, glow: 90)
            .Letters("TUNE-UP", new(street - 0.055f, high, 0), -Vector3.UnitZ, Vector3.UnitY, 0.2f);
        // The tool cabinet.
        s.With(Paints.Coral).Box(new(post, kerb + 0.45f, 0.35f), new(0.44f, 0.86f, 1.3f), 0.03f);
        s.With(Paints.Metal, SurfaceKind.Metal).Box(new(post, kerb + 0.9f, 0.35f), new(0.5f, 0.05f, 1.4f), 0.01f);
        s.With(Paints.Trim);
        for (var drawer = 0; drawer < 3; drawer++)
            s.Box(new(post - 0.225f, kerb + 0.2f + drawer * 0.25f, 0.35f), new(0.015f, 0.03f, 0.9f));
        s.With(0x2A2D33);
        for (var tyre = 0; tyre < 4; tyre++)
            s.Lathe(new(post, kerb + tyre * 0.21f, -0.85f), 16, (0.18f, 0), (0.3f, 0.01f), (0.33f, 0.06f), (0.33f, 0.14f), (0.3f, 0.19f),
                (0.18f, 0.2f), (0.18f, 0));
    }
}
