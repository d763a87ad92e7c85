/*
 * Turns item names into geometry through one drawing method for each model, and writes every item
 * out as a mesh and a prefab. Make runs over the catalogue here and those of Groceries and
 * HomeGoods, while Draw looks up a single name in the same order. Outline draws an item once to
 * measure it and keeps the result in a shared cache. The drawing methods share no data but the
 * Shaper they receive, whose colour lasts until the next With and whose Place must be put back by
 * whoever changes it. Small differences in depth or radius keep painted details in front of the
 * surface below.
 */
using System.Collections.Concurrent;

namespace City.Interaction;

/// <summary>
/// Makes the models of items that players find, carry and drop. Each stands on the ground and is larger than life, to be visible on the
/// pavement.
/// </summary>
public sealed class Finds : IRecipe
{
    /// <summary>
    /// The number of sides of the pear, the tin and the bottle; other round shapes give their own.
    /// </summary>
    const int Sides = 12;

    /// <summary>
    /// The key is used for lookup, as the node's name and in the output paths. It must therefore be
    /// unique across all three catalogues: Draw would take the entry found first, but Make would
    /// write both to the same path. The lookup in HomeGoods comes last and has no fallback for an
    /// unknown name.
    /// </summary>
    static readonly Dictionary<string, Action<Shaper>> models = new()
    {
        ["Pear"] = DrawPear, ["Peaches"] = DrawTin, ["Chocolate"] = DrawChocolate, ["Water"] = DrawBottle, ["Board"] = DrawBoard,
        ["Cloth"] = DrawCloth, ["Screws"] = DrawScrews, ["Rope"] = DrawRope, ["Radio"] = DrawRadio, ["Watch"] = DrawWatch,
        ["ToyCar"] = DrawToyCar, ["Postcards"] = DrawPostcards, ["Birdhouse"] = DrawBirdhouse, ["ToyBoat"] = DrawToyBoat,
        ["Kite"] = DrawKite,
        ["Plan"] = static s => DrawPlan(s, "02 22 31 11 02,12 18 24 14,12 04 18"),
        ["KitePlan"] = static s => DrawPlan(s, "05 28 45 21 05 45,28 21,21 12 00"),
        ["Painting"] = DrawPainting, ["Diamond"] = DrawDiamond, ["Sneakers"] = DrawSneakers,
        ["Vest"] = DrawVest, ["MedicalBag"] = DrawMedicalBag, ["SoupBox"] = DrawSoupBox,
    };

    /// <summary>
    /// Filled on first request and never cleared. When two threads ask for the same name at once,
    /// both may draw the item, but only one result is kept and both receive it.
    /// </summary>
    static readonly ConcurrentDictionary<string, (Bounds, Color32)> outlines = new();

    /// <summary>Draws an item by its name, as it lies on a shelf or on the ground.</summary>
    internal static void Draw(string name, Shaper s) =>
        (models.GetValueOrDefault(name) ?? Groceries.Models.GetValueOrDefault(name) ?? HomeGoods.Models[name])(s);

    /// <summary>Returns the bounding box of an item, and the colour of most of it.</summary>
    internal static (Bounds Bounds, Color32 Color) Outline(string name) => outlines.GetOrAdd(name, static name =>
    {
        var shaper = new Shaper();
        Draw(name, shaper);
        var mesh = shaper.ToMesh();
        // Splits the indices into triangles and groups them by the colour of their first corner.
        // The length of the cross product is twice a triangle's area; the factor is the same for
        // all, so it doesn't change which sum is largest. Two triangles with lengths of 0.02 thus
        // lose to a single one with 0.05. Faces hidden inside other shapes count too.
        var colors = mesh.Indices.Chunk(3).Select(corners => Array.ConvertAll(corners, corner => mesh.Vertices[corner]))
            .GroupBy(static corners => corners[0].Color, static corners =>
                Vector3.Cross(corners[1].Position - corners[0].Position, corners[2].Position - corners[0].Position).Length());
        // MaxBy gives null for a mesh without triangles, and reading Key would then throw, so a
        // model has to draw at least one face.
        return (mesh.Bounds, colors.MaxBy(static areas => areas.Sum())!.Key);
    });

