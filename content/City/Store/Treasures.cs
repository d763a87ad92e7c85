namespace City.Store;

/// <summary>
/// Makes the models of the goods that players take from the department store. Each stands on the ground and is larger than life.
/// </summary>
public sealed class Treasures : IRecipe
{
    const int Sides = 16, Gold = 0xE9B93F, Silver = 0xCBD3DA, Leather = 0x8A4B32;

    static readonly Dictionary<string, Action<Shaper>> models = new()
    {
        ["SilkScarf"] = DrawScarf,
        ["Perfume"] = DrawPerfume,
        ["Lipsticks"] = DrawLipsticks,
        ["Wallet"] = DrawWallet,
        ["Sunglasses"] = DrawSunglasses,
        ["Runners"] = DrawRunners,
        ["Handbag"] = DrawHandbag,
        ["Truffles"] = DrawTruffles,
        ["Headphones"] = DrawHeadphones,
        ["Camera"] = DrawCamera,
        ["Wristwatch"] = DrawWristwatch,
        ["OldWine"] = DrawWine,
        ["Whisky"] = DrawWhisky,
        ["Cigars"] = DrawCigars,
        ["ChinaVase"] = DrawVase,
        ["RecordPlayer"] = DrawRecordPlayer,
        ["Console"] = DrawConsole,
        ["SignedBall"] = DrawBall,
        ["FurHat"] = DrawFurHat,
        ["Cutlery"] = DrawCutlery,
        ["Pearls"] = DrawPearls,
        ["GoldRing"] = DrawRing,
        ["CutDiamond"] = DrawDiamond,
        ["GoldBar"] = DrawGoldBar,
        ["SmallPainting"] = DrawPainting,
        ["BronzeHorse"] = DrawHorse,
        ["JadeFrog"] = DrawFrog,
        ["TableClock"] = DrawClock,
        ["OldCoins"] = DrawCoins,
        ["Tiara"] = DrawTiara,
    };

    public void Make(IOutput output)
    {
        foreach (var (name, draw) in models)
        {
            var shaper = new Shaper();
            draw(shaper);
            output.AddMesh($"Items/{name}.mesh", shaper.ToMesh());
            output.AddText($"Items/{name}.prefab", new Vehicles.Node(name).With("MeshRenderer", ("Mesh", $"Items/{name}.mesh"))
                .Write(), "template");
        }
    }

    static Vector3 At(float x, float y, float z) => new(x, y, z);

    static void DrawScarf(Shaper s)
    {
        for (var i = 0; i < 4; i++)
            s.With(i % 2 == 0 ? Paints.Coral : Paints.Cream).Box(At(0, 0.012f + i * 0.022f, 0), At(0.26f, 0.02f, 0.2f), 0.01f);
    }

    static void DrawPerfume(Shaper s)
    {
        s.With(0xE7A9B6, SurfaceKind.Glass).Box(At(0, 0.075f, 0), At(0.12f, 0.15f, 0.06f), 0.015f);
        s.With(Gold, SurfaceKind.Metal).Lathe(At(0, 0.15f, 0), Sides, (0.022f, 0), (0.022f, 0.05f), (0.03f, 0.06f), (0, 0.09f));
    }

    static void DrawLipsticks(Shaper s)
    {
        s.With(0x2B2A33).Box(At(0, 0.02f, 0), At(0.26f, 0.04f, 0.14f), 0.01f);
        for (var i = 0; i < 6; i++)
            s.With(0x9C2331 + i * 0x0A0A08).Lathe(At(-0.1f + i * 0.04f, 0.04f, 0), 8, (0.012f, 0), (0.012f, 0.05f), (0, 0.07f));
    }

    static void DrawWallet(Shaper s) =>
        s.With(Leather).Box(At(0, 0.018f, 0), At(0.2f, 0.036f, 0.15f), 0.012f).With(Gold, SurfaceKind.Metal)
            .Box(At(0.08f, 0.037f, 0), At(0.02f, 0.004f, 0.03f));

