/*
 * Builds a mesh and a prefab for each entry of a table that links an item's name to the method
 * that draws it. Make walks the table, hands a new shaper to the drawing method and writes what
 * the shaper has gathered. The drawing methods put simple boxes, tubes and turned profiles
 * together around the origin, with y up and the ground at y = 0. Paint set by With holds for the
 * shapes after it until the next With, and a transform in Place holds until it is changed, so the
 * order of calls matters. Details stand slightly proud of the surface behind them, or they would
 * vanish in it or flicker.
 */
namespace City.Store;

/// <summary>
/// Makes the models of the goods that players take from the department store. Each stands on the ground and is larger than life.
/// </summary>
public sealed class Treasures : IRecipe
{
    const int Sides = 16, Gold = 0xE9B93F, Silver = 0xCBD3DA, Leather = 0x8A4B32;

    /// <summary>
    /// The key becomes the name of the prefab's node and part of both output paths, so renaming a
    /// key moves the files that other content may refer to. A new item needs an entry here as well
    /// as its drawing method, because Make finds models only through this table.
    /// </summary>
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
            // A shaper gathers geometry, so one shared by several items would carry the earlier
            // models into the later meshes.
            var shaper = new Shaper();
            draw(shaper);
            output.AddMesh($"Items/{name}.mesh", shaper.ToMesh());
            // The prefab refers to its mesh by path, so this path must stay equal to the one
            // passed to AddMesh above.
            output.AddText($"Items/{name}.prefab", new Vehicles.Node(name).With("MeshRenderer", ("Mesh", $"Items/{name}.mesh"))
                .Write(), "template");
        }
    }

    static Vector3 At(float x, float y, float z) => new(x, y, z);

    /// <summary>Draws a scarf that lies in a loop, with crossed ends.</summary>
    static void DrawScarf(Shaper s)
    {
        // The path passes through (0, 0) twice, at index 2 and at index 10, and that is where the
        // ends cross.
        Vector2[] way = [new(-0.13f, 0.17f), new(-0.08f, 0.1f), new(0, 0), new(0.075f, -0.09f), new(0.085f, -0.15f), new(0.05f, -0.2f),
            new(0, -0.215f), new(-0.05f, -0.2f), new(-0.085f, -0.15f), new(-0.075f, -0.09f), new(0, 0), new(0.08f, 0.1f),
            new(0.13f, 0.17f)];
        var rings = new Vector3[way.Length][];
        for (var i = 0; i < way.Length; i++)
        {
            // The direction at a point runs from its predecessor to its successor, which smooths
            // the bends. At the two ends the index is clamped, so the single neighbouring stretch
            // gives the direction.
            var along = Vector2.Normalize(way[Math.Min(i + 1, way.Length - 1)] - way[Math.Max(i - 1, 0)]);
            // The side vector is the direction turned by a right angle in the ground plane. It is
            // half the scarf's width, which makes the scarf 0.076 wide.
            var (middle, side) = (At(way[i].X, 0, way[i].Y), At(along.Y, 0, -along.X) * 0.038f);
            // The top rises along the path so that the later end covers the earlier one where they
            // cross: 0.008 high at index 2, but 0.028 at index 10. With equal heights the two
            // surfaces would flicker.
            var high = Vector3.UnitY * (0.003f + i * 0.0025f);
            rings[i] = [middle + side, middle + side + high, middle - side + high, middle - side];
        }
        // Thirteen rings make twelve stretches, numbered 0 to 11. The stripes mirror each other,
        // as 0 and 11, 1 and 10, and 2 and 9 share a colour, so both ends look alike. A change in
        // the number of points needs new indices here.
        s.With(Paints.Coral).Loft(rings, cells: (ring, _) => (Color32.Rgb(ring is 0 or 2 or 9 or 11 ? Paints.Cream
            : ring is 1 or 10 ? Paints.Teal : Paints.Coral), new Surface(SurfaceKind.Matte)));
        // Each pair holds an end of the path and the point before it, so that their difference
        // points out of the scarf at both ends.
        foreach (var (end, next) in new[] { (way[0], way[1]), (way[^1], way[^2]) })
        {
            var outwards = Vector2.Normalize(end - next);
            for (var i = -3; i <= 3; i++)
            {
                // Seven threads spread from -0.033 to 0.033 across the end, which keeps them
                // within the scarf's half width of 0.038.
                var root = end + new Vector2(outwards.Y, -outwards.X) * (i * 0.011f);
                s.With(Paints.Cream).Tube(4, 0.003f, 0.002f, At(root.X, 0.004f, root.Y),
                    At(root.X + outwards.X * 0.035f, 0.003f, root.Y + outwards.Y * 0.035f));
            }
        }
    }

    static void DrawPerfume(Shaper s)
    {
        // A box is placed by its middle, so a height of 0.15 needs y = 0.075 to stand on the
        // ground. The same halving recurs in the other models.
        s.With(0xE7A9B6, SurfaceKind.Glass).Box(At(0, 0.075f, 0), At(0.12f, 0.15f, 0.06f), 0.015f);
        // A profile lists pairs of radius and height, with heights counted from the given place.
        // The cap therefore starts on top of the bottle at 0.15 and ends at 0.24, and the last
        // radius of 0 closes it.
        s.With(Gold, SurfaceKind.Metal).Lathe(At(0, 0.15f, 0), Sides, (0.022f, 0), (0.022f, 0.05f), (0.03f, 0.06f), (0, 0.09f));
    }

    static void DrawLipsticks(Shaper s)
    {
        s.With(0x2B2A33).Box(At(0, 0.02f, 0), At(0.26f, 0.04f, 0.14f), 0.01f);
        // The step brightens all three colour channels without a carry from one into the next: the
        // last lipstick, i = 5, gets 0x9C2331 + 0x323228 = 0xCE5559. A larger step or more
        // lipsticks could overflow a channel and spoil the hue.
        for (var i = 0; i < 6; i++)
            s.With(0x9C2331 + i * 0x0A0A08).Lathe(At(-0.1f + i * 0.04f, 0.04f, 0), 8, (0.012f, 0), (0.012f, 0.05f), (0, 0.07f));
    }

    /// <summary>
    /// The clasp spans heights 0.035 to 0.039 while the leather ends at 0.036, so it is rooted in
    /// the wallet and still shows above it.
    /// </summary>
    static void DrawWallet(Shaper s) =>
        s.With(Leather).Box(At(0, 0.018f, 0), At(0.2f, 0.036f, 0.15f), 0.012f).With(Gold, SurfaceKind.Metal)
            .Box(At(0.08f, 0.037f, 0), At(0.02f, 0.004f, 0.03f));

    static void DrawSunglasses(Shaper s)
    {
        s.With(0xC9762F).Tube(6, 0.006f, 0.006f, At(-0.02f, 0.058f, 0), At(0, 0.063f, 0), At(0.02f, 0.058f, 0));
        foreach (var side in new[] { -1, 1 })
        {
            // The rim is a short, wide tube along z. Its radius equals the height of its middle,
            // 0.046, so that it just touches the ground.
            s.With(0xC9762F).Tube(20, 0.046f, 0.046f, At(side * 0.056f, 0.046f, -0.006f), At(side * 0.056f, 0.046f, 0.006f))
                .Tube(6, 0.006f, 0.005f, At(side * 0.1f, 0.056f, 0), At(side * 0.104f, 0.056f, -0.1f), At(side * 0.102f, 0.036f, -0.135f));
            // The glass is narrower than the rim but reaches 0.002 farther to the front and to the
            // back, so it shows on both faces.
            s.With(0x2E4450, SurfaceKind.Glass)
                .Tube(20, 0.037f, 0.037f, At(side * 0.056f, 0.046f, -0.008f), At(side * 0.056f, 0.046f, 0.008f));
        }
    }

    static void DrawRunners(Shaper s)
    {
        // Both shoes come from the drawing shared with the finds. They differ only in place, and
        // one is set ahead of the other so that they look put down casually.
        Interaction.Finds.DrawShoe(s, At(-0.03f, 0, -0.07f), Paints.Coral);
        Interaction.Finds.DrawShoe(s, At(0.03f, 0, 0.07f), Paints.Coral);
    }

    static void DrawHandbag(Shaper s)
    {
        s.With(0xA6402F).Box(At(0, 0.11f, 0), At(0.32f, 0.22f, 0.12f), 0.03f, new Vector2(0.86f, 0.7f));
        s.With(Gold, SurfaceKind.Metal).Box(At(0, 0.14f, 0.055f), At(0.05f, 0.035f, 0.02f), 0.006f);
        // The handle starts and ends at 0.21, just below the top of the bag at 0.22, so that no
        // gap shows where it meets the body.
        s.With(0x7C2F24).Tube(7, 0.01f, 0.01f, At(-0.09f, 0.21f, 0), At(-0.06f, 0.34f, 0), At(0.06f, 0.34f, 0), At(0.09f, 0.21f, 0));
    }

    static void DrawTruffles(Shaper s)
    {
        s.With(0x4A2A20).Box(At(0, 0.02f, 0), At(0.24f, 0.04f, 0.18f), 0.008f);
        // Twelve pieces fill three rows of four: i % 4 gives the column and the whole-number
        // division i / 4 the row. Piece 6 lies in column 2 of row 1, at x = 0.026 and z = 0. As
        // every third piece is cream, the light ones shift from row to row.
        for (var i = 0; i < 12; i++)
            s.With(i % 3 == 0 ? Paints.Cream : 0x6B3B2A)
                .Lathe(At(-0.08f + i % 4 * 0.053f, 0.038f, -0.05f + i / 4 * 0.05f), 8, (0.02f, 0), (0.02f, 0.016f), (0, 0.03f));
    }

    static void DrawHeadphones(Shaper s)
    {
        // Thirteen points in steps of 15 degrees form the upper half of an ellipse, from x =
        // -0.115 over the top at y = 0.235 to x = 0.115. Both ends lie inside the ear cups, which
        // hide them.
        s.With(0x4A5462).Tube(8, 0.013f, 0.013f, [.. Enumerable.Range(0, 13).Select(static i =>
            At(-MathF.Cos(i * MathF.PI / 12) * 0.115f, 0.1f + MathF.Sin(i * MathF.PI / 12) * 0.135f, 0))]);
        // The padding repeats points 3 to 9 of the same curve, from 45 to 135 degrees, with a
        // thicker tube that encloses the band. The two formulas must change together.
        s.With(Paints.Marigold).Tube(8, 0.019f, 0.019f, [.. Enumerable.Range(3, 7).Select(static i =>
            At(-MathF.Cos(i * MathF.PI / 12) * 0.115f, 0.1f + MathF.Sin(i * MathF.PI / 12) * 0.135f, 0))]);
        foreach (var side in new[] { -1, 1 })
        {
            // The cushion ends at 0.098 where the outer shell starts, so the two meet without a
            // gap. Its larger radius of 0.064 stays just above the ground, as its middle is 0.068
            // high.
            s.With(0x2D3440).Tube(18, 0.058f, 0.064f, At(side * 0.068f, 0.068f, 0), At(side * 0.098f, 0.068f, 0));
            s.With(Paints.Marigold).Tube(18, 0.062f, 0.05f, At(side * 0.098f, 0.068f, 0), At(side * 0.132f, 0.068f, 0));
        }
    }

    static void DrawCamera(Shaper s)
    {
        s.With(0x2A2E35).Box(At(0, 0.07f, 0), At(0.2f, 0.13f, 0.08f), 0.015f).Box(At(0, 0.145f, 0), At(0.07f, 0.04f, 0.06f), 0.012f);
        // The band is 0.001 wider than the body on each side and 0.004 ahead of its front, so it
        // shows around the body instead of lying inside it.
        s.With(Silver, SurfaceKind.Metal).Box(At(0, 0.12f, 0.002f), At(0.202f, 0.02f, 0.084f));
        s.With(0x15181D).Tube(16, 0.045f, 0.045f, At(0, 0.065f, 0.04f), At(0, 0.065f, 0.11f));
        // The glass begins inside the barrel, which ends at 0.11, and stands out to 0.114.
        s.With(0x5D7F9C, SurfaceKind.Glass).Tube(12, 0.034f, 0.02f, At(0, 0.065f, 0.105f), At(0, 0.065f, 0.114f));
    }

    static void DrawWristwatch(Shaper s)
    {
        s.With(Leather).Tube(8, 0.016f, 0.016f, At(-0.05f, 0.02f, 0), At(-0.13f, 0.012f, 0))
            .Tube(8, 0.016f, 0.016f, At(0.05f, 0.02f, 0), At(0.13f, 0.012f, 0));
        s.With(Gold, SurfaceKind.Metal).Lathe(default, Sides, (0.05f, 0), (0.055f, 0.02f), (0.045f, 0.03f), (0, 0.03f));
        // The dial starts 0.001 above the flat top of the case and rises slightly to its middle,
        // which keeps the two surfaces apart.
        s.With(Paints.Trim).Lathe(default, Sides, (0.04f, 0.031f), (0, 0.032f));
    }

    static void DrawWine(Shaper s)
    {
        s.With(0x2E4A35, SurfaceKind.Glass).Lathe(default, Sides, (0.045f, 0), (0.045f, 0.18f), (0.016f, 0.24f), (0.016f, 0.31f));
        // The label is an open band with a radius 0.0015 larger than the bottle's, and it covers
        // only the straight part below the shoulder.
        s.With(Paints.Cream).Lathe(default, Sides, (0.0465f, 0.05f), (0.0465f, 0.13f));
        // The capsule is wider than the neck and reaches above it. Its final point with radius 0
        // closes the bottle, whose own profile ends open at 0.31.
        s.With(0x8B2530).Lathe(default, Sides, (0.019f, 0.27f), (0.019f, 0.325f), (0, 0.325f));
    }

    static void DrawWhisky(Shaper s)
    {
        s.With(0xC9812F, SurfaceKind.Glass).Box(At(0, 0.09f, 0), At(0.13f, 0.18f, 0.08f), 0.018f);
        // The label spans depths 0.039 to 0.043 across the bottle's front at 0.04. The stopper
        // follows without a new With and so has the label's colour.
        s.With(0x3A2A20).Box(At(0, 0.09f, 0.041f), At(0.09f, 0.07f, 0.004f))
            .Lathe(At(0, 0.18f, 0), Sides, (0.022f, 0), (0.022f, 0.06f), (0, 0.06f));
    }

    static void DrawCigars(Shaper s)
    {
        s.With(Paints.Wood).Box(At(0, 0.035f, 0), At(0.28f, 0.07f, 0.18f), 0.008f);
        // The cigars lie at a height of 0.078 with a radius of 0.013, so they sink 0.005 into the
        // top of the box and seem to rest in it.
        for (var i = 0; i < 5; i++)
            s.With(0x6B4428).Tube(7, 0.013f, 0.013f, At(-0.11f, 0.078f, -0.06f + i * 0.03f), At(0.11f, 0.078f, -0.06f + i * 0.03f));
    }

    static void DrawVase(Shaper s)
    {
        // The last point goes back down and inwards from the rim, which gives the lip some
        // thickness and leaves the vase open.
        s.With(0xE8EEF2).Lathe(default, 20, (0.06f, 0), (0.07f, 0.02f), (0.12f, 0.14f), (0.1f, 0.24f), (0.045f, 0.31f), (0.065f, 0.36f),
            (0.05f, 0.35f));
        // The painted bands follow the outline from slightly outside. The second one narrows from
        // 0.108 to 0.1 because the shoulder slopes there.
        s.With(0x35609A).Lathe(default, 20, (0.123f, 0.135f), (0.123f, 0.155f)).Lathe(default, 20, (0.108f, 0.225f), (0.1f, 0.245f));
    }

    static void DrawRecordPlayer(Shaper s)
    {
        s.With(Paints.Wood).Box(At(0, 0.06f, 0), At(0.42f, 0.12f, 0.34f), 0.015f);
        s.With(0x1E2126).Lathe(At(-0.04f, 0.12f, 0), 28, (0.15f, 0), (0.15f, 0.012f), (0, 0.012f));
        // The label starts at 0.132, the top of the record: its foot at 0.12 plus its thickness of
        // 0.012.
        s.With(Paints.Coral).Lathe(At(-0.04f, 0.132f, 0), 16, (0.045f, 0), (0, 0.002f));
        // The arm ends about 0.136 from the record's middle, within its radius of 0.15, and hovers
        // just above the surface.
        s.With(Silver, SurfaceKind.Metal)
            .Tube(6, 0.007f, 0.007f, At(0.17f, 0.14f, -0.12f), At(0.16f, 0.15f, 0.06f), At(0.07f, 0.142f, 0.08f));
    }

    /// <summary>Draws a handheld console that leans backwards: a screen between a cross and four buttons.</summary>
    static void DrawConsole(Shaper s)
    {
        // The matrices apply from left to right: first the console leans back, then it rises.
        // Leaning lowers its back edge, and the lift of 0.01 keeps that edge out of the ground.
        s.Place = Matrix4x4.CreateRotationX(-0.35f) * Matrix4x4.CreateTranslation(0, 0.01f, 0);
        s.With(Paints.Cream).Box(At(0, 0.09f, 0), At(0.36f, 0.17f, 0.035f), 0.016f);
        // The front is built in layers, each ending farther out than the last: body 0.0175, frame
        // 0.0195, screen 0.021, figures 0.0225. A new layer needs a depth that fits into this
        // order.
        s.With(0x23262D).Box(At(0, 0.09f, 0.0175f), At(0.19f, 0.13f, 0.004f), 0.001f);
        // The two halves of the picture meet at a height of 0.071, as the upper one is 0.074 high
        // around 0.108 and the lower one 0.038 high around 0.052.
        s.With(0x5FB4D9).Box(At(0, 0.108f, 0.02f), At(0.17f, 0.074f, 0.002f)).With(0x7DB055)
            .Box(At(0, 0.052f, 0.02f), At(0.17f, 0.038f, 0.002f));
        s.With(Paints.Coral).Box(At(-0.03f, 0.09f, 0.0215f), At(0.026f, 0.04f, 0.002f)).With(Paints.Marigold)
            .Box(At(0.045f, 0.115f, 0.0215f), At(0.02f, 0.02f, 0.002f));
        s.With(0x4A5462).Box(At(0.135f, 0.09f, 0.018f), At(0.05f, 0.016f, 0.01f), 0.002f)
            .Box(At(0.135f, 0.09f, 0.018f), At(0.016f, 0.05f, 0.01f), 0.002f);
        // The pairs are offsets from the middle of the button group at x = -0.135, opposite the
        // cross at x = 0.135.
        foreach (var (x, y) in new[] { (0.02f, 0f), (-0.02f, 0f), (0f, 0.02f), (0f, -0.02f) })
            s.With(Paints.Coral).Tube(10, 0.01f, 0.01f, At(x - 0.135f, 0.09f + y, 0.014f), At(x - 0.135f, 0.09f + y, 0.023f));
        // Place would also move shapes drawn later with this shaper, so it is reset before the
        // method returns.
        s.Place = Matrix4x4.Identity;
    }

    /// <summary>Draws a football with a signature.</summary>
    static void DrawBall(Shaper s)
    {
        const float radius = 0.115f;
        // The profile is a half circle from the lowest point to the highest in steps of 15
        // degrees. Subtracting the cosine from the radius puts the bottom at 0 and the top at
        // 0.23.
        s.With(Paints.Trim).Lathe(default, 24, [.. Enumerable.Range(0, 13).Select(static i =>
            (MathF.Sin(i * MathF.PI / 12) * radius, radius - MathF.Cos(i * MathF.PI / 12) * radius))]);
        // Dark patches at the corners of an icosahedron.
        for (var i = 0; i < 12; i++)
        {
            // The first two patches are the poles, with heights -1 and 1. The others form two
            // rings of five at 0.447 and -0.447: even numbers above, odd ones below. Each number
            // adds 36 degrees, so neighbours within a ring are 72 degrees apart and the rings are
            // staggered by half of that.
            var (height, turn) = i < 2 ? (i * 2 - 1, 0f) : (i % 2 == 0 ? 0.447f : -0.447f, i * MathF.PI / 5);
            // The height is the cosine of the tilt from the vertical, so 0.447 tilts a patch by
            // about 63 degrees. Tilt comes first, then the turn about the vertical, then the lift
            // to the ball's middle; another order would move the patches off the ball.
            s.Place = Matrix4x4.CreateRotationX(MathF.Acos(height)) * Matrix4x4.CreateRotationY(turn + 0.4f)
                * Matrix4x4.CreateTranslation(0, radius, 0);
            // The five-sided patch is drawn around the ball's middle. Each point of its profile is
            // just under 0.116 away from there, slightly outside the ball's 0.115, so the patch
            // curves along without sinking in.
            s.With(0x2B2F36).Lathe(default, 5, (0.04f, radius * 0.945f), (0.024f, radius * 0.985f), (0, radius * 1.008f));
        }
        s.Place = Matrix4x4.Identity;
    }

    static void DrawFurHat(Shaper s)
    {
        // The crown starts at 0.1 because the side flaps below it reach down to the ground and
        // carry the hat.
        s.With(0x6B4D3A).Lathe(At(0, 0.1f, 0), Sides, (0.13f, 0), (0.135f, 0.09f), (0.1f, 0.135f), (0, 0.145f));
        s.With(0xB08A66).Box(At(0, 0.15f, 0.13f), At(0.24f, 0.11f, 0.07f), 0.02f);
        foreach (var side in new[] { -1, 1 })
            s.Box(At(side * 0.135f, 0.085f, 0), At(0.06f, 0.17f, 0.16f), 0.028f);
        s.With(0x4A3428).Tube(5, 0.005f, 0.005f, At(-0.135f, 0.01f, 0.03f), At(-0.14f, 0.004f, 0.11f))
            .Tube(5, 0.005f, 0.005f, At(0.135f, 0.01f, 0.03f), At(0.14f, 0.004f, 0.11f));
    }

    static void DrawCutlery(Shaper s)
    {
        s.With(0x2F3E66).Box(At(0, 0.015f, 0), At(0.32f, 0.03f, 0.24f), 0.008f);
        // Each piece is a narrow handle with a wider head that overlaps its front end, so they
        // look like one part. The six spread evenly from x = -0.12 to 0.12.
        for (var i = 0; i < 6; i++)
            s.With(Silver, SurfaceKind.Metal).Box(At(-0.12f + i * 0.048f, 0.035f, -0.02f), At(0.012f, 0.008f, 0.18f), 0.003f)
                .Box(At(-0.12f + i * 0.048f, 0.035f, 0.07f), At(0.026f, 0.008f, 0.05f), 0.003f);
    }

    static void DrawPearls(Shaper s)
    {
        s.With(0x26324A).Lathe(default, 20, (0.12f, 0), (0.11f, 0.02f), (0, 0.02f));
        for (var i = 0; i < 22; i++)
        {
            // On a circle of radius 0.085, 22 pearls are about 0.024 apart, which is their
            // diameter, so they just touch. Change the count, the radius and the pearl size
            // together.
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / 22);
            s.With(0xF6F0E6).Lathe(At(sin * 0.085f, 0.018f, cos * 0.085f), 7, (0, 0), (0.012f, 0.012f), (0, 0.024f));
        }
    }

    /// <summary>Draws a ring that stands in its cushion.</summary>
    static void DrawRing(Shaper s)
    {
        s.With(0x8B2530).Box(At(0, 0.025f, 0), At(0.13f, 0.05f, 0.1f), 0.01f);
        s.With(Paints.Cream).Box(At(0, 0.05f, 0), At(0.11f, 0.006f, 0.08f), 0.002f);
        // A tube follows an open path, so point 24 repeats point 0 to close the ring. The lowest
        // part lies at about 0.03, below the cushion's top at 0.053, which makes the ring look
        // stuck in.
        s.With(Gold, SurfaceKind.Metal).Tube(8, 0.0085f, 0.0085f, [.. Enumerable.Range(0, 25).Select(static i =>
            At(MathF.Sin(i * MathF.Tau / 24) * 0.045f, 0.085f - MathF.Cos(i * MathF.Tau / 24) * 0.045f, 0))]);
        // The stone's lower tip lies inside the band at the top of the ring, so no gap shows
        // between them.
        s.With(0xCDF3FB, SurfaceKind.Metal).Lathe(At(0, 0.128f, 0), 8, (0, 0), (0.024f, 0.022f), (0.016f, 0.032f), (0, 0.032f));
    }

    static void DrawDiamond(Shaper s)
    {
        s.With(0x2B2A33).Lathe(default, Sides, (0.07f, 0), (0.055f, 0.05f), (0, 0.05f));
        // The profile starts as a point on the stand, widens to 0.05 and ends in a flat top. Eight
        // sides give it visible facets.
        s.With(0xCDF3FB, SurfaceKind.Metal).Lathe(At(0, 0.05f, 0), 8, (0, 0), (0.05f, 0.05f), (0.03f, 0.072f), (0, 0.072f));
    }

    static void DrawGoldBar(Shaper s)
    {
        // The first two bars lie side by side at x = -0.055 and 0.055. The third rests in the
        // middle, exactly one bar height of 0.055 above them.
        for (var i = 0; i < 3; i++)
            s.With(Gold, SurfaceKind.Metal).Box(At(i == 2 ? 0 : -0.055f + i * 0.11f, i == 2 ? 0.085f : 0.03f, 0), At(0.1f, 0.055f, 0.24f),
                0.008f, new Vector2(0.75f, 0.9f));
    }

    static void DrawPainting(Shaper s)
    {
        // The negative turn leans the top of the painting backwards, away from its front at
        // positive z.
        s.Place = Matrix4x4.CreateRotationX(-0.18f);
        s.With(Gold, SurfaceKind.Metal).Box(At(0, 0.2f, 0), At(0.5f, 0.4f, 0.035f), 0.012f);
        // Sky and water share one depth in front of the frame's panel, and the boat ends 0.003
        // farther out so that it shows against both.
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
        // Three feet stand at 0.03, the top of the plinth. The fourth ends at 0.13 and is moved
        // forward by 0.04, which makes a raised leg. No With is called here, so the legs keep the
        // bronze paint.
        foreach (var (x, z, foot) in new[] { (-0.08f, -0.025f, 0.03f), (-0.08f, 0.025f, 0.03f), (0.08f, -0.025f, 0.03f),
            (0.11f, 0.025f, 0.13f) })
            s.Tube(6, 0.016f, 0.011f, At(x, 0.18f, z), At(x + (foot > 0.1f ? 0.04f : 0), foot, z));
    }

    static void DrawFrog(Shaper s)
    {
        s.With(0x5FA27A).Lathe(default, 14, (0.1f, 0), (0.12f, 0.045f), (0.11f, 0.09f), (0.07f, 0.125f), (0, 0.135f));
        // The belly is moved forwards by 0.03, so it sticks out of the body only in front and
        // stays hidden inside it at the back.
        s.With(0xBFDDB0).Lathe(At(0, 0.004f, 0.03f), 12, (0.07f, 0), (0.094f, 0.03f), (0.07f, 0.06f));
        // The mouth follows the front of the body over 0.8 radians to either side. The squared
        // term lifts its corners from 0.078 to about 0.091, which makes a smile.
        s.With(0x2F5E45).Tube(5, 0.005f, 0.005f, [.. Enumerable.Range(-4, 9).Select(static i =>
            At(MathF.Sin(i * 0.2f) * 0.118f, 0.078f + i * i * 0.0008f, MathF.Cos(i * 0.2f) * 0.118f))]);
        foreach (var side in new[] { -1, 1 })
        {
            s.With(0x6FB58A).Lathe(At(side * 0.055f, 0.1f, 0.045f), 10, (0, 0), (0.036f, 0.024f), (0.036f, 0.044f), (0, 0.07f))
                .Box(At(side * 0.125f, 0.035f, -0.01f), At(0.06f, 0.07f, 0.15f), 0.026f)
                .Box(At(side * 0.095f, 0.012f, 0.1f), At(0.07f, 0.024f, 0.07f), 0.01f);
            // The pupil is thinner than the golden eye and ends 0.003 farther out, so it remains
            // visible in front.
            s.With(Gold, SurfaceKind.Metal).Tube(12, 0.023f, 0.02f, At(side * 0.056f, 0.136f, 0.07f), At(side * 0.058f, 0.138f, 0.085f));
            s.With(0x20242B).Tube(8, 0.011f, 0.011f, At(side * 0.056f, 0.137f, 0.08f), At(side * 0.058f, 0.138f, 0.088f));
        }
    }

    static void DrawClock(Shaper s)
    {
        s.With(Gold, SurfaceKind.Metal).Box(At(0, 0.025f, 0), At(0.26f, 0.05f, 0.14f), 0.01f)
            .Box(At(0, 0.19f, 0), At(0.2f, 0.28f, 0.1f), 0.03f)
            .Lathe(At(0, 0.33f, 0), 12, (0.06f, 0), (0.03f, 0.05f), (0.012f, 0.06f), (0, 0.1f));
        s.With(Paints.Trim).Tube(20, 0.07f, 0.07f, At(0, 0.22f, 0.048f), At(0, 0.22f, 0.056f));
        // Each hand is moved by half its length so that one end lies at the dial's middle, at a
        // height of 0.22. Both start at the dial's front, at a depth of 0.056.
        s.With(0x20242B).Box(At(0, 0.245f, 0.058f), At(0.008f, 0.05f, 0.004f)).Box(At(0.02f, 0.22f, 0.058f), At(0.04f, 0.008f, 0.004f));
    }

    static void DrawCoins(Shaper s)
    {
        s.With(0x5A2E3A).Box(At(0, 0.015f, 0), At(0.34f, 0.03f, 0.24f), 0.006f).With(Paints.Cream)
            .Box(At(0, 0.032f, 0), At(0.31f, 0.006f, 0.21f));
        // Coins fill rows of four, so the eleven leave one spot free in the last row. Coin 10 lies
        // in column 2 of row 2, at x = 0.036 and z = 0.065.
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
            // Spikes shrink from 0.13 in the middle to 0.05 at the sides, as i runs to 4 either
            // way.
            var height = 0.13f - MathF.Abs(i) * 0.02f;
            s.With(Silver, SurfaceKind.Metal)
                .Tube(5, 0.007f, 0.004f, At(sin * 0.1f, 0.035f, cos * 0.1f), At(sin * 0.1f, 0.035f + height, cos * 0.1f));
            // The stone begins 0.005 below the tip of its spike, which ties them together. The
            // middle stone is larger and has its own colour.
            s.With(i == 0 ? 0x6FC4F0 : 0xD9F5FB, SurfaceKind.Metal)
                .Lathe(At(sin * 0.1f, 0.03f + height, cos * 0.1f), 6, (0, 0), (i == 0 ? 0.022f : 0.012f, 0.018f), (0, 0.04f));
        }
        // The band spans 1.28 radians to either side, slightly more than the 1.2 of the outermost
        // spikes, so that each spike stands on it. The back stays open.
        s.With(Silver, SurfaceKind.Metal)
            .Tube(6, 0.008f, 0.008f,
                [.. Enumerable.Range(-8, 17).Select(static i => At(MathF.Sin(i * 0.16f) * 0.1f, 0.045f, MathF.Cos(i * 0.16f) * 0.1f))]);
    }
}