    public void Make(IOutput output)
    {
        // Draws straight from each catalogue's delegate rather than through Draw, and uses a new
        // Shaper for each item so that no geometry, colour or Place carries over to the next.
        foreach (var (name, draw) in models.Concat(Groceries.Models).Concat(HomeGoods.Models))
        {
            var shaper = new Shaper();
            draw(shaper);
            output.AddMesh($"Items/{name}.mesh", shaper.ToMesh());
            // This path has to equal the one given to AddMesh above, as it is the prefab's only
            // link to its mesh.
            var template = new Node(name).With("MeshRenderer", ("Mesh", $"Items/{name}.mesh"));
            // These names must match the keys in models. The result of With is dropped, so the
            // component has to be added to template itself, and before Write is called.
            if (name is "Painting" or "Diamond" or "Sneakers")
                template.With("ControlTreasureFlash");
            output.AddText($"Items/{name}.prefab", template.Write(), "template");
        }
    }

    /// <summary>Draws a protective vest that stands upright, with two pockets.</summary>
    static void DrawVest(Shaper s)
    {
        // Lists the right edge from hem to neck. The same points, reversed and mirrored in x,
        // continue from the neck down the left, so the 12 points go once around the vest and the
        // hem closes the outline.
        Vector2[] side = [new(0.16f, 0), new(0.17f, 0.17f), new(0.115f, 0.225f), new(0.13f, 0.37f), new(0.065f, 0.38f), new(0.045f, 0.29f)];
        s.With(0x7E9A6B).Slab([.. side, .. side.Reverse().Select(static point => point with { X = -point.X })], 0.12f, 0.02f);
        s.With(0x4E6347).Box(new Vector3(0, 0.125f, 0), new Vector3(0.345f, 0.03f, 0.128f), 0.004f);
        foreach (var x in new[] { 0.078f, -0.078f })
            s.With(0x9BB586).Box(new Vector3(x, 0.06f, 0.07f), new Vector3(0.12f, 0.085f, 0.035f), 0.008f);
        s.With(Paints.Marigold).Box(new Vector3(0, 0.21f, 0.062f), new Vector3(0.13f, 0.035f, 0.006f));
    }

    static void DrawMedicalBag(Shaper s)
    {
        s.With(0x4F8A6A).Box(new Vector3(0, 0.13f, 0), new Vector3(0.4f, 0.24f, 0.2f), 0.02f);
        // The two bars of the cross share a centre but are 0.006 and 0.007 thick. Their front
        // faces thus lie 0.0005 apart and don't flicker where they overlap.
        s.With(Paints.Trim).Box(new Vector3(0, 0.13f, 0.101f), new Vector3(0.13f, 0.04f, 0.006f))
            .Box(new Vector3(0, 0.13f, 0.101f), new Vector3(0.04f, 0.13f, 0.007f));
        s.With(0x2D3B4B).Tube(6, 0.012f, 0.012f, new Vector3(-0.08f, 0.25f, 0), new Vector3(-0.07f, 0.31f, 0), new Vector3(0.07f, 0.31f, 0),
            new Vector3(0.08f, 0.25f, 0));
    }