    static void DrawSunglasses(Shaper s)
    {
        foreach (var side in new[] { -1, 1 })
        {
            s.With(0x20242B).Box(At(side * 0.055f, 0.035f, 0.004f), At(0.076f, 0.05f, 0.012f), 0.018f);
            s.With(0xC9762F).Box(At(side * 0.055f, 0.035f, 0), At(0.096f, 0.068f, 0.01f), 0.024f);
            s.Tube(5, 0.005f, 0.005f, At(side * 0.098f, 0.05f, 0), At(side * 0.1f, 0.045f, -0.13f));
        }
    }

    static void DrawRunners(Shaper s)
    {
        foreach (var side in new[] { -0.07f, 0.07f })
        {
            s.With(Paints.Trim).Box(At(side, 0.018f, 0), At(0.1f, 0.036f, 0.3f), 0.015f);
            s.With(Paints.Teal).Box(At(side, 0.07f, -0.01f), At(0.09f, 0.08f, 0.25f), 0.035f)
                .Box(At(side, 0.115f, -0.08f), At(0.085f, 0.08f, 0.1f), 0.03f);
            s.With(Paints.Coral).Box(At(side, 0.075f, 0.02f), At(0.096f, 0.016f, 0.16f));
        }
    }

    static void DrawHandbag(Shaper s)
    {
        s.With(0xA6402F).Box(At(0, 0.11f, 0), At(0.32f, 0.22f, 0.12f), 0.03f, new Vector2(0.86f, 0.7f));
        s.With(Gold, SurfaceKind.Metal).Box(At(0, 0.14f, 0.055f), At(0.05f, 0.035f, 0.02f), 0.006f);
        s.With(0x7C2F24).Tube(7, 0.01f, 0.01f, At(-0.09f, 0.21f, 0), At(-0.06f, 0.34f, 0), At(0.06f, 0.34f, 0), At(0.09f, 0.21f, 0));
    }

    static void DrawTruffles(Shaper s)
    {
        s.With(0x4A2A20).Box(At(0, 0.02f, 0), At(0.24f, 0.04f, 0.18f), 0.008f);
        for (var i = 0; i < 12; i++)
            s.With(i % 3 == 0 ? Paints.Cream : 0x6B3B2A)
                .Lathe(At(-0.08f + i % 4 * 0.053f, 0.038f, -0.05f + i / 4 * 0.05f), 8, (0.02f, 0), (0.02f, 0.016f), (0, 0.03f));
    }

    static void DrawHeadphones(Shaper s)
    {
        s.With(0x23272E).Tube(8, 0.014f, 0.014f, At(-0.11f, 0.07f, 0), At(-0.1f, 0.19f, 0), At(0, 0.25f, 0), At(0.1f, 0.19f, 0),
            At(0.11f, 0.07f, 0));
        foreach (var side in new[] { -1, 1 })
            s.With(Paints.Marigold).Box(At(side * 0.1f, 0.055f, 0), At(0.05f, 0.11f, 0.1f), 0.022f);
    }

    static void DrawCamera(Shaper s)
    {
        s.With(0x2A2E35).Box(At(0, 0.07f, 0), At(0.2f, 0.13f, 0.08f), 0.015f).Box(At(0, 0.145f, 0), At(0.07f, 0.04f, 0.06f), 0.012f);
        s.With(Silver, SurfaceKind.Metal).Box(At(0, 0.12f, 0.002f), At(0.202f, 0.02f, 0.084f));
        s.With(0x15181D).Tube(16, 0.045f, 0.045f, At(0, 0.065f, 0.04f), At(0, 0.065f, 0.11f));
        s.With(0x5D7F9C, SurfaceKind.Glass).Tube(12, 0.034f, 0.02f, At(0, 0.065f, 0.105f), At(0, 0.065f, 0.114f));
    }

    static void DrawWristwatch(Shaper s)
    {
        s.With(Leather).Tube(8, 0.016f, 0.016f, At(-0.05f, 0.02f, 0), At(-0.13f, 0.012f, 0))
            .Tube(8, 0.016f, 0.016f, At(0.05f, 0.02f, 0), At(0.13f, 0.012f, 0));
        s.With(Gold, SurfaceKind.Metal).Lathe(default, Sides, (0.05f, 0), (0.055f, 0.02f), (0.045f, 0.03f), (0, 0.03f));
        s.With(Paints.Trim).Lathe(default, Sides, (0.04f, 0.031f), (0, 0.032f));
    }