    /// <summary>Draws an insulated box that is carried on the rack of a bicycle.</summary>
    static void DrawSoupBox(Shaper s)
    {
        s.With(Paints.Coral).Box(new Vector3(0, 0.2f, 0), new Vector3(0.42f, 0.38f, 0.4f), 0.03f);
        s.With(Paints.Trim).Box(new Vector3(0, 0.39f, 0), new Vector3(0.44f, 0.05f, 0.42f), 0.015f);
        // Puts the same sign, a bowl under three strokes, on the front and the back. The box's
        // faces are at 0.2, so the parts centred at 0.203 are half sunk and still stand out.
        foreach (var side in new[] { -0.203f, 0.203f })
        {
            s.With(Paints.Marigold).Box(new Vector3(0, 0.15f, side), new Vector3(0.12f, 0.1f, 0.01f), top: new Vector2(1.8f, 1));
            for (var i = -1; i <= 1; i++)
                s.With(Paints.Trim).Box(new Vector3(i * 0.05f, 0.26f, side), new Vector3(0.014f, 0.07f, 0.008f));
        }
        // The two rods lie under the box and run from z = -0.2 to 0.3, which is 0.1 beyond its
        // front.
        s.With(0x2D3B4B, SurfaceKind.Metal).Tube(4, 0.012f, 0.012f, new Vector3(-0.12f, 0.01f, 0.3f), new Vector3(-0.12f, 0.01f, -0.2f))
            .Tube(4, 0.012f, 0.012f, new Vector3(0.12f, 0.01f, 0.3f), new Vector3(0.12f, 0.01f, -0.2f));
    }

    static void DrawPear(Shaper s)
    {
        // Each pair is a radius and a height. The profile begins and ends at radius 0, which
        // closes the pear at the bottom and the top.
        s.With(0xC9CF4E).Lathe(default, Sides, (0, 0), (0.035f, 0), (0.062f, 0.035f), (0.058f, 0.07f), (0.034f, 0.105f), (0.024f, 0.13f),
            (0, 0.14f));
        s.With(0x6E4B3A).Tube(5, 0.005f, 0.004f, new Vector3(0, 0.13f, 0), new Vector3(0.012f, 0.17f, 0));
    }

    static void DrawTin(Shaper s)
    {
        // The profile rises to 0.15 and then steps inwards and down to 0.145, which leaves a
        // raised rim around the top of the tin.
        s.With(0xC3CAD1, SurfaceKind.Metal).Lathe(default, Sides, (0, 0), (0.055f, 0), (0.055f, 0.15f), (0.05f, 0.145f), (0, 0.145f));
        // Both label bands are open rings. Their radii of 0.0565 and 0.0575 exceed the tin's
        // 0.055, so each lies just outside the layer it covers.
        s.With(Paints.Marigold).Lathe(default, Sides, (0.0565f, 0.018f), (0.0565f, 0.132f));
        s.With(Paints.Coral).Lathe(default, Sides, (0.0575f, 0.055f), (0.0575f, 0.095f));
    }

    static void DrawChocolate(Shaper s)
    {
        s.With(Paints.Coral).Box(new Vector3(-0.03f, 0.012f, 0), new Vector3(0.14f, 0.024f, 0.1f), 0.004f);
        s.With(0x5A3826).Box(new Vector3(0.07f, 0.011f, 0), new Vector3(0.07f, 0.02f, 0.094f), 0.004f);
        // The foil is slightly higher and deeper than the wrapper and the bar, and covers x from
        // 0.031 to 0.045, where the two overlap.
        s.With(0xD5DADF, SurfaceKind.Metal).Box(new Vector3(0.038f, 0.012f, 0), new Vector3(0.014f, 0.026f, 0.102f));
    }

    static void DrawBottle(Shaper s)
    {
        s.With(0x9CCBD6).Lathe(default, Sides, (0, 0), (0.045f, 0), (0.048f, 0.13f), (0.042f, 0.17f), (0.018f, 0.21f), (0.018f, 0.235f));
        s.With(Paints.Trim).Lathe(default, Sides, (0.0495f, 0.06f), (0.0495f, 0.12f));
        // The bottle's profile ends open at 0.235. The cap begins below that, at 0.225, with a
        // larger radius, and closes the neck at 0.25.
        s.With(Paints.Teal).Lathe(default, Sides, (0.021f, 0.225f), (0.021f, 0.25f), (0, 0.25f));
    }

    static void DrawBoard(Shaper s)
    {
        s.With(0xC08D5E).Box(new Vector3(0, 0.018f, 0.03f), new Vector3(0.62f, 0.035f, 0.13f), 0.004f);
        // The boards are 0.035 thick and their centres 0.035 apart, so the upper one rests on the
        // lower.
        s.With(0xAD7A4E).Box(new Vector3(0.03f, 0.053f, -0.01f), new Vector3(0.58f, 0.035f, 0.13f), 0.004f);
    }

    /// <summary>Draws a bolt of cloth whose end is unrolled.</summary>
    static void DrawCloth(Shaper s)
    {
        s.With(0xC08D5E).Tube(10, 0.018f, 0.018f, new Vector3(-0.16f, 0.055f, -0.04f), new Vector3(0.16f, 0.055f, -0.04f));
        // The roll's axis is as high as its radius, 0.055, so it touches the ground. Its core is
        // 0.02 longer at each end and remains visible there.
        s.With(Paints.Teal).Tube(16, 0.055f, 0.055f, new Vector3(-0.14f, 0.055f, -0.04f), new Vector3(0.14f, 0.055f, -0.04f))
            .Box(new Vector3(0, 0.005f, 0.05f), new Vector3(0.28f, 0.008f, 0.18f), 0.002f);
        s.With(Paints.Cream);
        // Five stripes, 0.054 apart and centred on x = 0, run around the roll and along the loose
        // end. They are 0.001 larger in radius and a little higher than the cloth, so they show on
        // both.
        for (var i = -2; i <= 2; i++)
            s.Tube(16, 0.056f, 0.056f, new Vector3(i * 0.054f - 0.007f, 0.055f, -0.04f), new Vector3(i * 0.054f + 0.007f, 0.055f, -0.04f))
                .Box(new Vector3(i * 0.054f, 0.006f, 0.05f), new Vector3(0.014f, 0.009f, 0.181f));
    }

    static void DrawScrews(Shaper s)
    {
        Screw(new Vector3(-0.07f, 0.02f, 0.03f), new Vector3(0.07f, 0.012f, 0.045f));
        Screw(new Vector3(0.03f, 0.02f, -0.07f), new Vector3(-0.06f, 0.012f, -0.01f));
        Screw(new Vector3(0.06f, 0.026f, -0.045f), new Vector3(-0.02f, 0.045f, 0.05f));

        // Builds a screw between any two points. Positions along it are shares of its length, from
        // 0 at the head to 1 at the tip, but the radii are fixed, so a longer screw gets no
        // thicker.
        void Screw(Vector3 head, Vector3 tip)
        {
            Vector3 At(float share) => Vector3.Lerp(head, tip, share);
            s.With(0xC3CAD1, SurfaceKind.Metal).Tube(10, 0.02f, 0.02f, At(0), At(0.08f)).Tube(8, 0.018f, 0.008f, At(0.08f), At(0.16f))
                .Tube(7, 0.007f, 0.007f, At(0.1f), At(0.85f)).Tube(7, 0.007f, 0.001f, At(0.85f), At(1));
            s.With(0x8E98A3, SurfaceKind.Metal);
            // The thread is six short cones, each 0.05 of the length and 0.09 after the last. They
            // run from 0.32 to 0.82 and so end before the point begins at 0.85.
            for (var i = 0; i < 6; i++)
                s.Tube(7, 0.0115f, 0.0085f, At(0.32f + i * 0.09f), At(0.37f + i * 0.09f));
        }
    }

    static void DrawRope(Shaper s)
    {
        s.With(0xD9BE86);
        // The profile returns to its first point, which makes each coil a closed ring around an
        // open middle. A coil is 0.036 high, the same as the step, so the three touch.
        for (var i = 0; i < 3; i++)
            s.Lathe(new Vector3(0, i * 0.036f, 0), 16, (0.075f, 0.018f), (0.09f, 0), (0.12f, 0), (0.135f, 0.018f), (0.12f, 0.036f),
                (0.09f, 0.036f), (0.075f, 0.018f));
    }