    static void DrawWine(Shaper s)
    {
        s.With(0x2E4A35, SurfaceKind.Glass).Lathe(default, Sides, (0.045f, 0), (0.045f, 0.18f), (0.016f, 0.24f), (0.016f, 0.31f));
        s.With(Paints.Cream).Lathe(default, Sides, (0.0465f, 0.05f), (0.0465f, 0.13f));
        s.With(0x8B2530).Lathe(default, Sides, (0.019f, 0.27f), (0.019f, 0.325f), (0, 0.325f));
    }

    static void DrawWhisky(Shaper s)
    {
        s.With(0xC9812F, SurfaceKind.Glass).Box(At(0, 0.09f, 0), At(0.13f, 0.18f, 0.08f), 0.018f);
        s.With(0x3A2A20).Box(At(0, 0.09f, 0.041f), At(0.09f, 0.07f, 0.004f))
            .Lathe(At(0, 0.18f, 0), Sides, (0.022f, 0), (0.022f, 0.06f), (0, 0.06f));
    }

    static void DrawCigars(Shaper s)
    {
        s.With(Paints.Wood).Box(At(0, 0.035f, 0), At(0.28f, 0.07f, 0.18f), 0.008f);
        for (var i = 0; i < 5; i++)
            s.With(0x6B4428).Tube(7, 0.013f, 0.013f, At(-0.11f, 0.078f, -0.06f + i * 0.03f), At(0.11f, 0.078f, -0.06f + i * 0.03f));
    }

    static void DrawVase(Shaper s)
    {
        s.With(0xE8EEF2).Lathe(default, 20, (0.06f, 0), (0.07f, 0.02f), (0.12f, 0.14f), (0.1f, 0.24f), (0.045f, 0.31f), (0.065f, 0.36f),
            (0.05f, 0.35f));
        s.With(0x35609A).Lathe(default, 20, (0.123f, 0.135f), (0.123f, 0.155f)).Lathe(default, 20, (0.108f, 0.225f), (0.1f, 0.245f));
    }

    static void DrawRecordPlayer(Shaper s)
    {
        s.With(Paints.Wood).Box(At(0, 0.06f, 0), At(0.42f, 0.12f, 0.34f), 0.015f);
        s.With(0x1E2126).Lathe(At(-0.04f, 0.12f, 0), 28, (0.15f, 0), (0.15f, 0.012f), (0, 0.012f));
        s.With(Paints.Coral).Lathe(At(-0.04f, 0.132f, 0), 16, (0.045f, 0), (0, 0.002f));
        s.With(Silver, SurfaceKind.Metal)
            .Tube(6, 0.007f, 0.007f, At(0.17f, 0.14f, -0.12f), At(0.16f, 0.15f, 0.06f), At(0.07f, 0.142f, 0.08f));
    }

    static void DrawConsole(Shaper s)
    {
        s.With(0xE4E8EC).Box(At(0, 0.035f, -0.03f), At(0.3f, 0.07f, 0.2f), 0.015f);
        s.With(0x2A2E35).Box(At(0, 0.03f, 0.13f), At(0.17f, 0.04f, 0.08f), 0.018f);
        s.With(Paints.Coral).Box(At(0.05f, 0.052f, 0.13f), At(0.018f, 0.006f, 0.018f));
    }

    static void DrawBall(Shaper s)
    {
        s.With(Paints.Trim).Lathe(default, 20, (0, 0), (0.07f, 0.02f), (0.11f, 0.07f), (0.115f, 0.115f), (0.11f, 0.16f),
            (0.07f, 0.21f), (0, 0.23f));
        s.With(0x2B2F36).Box(At(0, 0.13f, 0.108f), At(0.09f, 0.025f, 0.02f), 0.006f).Lathe(At(0, 0.222f, 0), 5, (0.04f, 0), (0, 0.01f));
    }

    static void DrawFurHat(Shaper s) =>
        s.With(0x6B4D3A).Lathe(default, Sides, (0.13f, 0), (0.15f, 0.05f), (0.14f, 0.11f), (0.1f, 0.17f), (0, 0.18f)).With(0x8C6A52)
            .Lathe(default, Sides, (0.14f, 0), (0.165f, 0.03f), (0.15f, 0.07f));