    static void DrawRadio(Shaper s)
    {
        s.With(Paints.Wood).Box(new Vector3(0, 0.085f, 0), new Vector3(0.27f, 0.17f, 0.1f), 0.02f);
        s.With(Paints.Cream).Box(new Vector3(-0.045f, 0.085f, 0.05f), new Vector3(0.14f, 0.12f, 0.01f), 0.004f);
        s.With(0x9C7048);
        // The bars are centred from 0.043 to 0.127, within the cream panel's height, and their
        // fronts at 0.058 lie before the panel's at 0.055.
        for (var i = 0; i < 5; i++)
            s.Box(new Vector3(-0.045f, 0.043f + i * 0.021f, 0.056f), new Vector3(0.12f, 0.008f, 0.004f));
        s.With(Paints.Metal).Box(new Vector3(0.082f, 0.115f, 0.053f), new Vector3(0.04f, 0.04f, 0.014f), 0.012f)
            .Box(new Vector3(0.082f, 0.055f, 0.053f), new Vector3(0.04f, 0.04f, 0.014f), 0.012f)
            .Tube(4, 0.003f, 0.002f, new Vector3(0.11f, 0.17f, -0.03f), new Vector3(0.2f, 0.33f, -0.03f));
    }

    static void DrawWatch(Shaper s)
    {
        s.With(Paints.Marigold, SurfaceKind.Metal)
            .Lathe(default, 18, (0, 0), (0.05f, 0), (0.056f, 0.01f), (0.05f, 0.02f), (0.043f, 0.021f));
        s.With(Paints.Trim).Lathe(default, 18, (0.044f, 0.018f), (0, 0.019f));
        // The watch lies on its back, so the hands are boxes just above the dial. They start near
        // the centre and point along z and x.
        s.With(Paints.Metal).Box(new Vector3(0, 0.021f, 0.012f), new Vector3(0.004f, 0.003f, 0.026f))
            .Box(new Vector3(0.01f, 0.021f, 0), new Vector3(0.022f, 0.003f, 0.004f));
        s.With(Paints.Marigold, SurfaceKind.Metal)
            .Tube(8, 0.008f, 0.008f, new Vector3(0, 0.01f, 0.05f), new Vector3(0, 0.01f, 0.068f))
            .Tube(5, 0.0045f, 0.0045f, [.. Enumerable.Range(0, 14).Select(static i =>
            {
                // The chain starts at z = 0.068, where the crown ends, and spirals outwards. Its
                // last point, i = 13, is turned by 2.08 radians, about 119 degrees, at a radius of
                // 0.094.
                var (sin, cos) = MathF.SinCos(i * 0.16f);
                return new Vector3(sin, 0, cos) * (0.068f + i * 0.002f) + new Vector3(0, 0.006f, 0);
            })]);
    }

    static void DrawToyCar(Shaper s)
    {
        s.With(Paints.Coral).Box(new Vector3(0, 0.04f, 0), new Vector3(0.19f, 0.045f, 0.09f), 0.014f)
            .Box(new Vector3(-0.01f, 0.075f, 0), new Vector3(0.1f, 0.04f, 0.078f), 0.014f);
        // The glass is longer than the cabin, 0.104 against 0.1, but narrower, so it shows only at
        // the front and the rear.
        s.With(Paints.Glass).Box(new Vector3(-0.01f, 0.076f, 0), new Vector3(0.104f, 0.022f, 0.07f), 0.004f);
        s.With(Paints.Metal);
        foreach (var x in new[] { -0.058f, 0.058f })
            foreach (var z in new[] { -0.045f, 0.045f })
                s.Box(new Vector3(x, 0.021f, z), new Vector3(0.042f, 0.042f, 0.018f), 0.016f);
    }

    static void DrawPostcards(Shaper s)
    {
        var colors = new[] { Paints.Cream, 0xA3BECB, Paints.Trim };
        var outer = s.Place;
        for (var i = 0; i < 3; i++)
        {
            // Matrices apply from left to right: a card is first turned about its own centre, by
            // -0.28, 0 or 0.28 radians, then raised, and at last moved with the whole item by
            // outer.
            s.Place = Matrix4x4.CreateRotationY((i - 1) * 0.28f) * Matrix4x4.CreateTranslation(0, i * 0.006f, 0) * outer;
            s.With(colors[i]).Box(new Vector3(0, 0.004f, 0), new Vector3(0.2f, 0.005f, 0.14f));
        }
        // Drawn before Place is restored, so that the picture gets the turn and height of the last
        // card and lies on top of it.
        s.With(Paints.Teal).Box(new Vector3(-0.02f, 0.0075f, 0), new Vector3(0.11f, 0.002f, 0.1f));
        s.Place = outer;
    }

    static void DrawBirdhouse(Shaper s)
    {
        s.With(0xD9A868).Slab([new(-0.1f, 0.01f), new(0.1f, 0.01f), new(0.1f, 0.21f), new(0, 0.31f), new(-0.1f, 0.21f)], 0.18f, 0.004f);
        s.With(0x8A5F3C).Box(new Vector3(0, 0.008f, 0), new Vector3(0.25f, 0.016f, 0.24f), 0.004f)
            .Tube(16, 0.046f, 0.046f, new Vector3(0, 0.185f, 0.085f), new Vector3(0, 0.185f, 0.094f))
            .Tube(6, 0.008f, 0.008f, new Vector3(0, 0.105f, 0.08f), new Vector3(0, 0.105f, 0.15f));
        // The dark hole is narrower than the brown ring but ends 0.002 further forward, so a rim
        // of 0.011 stays visible around it.
        s.With(0x23262D).Tube(16, 0.035f, 0.035f, new Vector3(0, 0.185f, 0.085f), new Vector3(0, 0.185f, 0.096f));
        var outer = s.Place;
        foreach (var side in new[] { -1, 1 })
        {
            // Each half of the roof is turned by 45 degrees about its own middle and only then
            // shifted aside. The angle is that of the gable, which falls 0.1 over a width of 0.1.
            s.Place = Matrix4x4.CreateRotationZ(-side * MathF.PI / 4) * Matrix4x4.CreateTranslation(side * 0.068f, 0.262f, 0.01f) * outer;
            s.With(Paints.Coral).Box(default, new Vector3(0.21f, 0.02f, 0.25f), 0.004f);
        }
        s.Place = outer;
    }

    static void DrawToyBoat(Shaper s)
    {
        s.With(Paints.Teal).Box(new Vector3(0, 0.035f, 0), new Vector3(0.3f, 0.07f, 0.11f), 0.02f, new Vector2(1.2f, 1.15f));
        s.With(0xC08D5E).Tube(5, 0.008f, 0.006f, new Vector3(0.01f, 0.06f, 0), new Vector3(0.01f, 0.36f, 0));
        // Each sail is a sheet of four corners whose upper edge is just 0.002 long, so it looks
        // like a triangle.
        s.With(Paints.Trim).Sheet(new Vector3(0.02f, 0.1f, 0), new Vector3(0.02f, 0.34f, 0), new Vector3(0.022f, 0.34f, 0),
            new Vector3(0.15f, 0.1f, 0));
        s.With(Paints.Coral).Sheet(new Vector3(-0.12f, 0.1f, 0), new Vector3(-0.002f, 0.28f, 0), new Vector3(0, 0.28f, 0),
            new Vector3(0, 0.1f, 0));
    }

    static void DrawKite(Shaper s)
    {
        Vector3[] rim = [new(0, 0.008f, -0.15f), new(0.14f, 0.008f, -0.04f), new(0, 0.008f, 0.2f), new(-0.14f, 0.008f, -0.04f)];
        var middle = new Vector3(0, 0.03f, -0.04f);
        // Passing middle twice reduces the four corners of a sheet to a triangle. The remainder
        // joins the last corner of the rim to the first, and the raised middle gives the kite its
        // shape.
        for (var i = 0; i < 4; i++)
            s.With(i % 2 == 0 ? Paints.Coral : Paints.Marigold).Sheet(middle, middle, rim[i], rim[(i + 1) % 4]);
        s.With(Paints.Trim).Tube(5, 0.005f, 0.005f, rim[0], middle, rim[2]).Tube(5, 0.005f, 0.005f, rim[1], middle, rim[3]);
        Vector3[] tail = [rim[2], new(0.05f, 0.008f, 0.25f), new(0.13f, 0.008f, 0.24f), new(0.2f, 0.008f, 0.17f),
            new(0.24f, 0.008f, 0.08f)];
        s.With(Paints.Teal).Tube(4, 0.005f, 0.005f, tail);
        // Skips the first point, where the tail is tied to the kite, and puts a bow on each of the
        // others.
        foreach (var bow in tail[1..])
            s.Box(bow, new Vector3(0.045f, 0.01f, 0.02f), 0.003f).Box(bow, new Vector3(0.014f, 0.016f, 0.026f), 0.003f);
    }