    static void DrawCutlery(Shaper s)
    {
        s.With(0x2F3E66).Box(At(0, 0.015f, 0), At(0.32f, 0.03f, 0.24f), 0.008f);
        for (var i = 0; i < 6; i++)
            s.With(Silver, SurfaceKind.Metal).Box(At(-0.12f + i * 0.048f, 0.035f, -0.02f), At(0.012f, 0.008f, 0.18f), 0.003f)
                .Box(At(-0.12f + i * 0.048f, 0.035f, 0.07f), At(0.026f, 0.008f, 0.05f), 0.003f);
    }

    static void DrawPearls(Shaper s)
    {
        s.With(0x26324A).Lathe(default, 20, (0.12f, 0), (0.11f, 0.02f), (0, 0.02f));
        for (var i = 0; i < 22; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / 22);
            s.With(0xF6F0E6).Lathe(At(sin * 0.085f, 0.018f, cos * 0.085f), 7, (0, 0), (0.012f, 0.012f), (0, 0.024f));
        }
    }

    static void DrawRing(Shaper s)
    {
        s.With(0x2B2A33).Box(At(0, 0.025f, 0), At(0.11f, 0.05f, 0.11f), 0.012f);
        s.With(Gold, SurfaceKind.Metal)
            .Lathe(At(0, 0.05f, 0), 18, (0.03f, 0), (0.036f, 0.006f), (0.03f, 0.012f), (0.024f, 0.006f), (0.03f, 0));
        s.With(0xBFE9F2, SurfaceKind.Glass).Lathe(At(0, 0.06f, 0.034f), 6, (0.004f, 0), (0.013f, 0.012f), (0, 0.018f));
    }

    static void DrawDiamond(Shaper s)
    {
        s.With(0x2B2A33).Lathe(default, Sides, (0.07f, 0), (0.055f, 0.05f), (0, 0.05f));
        s.With(0xCDF3FB, SurfaceKind.Metal).Lathe(At(0, 0.05f, 0), 8, (0, 0), (0.05f, 0.05f), (0.03f, 0.072f), (0, 0.072f));
    }

    static void DrawGoldBar(Shaper s)
    {
        for (var i = 0; i < 3; i++)
            s.With(Gold, SurfaceKind.Metal).Box(At(i == 2 ? 0 : -0.055f + i * 0.11f, i == 2 ? 0.085f : 0.03f, 0), At(0.1f, 0.055f, 0.24f),
                0.008f, new Vector2(0.75f, 0.9f));
    }

    static void DrawPainting(Shaper s)
    {
        s.Place = Matrix4x4.CreateRotationX(-0.18f);
        s.With(Gold, SurfaceKind.Metal).Box(At(0, 0.2f, 0), At(0.5f, 0.4f, 0.035f), 0.012f);
        s.With(0x8FB9CF).Box(At(0, 0.26f, 0.018f), At(0.4f, 0.16f, 0.006f)).With(0x2F6F73).Box(At(0, 0.14f, 0.018f), At(0.4f, 0.1f, 0.006f))
            .With(Paints.Coral).Box(At(0.05f, 0.2f, 0.022f), At(0.09f, 0.05f, 0.004f)).With(Paints.Trim)
            .Box(At(0.05f, 0.26f, 0.022f), At(0.03f, 0.08f, 0.004f));
        s.Place = Matrix4x4.Identity;
    }

    static void DrawHorse(Shaper s)
    {
        s.With(0x3A2F2B).Box(At(0, 0.015f, 0), At(0.3f, 0.03f, 0.12f), 0.006f);
        s.With(0x9A6B3C, SurfaceKind.Metal).Box(At(0, 0.2f, 0), At(0.22f, 0.1f, 0.08f), 0.035f)
            .Tube(8, 0.035f, 0.025f, At(0.09f, 0.22f, 0), At(0.15f, 0.33f, 0))
            .Tube(8, 0.028f, 0.018f, At(0.14f, 0.33f, 0), At(0.21f, 0.29f, 0))
            .Tube(6, 0.014f, 0.006f, At(-0.1f, 0.22f, 0), At(-0.17f, 0.14f, 0));
        foreach (var (x, z, foot) in new[] { (-0.08f, -0.025f, 0.03f), (-0.08f, 0.025f, 0.03f), (0.08f, -0.025f, 0.03f),
            (0.11f, 0.025f, 0.13f) })
            s.Tube(6, 0.016f, 0.011f, At(x, 0.18f, z), At(x + (foot > 0.1f ? 0.04f : 0), foot, z));
    }

    static void DrawFrog(Shaper s)
    {
        s.With(0x5FA27A).Lathe(default, 14, (0.1f, 0), (0.12f, 0.05f), (0.1f, 0.11f), (0.05f, 0.15f), (0, 0.155f));
        foreach (var side in new[] { -1, 1 })
        {
            s.With(0x6FB58A).Lathe(At(side * 0.05f, 0.13f, 0.05f), 8, (0, 0), (0.028f, 0.025f), (0, 0.05f))
                .Box(At(side * 0.11f, 0.03f, 0.03f), At(0.07f, 0.06f, 0.14f), 0.028f);
            s.With(Gold, SurfaceKind.Metal).Lathe(At(side * 0.05f, 0.15f, 0.072f), 6, (0, 0), (0.01f, 0.008f), (0, 0.016f));
        }
    }

    static void DrawClock(Shaper s)
    {
        s.With(Gold, SurfaceKind.Metal).Box(At(0, 0.025f, 0), At(0.26f, 0.05f, 0.14f), 0.01f)
            .Box(At(0, 0.19f, 0), At(0.2f, 0.28f, 0.1f), 0.03f)
            .Lathe(At(0, 0.33f, 0), 12, (0.06f, 0), (0.03f, 0.05f), (0.012f, 0.06f), (0, 0.1f));
        s.With(Paints.Trim).Tube(20, 0.07f, 0.07f, At(0, 0.22f, 0.048f), At(0, 0.22f, 0.056f));
        s.With(0x20242B).Box(At(0, 0.245f, 0.058f), At(0.008f, 0.05f, 0.004f)).Box(At(0.02f, 0.22f, 0.058f), At(0.04f, 0.008f, 0.004f));
    }

    static void DrawCoins(Shaper s)
    {
        s.With(0x5A2E3A).Box(At(0, 0.015f, 0), At(0.34f, 0.03f, 0.24f), 0.006f).With(Paints.Cream)
            .Box(At(0, 0.032f, 0), At(0.31f, 0.006f, 0.21f));
        for (var i = 0; i < 11; i++)
            s.With(i % 3 == 0 ? Silver : Gold, SurfaceKind.Metal)
                .Lathe(At(-0.11f + i % 4 * 0.073f, 0.035f, -0.065f + i / 4 * 0.065f), 12, (0.024f, 0), (0.024f, 0.006f), (0, 0.006f));
    }

    static void DrawTiara(Shaper s)
    {
        s.With(0x26324A).Lathe(default, 20, (0.15f, 0), (0.14f, 0.03f), (0, 0.03f));
        for (var i = -4; i <= 4; i++)
        {
            var (sin, cos) = MathF.SinCos(i * 0.3f);
            var height = 0.13f - MathF.Abs(i) * 0.02f;
            s.With(Silver, SurfaceKind.Metal)
                .Tube(5, 0.007f, 0.004f, At(sin * 0.1f, 0.035f, cos * 0.1f), At(sin * 0.1f, 0.035f + height, cos * 0.1f));
            s.With(i == 0 ? 0x6FC4F0 : 0xD9F5FB, SurfaceKind.Metal)
                .Lathe(At(sin * 0.1f, 0.03f + height, cos * 0.1f), 6, (0, 0), (i == 0 ? 0.022f : 0.012f, 0.018f), (0, 0.04f));
        }
        s.With(Silver, SurfaceKind.Metal)
            .Tube(6, 0.008f, 0.008f,
                [.. Enumerable.Range(-8, 17).Select(static i => At(MathF.Sin(i * 0.16f) * 0.1f, 0.045f, MathF.Cos(i * 0.16f) * 0.1f))]);
    }
}