    /// <summary>
    /// Draws a blueprint with curled ends. Its lines are written as those of letters, on a grid of 4 by 8.
    /// </summary>
    static void DrawPlan(Shaper s, string lines)
    {
        s.With(0x3F7FA8).Box(new Vector3(0, 0.004f, 0), new Vector3(0.3f, 0.006f, 0.24f));
        s.With(0x5E9CC4);
        foreach (var side in new[] { -0.15f, 0.15f })
            s.Tube(10, 0.016f, 0.016f, new Vector3(side, 0.016f, -0.12f), new Vector3(side, 0.016f, 0.12f));
        s.With(Paints.Trim);
        // A comma ends a stroke and a space separates its points, each a digit for the column and
        // one for the row. Column 2 and row 4 are the centre, so "02" becomes x = -0.09 and z =
        // 0.048. A doubled space would give an empty place and fail at its first digit.
        foreach (var line in lines.Split(','))
            s.Tube(4, 0.0045f, 0.0045f, [.. line.Split(' ').Select(static place =>
                new Vector3((place[0] - '2') * 0.045f, 0.008f, ('4' - place[1]) * 0.024f))]);
    }

    /// <summary>Draws a framed picture that leans backwards, with a cloth over its upper left half.</summary>
    static void DrawPainting(Shaper s)
    {
        var outer = s.Place;
        // The turn is about the x axis at y = 0, so the lower edge stays on the ground while the
        // top moves back by about 0.06.
        s.Place = Matrix4x4.CreateRotationX(-0.15f) * outer;
        s.With(0xC58F2C).Box(new Vector3(0, 0.2f, 0), new Vector3(0.5f, 0.4f, 0.04f), 0.012f);
        // The layers of the picture end at 0.022, 0.023, 0.024 and 0.0245, each before the last.
        // The final bar therefore hides the lower edge of the round shape.
        s.With(0xF2B880).Box(new Vector3(0, 0.2f, 0.02f), new Vector3(0.41f, 0.31f, 0.004f));
        s.With(0x2F6F73).Box(new Vector3(0, 0.1f, 0.021f), new Vector3(0.41f, 0.11f, 0.004f));
        s.With(Paints.Coral).Tube(16, 0.042f, 0.042f, new Vector3(0.1f, 0.19f, 0.02f), new Vector3(0.1f, 0.19f, 0.024f));
        s.With(0x2F6F73).Box(new Vector3(0.1f, 0.13f, 0.0225f), new Vector3(0.12f, 0.05f, 0.004f));
        // The cloth hangs in folds from behind the frame; its lower edge slants.
        const int folds = 12;
        // Gives a point on crease i, with x from -0.265 to 0.265, slightly wider than the frame.
        // Odd creases lie 0.014 further forward, which makes the folds.
        Vector3 Fold(int i, float y) => new(-0.265f + i * 0.53f / folds, y, 0.03f + i % 2 * 0.014f);
        for (var i = 0; i < folds; i++)
        {
            // Each strip ends at the height where the next begins, so the lower edge rises without
            // steps from 0.05 at the left to 0.326 at the right.
            var (low, next) = (0.05f + i * 0.023f, 0.05f + (i + 1) * 0.023f);
            s.With(i % 2 == 0 ? 0xEDE6D8 : 0xC9D3DA).Sheet(Fold(i, low), Fold(i, 0.415f), Fold(i + 1, 0.415f), Fold(i + 1, next))
                .Sheet(Fold(i, 0.415f), Fold(i, 0.415f) with { Z = -0.03f }, Fold(i + 1, 0.415f) with { Z = -0.03f }, Fold(i + 1, 0.415f));
        }
        s.Place = outer;
    }

    /// <summary>Draws a dull diamond on a cleaning cloth.</summary>
    static void DrawDiamond(Shaper s)
    {
        s.With(Paints.Marigold).Box(new Vector3(0, 0.004f, 0), new Vector3(0.17f, 0.008f, 0.17f), 0.002f);
        s.With(Paints.Cream).Box(new Vector3(0, 0.005f, 0), new Vector3(0.14f, 0.008f, 0.14f));
        // The stone stands on its point, widens to 0.058 at the same height, and narrows again to
        // a flat top.
        s.With(0x9FB0B4).Lathe(new Vector3(0, 0.008f, 0), 8, (0, 0), (0.058f, 0.058f), (0.04f, 0.085f), (0, 0.085f));
        s.With(0x8A7A62).Lathe(new Vector3(0, 0.0085f, 0), 8, (0.03f, 0.03f), (0.0585f, 0.0585f));
    }

    /// <summary>Draws a pair of shoes in its open box.</summary>
    static void DrawSneakers(Shaper s)
    {
        // The box is solid, so the shoes stand on its top at 0.1, on a sheet of paper. The lid
        // behind it leans back through topShift.
        s.With(Paints.Coral).Box(new Vector3(0, 0.05f, 0), new Vector3(0.36f, 0.1f, 0.24f), 0.004f)
            .Box(new Vector3(0, 0.17f, -0.14f), new Vector3(0.37f, 0.26f, 0.02f), 0.004f, topShift: new Vector3(0, 0, -0.07f));
        s.With(Paints.Trim).Box(new Vector3(0, 0.05f, 0.121f), new Vector3(0.16f, 0.05f, 0.004f))
            .Box(new Vector3(0, 0.1f, 0), new Vector3(0.34f, 0.004f, 0.22f));
        DrawShoe(s, new Vector3(0.01f, 0.1f, -0.05f), Paints.Teal);
        DrawShoe(s, new Vector3(0, 0.1f, 0.055f), Paints.Teal);
    }

    /// <summary>Draws a sports shoe of 30 cm whose toes point along x.</summary>
    internal static void DrawShoe(Shaper s, Vector3 foot, int color)
    {
        var outer = s.Place;
        // Placed before outer in the product, so that foot is measured in the item's own frame and
        // follows any turn that the caller has set.
        s.Place = Matrix4x4.CreateTranslation(foot) * outer;
        s.With(color).Slab([new(-0.14f, 0.025f), new(0.14f, 0.025f), new(0.145f, 0.05f), new(0.115f, 0.068f), new(0.06f, 0.08f),
            new(0.01f, 0.12f), new(-0.03f, 0.132f), new(-0.07f, 0.11f), new(-0.115f, 0.115f), new(-0.14f, 0.135f), new(-0.15f, 0.08f)],
            0.088f, 0.012f);
        // The sole is 0.1 wide and sticks out beyond the upper's 0.088. The stripe is a slab of
        // 0.091 through the whole shoe and so shows by 0.0015 on both sides.
        s.With(Paints.Trim).Slab([new(-0.15f, 0), new(0.135f, 0), new(0.16f, 0.02f), new(0.15f, 0.038f), new(-0.155f, 0.042f)], 0.1f,
                0.008f)
            .Slab([new(-0.08f, 0.05f), new(-0.045f, 0.05f), new(0.01f, 0.085f), new(-0.02f, 0.085f)], 0.091f);
        // The laces climb the slope from the toes to the ankle: each is 0.026 further back and
        // 0.018 higher than the one before.
        for (var i = 0; i < 3; i++)
            s.Box(new Vector3(0.06f - i * 0.026f, 0.09f + i * 0.018f, 0), new Vector3(0.01f, 0.01f, 0.06f), 0.003f);
        s.Place = outer;
    }
}
