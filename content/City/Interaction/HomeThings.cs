/*
 * Builds the table of furniture and devices, each with an id, a name and the flags that the caller
 * passes in; most also get methods here that draw them. All makes a new array on each call, and
 * the drawing methods go into it as delegates that run later on a Shaper. Some sizes and places
 * appear both in the table and in the drawings, such as the door's hinges, the television's screen
 * and the lamp's shade, so they have to be changed together. Heights count from the floor, and
 * fronts face z.
 */
namespace City.Interaction;

/// <summary>The things in homes that players use. Their flags tell the server what can be done with them.</summary>
static class HomeThings
{
    const int Wood = 0xC08D5E, Dark = 0x8A5F3C;

    /// <summary>Width in metres of one leaf of a shop's double door.</summary>
    const float Leaf = 0.84f;

    /// <summary>Height in metres of one leaf of a shop's double door.</summary>
    const float LeafHeight = 2.66f;

    /// <summary>
    /// No id occurs twice, though 71 to 73 stand among the lower ones. The door's leaves hang at x
    /// = 0.85 and -0.85 and are 0.84 wide, so they leave a gap of 0.02 in the middle; turns with
    /// opposite signs swing both to the same side. Workbench and scales have their Stand at z = 0.8
    /// and 0.72, beyond the fronts of their solids at 0.375 and 0.275, so that a player there isn't
    /// inside them. Of the television's three films, just the first starts enabled.
    /// </summary>
    internal static ThingKind[] All(int furniture, int door, int lamp, int device, int bench, int appraising, int phone) =>
    [
        new(13, "Bed", furniture) { Reach = 1.9f, Stand = (default, 0), Guid = "2" },
        // Seats on which players can turn round, or move over to make room for others.
        new(71, "Chair", furniture) { Reach = 1.3f, Stand = (default, 0), Guid = "1", Script = "Chair" },
        new(72, "Sofa", furniture) { Reach = 1.3f, Stand = (default, 0), Guid = "1", Script = "Sofa" },
        new(14, "ShopDoor", door)
        {
            Reach = 2.3f, Draw = DrawFrame, Barrier = new(new Vector3(0, 1.3f, 0), new Vector3(1.7f, 2.6f, 0.08f)),
            Parts = [new("Left", new(Leaf + 0.01f, 0.02f, 0), new(0, -96, 0), static s => DrawLeaf(s, -1)),
                new("Right", new(-Leaf - 0.01f, 0.02f, 0), new(0, 96, 0), static s => DrawLeaf(s, 1))],
        },
        new(15, "FloorLamp", lamp)
        {
            Draw = DrawLamp, Glow = DrawShade, Solid = Solid.Post(0.16f, 1.6f),
            Running = [new Node("Light", new(0, 1.5f, 0)).With("Lamp", ("Range", 6), ("Strength", 0.8f))],
        },
        new(16, "Television", device)
        {
            Reach = 2.4f, Draw = DrawTelevision, Script = "InteractTelevision",
            Solid = new(new Vector3(0, 0.6f, 0), new Vector3(1.4f, 1.2f, 0.45f)),
            Running =
            [
                Film(true, "City", "Promenade_Dusk", "Roofs", "Avenue_Night", "Promenade", "City_Dusk"),
                Film(false, "Promenade", "Promenade_Dusk", "Promenade_Night"),
                Film(false, "Avenue_Night", "City_Night", "Roofs_Night"),
                new Node("Sound", new(0, 0.9f, 0)).With("EmitterSound", ("AudioEvents", new[] { "Thing_Television" })),
            ],
        },
        new(17, "Radio", device)
        {
            Draw = DrawRadio, Script = "InteractRadio", Glow = DrawDial,
            Solid = new(new Vector3(0, 0.4f, 0), new Vector3(1.5f, 0.8f, 0.46f)),
            Running = [new Node("Sound", new(0, 0.95f, 0)).With("EmitterSound", ("AudioEvents", new[] { "Thing_Radio" }))],
        },
        new(73, "Telephone", phone)
        {
            Draw = DrawTelephone, Script = "InteractHomePhone", Solid = new(new Vector3(0, 0.4f, 0), new Vector3(0.5f, 0.8f, 0.4f)),
        },
        new(18, "Workbench", bench)
        {
            Reach = 2.2f, Stand = (new(0, 0, 0.8f), 180), Draw = DrawWorkbench, Script = "Workbench", Guid = "Workbench",
            Actor = "Hammering",
            Solid = new(new Vector3(0, 0.45f, 0), new Vector3(2.1f, 0.9f, 0.75f)),
        },
        new(19, "Scales", appraising)
        {
            Stand = (new(0, 0, 0.72f), 180), Draw = DrawScales, Solid = new(new Vector3(0, 0.5f, 0), new Vector3(0.8f, 1, 0.55f)),
        },
    ];

    /// <summary>Returns one of the films that a television shows.</summary>
    static Node Film(bool isOn, params string[] pictures) => new Node("Film", new(0, 0.96f, 0.066f), new(0, 180, 0)).With("MovingPicture",
        ("IsEnabled", isOn), ("Size", new[] { 1.14f, 0.62f }), ("Pictures", pictures.Select(static name => $"UI/Pictures/{name}.jpg")));

    /// <summary>Draws a telephone with a cord, on a small table.</summary>
    static void DrawTelephone(Shaper s)
    {
        // The top spans 0.68 to 0.72: the legs end at its underside and the telephone's body
        // starts on its surface, so a new height moves all three.
        s.With(Wood).Box(new Vector3(0, 0.7f, 0), new Vector3(0.5f, 0.04f, 0.4f), 0.01f);
        s.With(Dark);
        foreach (var x in new[] { -0.2f, 0.2f })
            foreach (var z in new[] { -0.15f, 0.15f })
                s.Box(new Vector3(x, 0.34f, z), new Vector3(0.04f, 0.68f, 0.04f));
        s.With(Paints.Coral).Box(new Vector3(0, 0.76f, 0), new Vector3(0.24f, 0.08f, 0.2f), 0.02f)
            .Box(new Vector3(0, 0.85f, -0.03f), new Vector3(0.3f, 0.035f, 0.05f), 0.015f)
            .Box(new Vector3(-0.13f, 0.83f, -0.03f), new Vector3(0.05f, 0.05f, 0.06f), 0.015f)
            .Box(new Vector3(0.13f, 0.83f, -0.03f), new Vector3(0.05f, 0.05f, 0.06f), 0.015f);
        s.With(Paints.Cream).Lathe(new Vector3(0, 0.8f, 0.04f), 16, (0.06f, 0), (0.055f, 0.012f), (0, 0.012f));
        // The cord leaves the left end of the receiver, sags outside the body and comes back to
        // its side at x = -0.12.
        s.With(Dark).Tube(5, 0.006f, 0.006f, new Vector3(-0.15f, 0.82f, -0.03f), new Vector3(-0.2f, 0.74f, 0.05f),
            new Vector3(-0.12f, 0.74f, 0.06f));
    }

    /// <summary>
    /// The sill is 0.016 high and the leaves hang at 0.02, which leaves them 4 mm to swing over it.
    /// </summary>
    static void DrawFrame(Shaper s) => s.With(ShopRoom.Frame).Box(new Vector3(0, 0.008f, 0), new Vector3(1.72f, 0.016f, 0.1f));

    /// <summary>Draws a leaf of the double door from its hinge. <paramref name="way"/> is the direction of the other leaf.</summary>
    static void DrawLeaf(Shaper s, int way)
    {
        // The hinge is at x = 0, and way multiplies each x, so one method draws both leaves as
        // mirror images. The uprights cover 0 to 0.08 and 0.76 to 0.84 from the hinge.
        s.With(ShopRoom.Frame);
        foreach (var x in new[] { 0.04f, Leaf - 0.04f })
            s.Box(new Vector3(way * x, LeafHeight / 2, 0), new Vector3(0.08f, LeafHeight, 0.05f), 0.008f);
        // Pairs are the middle and height of a rail. Rails run from 0.05 to 0.79, so they end 3 cm
        // inside the uprights, and they are 5 mm thinner, which keeps their faces out of the same
        // plane.
        foreach (var (y, height) in new[] { (0.16f, 0.32f), (1.02f, 0.09f), (2.22f, 0.08f), (LeafHeight - 0.05f, 0.1f) })
            s.Box(new Vector3(way * Leaf / 2, y, 0), new Vector3(Leaf - 0.1f, height, 0.045f));
        s.With(Paints.Marigold, SurfaceKind.Metal);
        // One handle on each face of the leaf, on the upright furthest from the hinge.
        foreach (var z in new[] { -0.06f, 0.06f })
            s.Tube(6, 0.014f, 0.014f, new Vector3(way * (Leaf - 0.08f), 0.9f, z), new Vector3(way * (Leaf - 0.08f), 1.3f, z));
    }

    static void DrawLamp(Shaper s)
    {
        s.With(Dark).Lathe(default, 18, (0.17f, 0), (0.17f, 0.02f), (0.03f, 0.05f));
        s.Tube(8, 0.014f, 0.014f, new Vector3(0, 0.03f, 0), new Vector3(0, 1.4f, 0));
        s.With(Paints.Cream).Lathe(default, 18, (0.22f, 1.34f), (0.15f, 1.64f));
    }

    /// <summary>
    /// Fits over the cream shade of DrawLamp: 3 to 4 mm wider and 2 mm longer at each end, with the
    /// same 18 sides, so the glowing surface hides the plain one. The light in All, at 1.5, lies
    /// between the ends of both.
    /// </summary>
    static void DrawShade(Shaper s) =>
        s.With(Paints.LampLight, SurfaceKind.Lamp).Lathe(default, 18, (0.224f, 1.338f), (0.153f, 1.642f));

    /// <summary>Draws a television on a low cupboard. Its screen faces z.</summary>
    static void DrawTelevision(Shaper s)
    {
        s.With(Wood).Box(new Vector3(0, 0.28f, 0), new Vector3(1.4f, 0.42f, 0.42f), 0.015f);
        s.With(0xF7EFE0);
        foreach (var x in new[] { -0.34f, 0.34f })
            s.Box(new Vector3(x, 0.28f, 0.213f), new Vector3(0.64f, 0.34f, 0.015f), 0.006f);
        s.With(Dark);
        foreach (var x in new[] { -0.6f, 0.6f })
            s.Box(new Vector3(x, 0.035f, 0), new Vector3(0.06f, 0.07f, 0.34f));
        // The set spans 0.6 to 1.32 and its front is at z = 0.055. The foot drawn next reaches
        // 0.61, so the two overlap and no gap shows.
        s.With(0x23262D).Box(new Vector3(0, 0.96f, 0.02f), new Vector3(1.24f, 0.72f, 0.07f), 0.015f);
        s.Box(new Vector3(0, 0.55f, 0), new Vector3(0.5f, 0.12f, 0.2f), 0.02f);
        // The screen has the same middle and size, 1.14 by 0.62, as the picture in Film, which
        // hangs at z = 0.066, 8 mm in front of this glass. If the set moves forwards by more than
        // that, it covers the film.
        s.With(0x3C4654, SurfaceKind.Glass).Box(new Vector3(0, 0.96f, 0.056f), new Vector3(1.14f, 0.62f, 0.004f));
    }

    static void DrawRadio(Shaper s)
    {
        s.With(Wood).Box(new Vector3(0, 0.42f, 0), new Vector3(1.5f, 0.66f, 0.44f), 0.015f);
        s.With(Dark);
        foreach (var x in new[] { -0.64f, 0.64f })
            s.Box(new Vector3(x, 0.05f, 0), new Vector3(0.06f, 0.1f, 0.34f));
        // Three doors, 0.45 wide on a step of 0.48, leave gaps of 3 cm; the middle one has its own
        // colour.
        for (var i = -1; i <= 1; i++)
        {
            s.With(i == 0 ? Paints.Teal : 0xF7EFE0).Box(new Vector3(i * 0.48f, 0.42f, 0.223f), new Vector3(0.45f, 0.56f, 0.015f), 0.006f);
            s.With(Paints.Marigold, SurfaceKind.Metal).Box(new Vector3(i * 0.48f, 0.62f, 0.24f), new Vector3(0.12f, 0.02f, 0.02f));
        }
        s.With(Paints.Coral).Box(new Vector3(0, 0.92f, 0), new Vector3(0.5f, 0.32f, 0.2f), 0.05f);
        s.With(Paints.Cream).Box(new Vector3(-0.09f, 0.92f, 0.1f), new Vector3(0.26f, 0.24f, 0.015f), 0.006f);
        s.With(Dark);
        for (var i = 0; i < 6; i++)
            s.Box(new Vector3(-0.09f, 0.83f + i * 0.036f, 0.11f), new Vector3(0.22f, 0.012f, 0.006f));
        s.With(Paints.Marigold, SurfaceKind.Metal).Box(new Vector3(0.15f, 0.85f, 0.11f), new Vector3(0.06f, 0.06f, 0.03f), 0.02f)
            .Tube(5, 0.004f, 0.003f, new Vector3(0.2f, 1.06f, -0.05f), new Vector3(0.34f, 1.4f, -0.05f));
        s.With(0x4A3A2C).Box(new Vector3(0.15f, 0.98f, 0.1f), new Vector3(0.13f, 0.09f, 0.015f));
    }

    /// <summary>
    /// Has the place and size of the dark dial in DrawRadio but lies 6 mm further forward, so it
    /// covers that dial completely. Move both together.
    /// </summary>
    static void DrawDial(Shaper s) => s.With(Paints.LampLight, SurfaceKind.Lamp)
        .Box(new Vector3(0.15f, 0.98f, 0.106f), new Vector3(0.13f, 0.09f, 0.015f));

    static void DrawWorkbench(Shaper s)
    {
        // The top spans 0.815 to 0.905. The legs reach 0.82, just inside it, and the tools are
        // placed to lie on 0.905, so a change of height affects them all.
        s.With(Wood).Box(new Vector3(0, 0.86f, 0), new Vector3(2.1f, 0.09f, 0.75f), 0.015f);
        s.With(Dark);
        foreach (var x in new[] { -0.92f, 0.92f })
            foreach (var z in new[] { -0.28f, 0.28f })
                s.Box(new Vector3(x, 0.41f, z), new Vector3(0.1f, 0.82f, 0.1f), 0.01f);
        s.Box(new Vector3(0, 0.25f, 0), new Vector3(1.9f, 0.05f, 0.6f), 0.01f);
        s.With(Paints.Coral).Box(new Vector3(-0.5f, 0.4f, 0), new Vector3(0.55f, 0.24f, 0.4f), 0.02f);
        // A vice, a saw, a hammer and a board that is being worked on.
        s.With(0x4F6A74, SurfaceKind.Metal).Box(new Vector3(0.8f, 0.97f, 0.28f), new Vector3(0.24f, 0.13f, 0.1f), 0.015f)
            .Box(new Vector3(0.8f, 0.97f, 0.43f), new Vector3(0.24f, 0.13f, 0.05f), 0.015f)
            .Tube(6, 0.014f, 0.014f, new Vector3(0.8f, 0.95f, 0.3f), new Vector3(0.8f, 0.95f, 0.56f))
            .Tube(5, 0.009f, 0.009f, new Vector3(0.7f, 0.95f, 0.55f), new Vector3(0.9f, 0.95f, 0.55f));
        s.With(0xE3C08F).Box(new Vector3(0.05f, 0.925f, 0.05f), new Vector3(0.9f, 0.035f, 0.17f), 0.004f);
        s.With(Paints.Metal, SurfaceKind.Metal).Box(new Vector3(-0.62f, 0.93f, -0.08f), new Vector3(0.14f, 0.05f, 0.05f), 0.01f);
        s.With(Paints.Teal).Tube(6, 0.016f, 0.014f, new Vector3(-0.62f, 0.925f, -0.06f), new Vector3(-0.55f, 0.925f, 0.24f));
        // The blade runs from x = -0.15 to 0.35; the grip drawn next overlaps its end by 1.5 cm,
        // so the two look joined.
        s.With(0xC9CED2, SurfaceKind.Metal).Box(new Vector3(0.1f, 0.91f, -0.22f), new Vector3(0.5f, 0.006f, 0.11f));
        s.With(Paints.Coral).Box(new Vector3(-0.2f, 0.92f, -0.22f), new Vector3(0.13f, 0.03f, 0.12f), 0.012f);
    }

    /// <summary>Draws scales with two bowls, and a magnifying glass.</summary>
    static void DrawScales(Shaper s)
    {
        s.With(Dark).Box(new Vector3(0, 0.42f, 0), new Vector3(0.8f, 0.84f, 0.55f), 0.02f);
        s.With(Paints.Teal).Box(new Vector3(0, 0.86f, 0), new Vector3(0.86f, 0.05f, 0.6f), 0.015f);
        s.With(0xF7EFE0).Box(new Vector3(0, 0.45f, 0.28f), new Vector3(0.6f, 0.6f, 0.015f), 0.008f);
        // The stand rises from 0.885, the surface of the top. Beam, strings and bowls have no
        // colour of their own and keep this one, so a With between them would change them.
        s.With(Paints.Marigold, SurfaceKind.Metal)
            .Lathe(new Vector3(0, 0.885f, -0.08f), 16, (0.13f, 0), (0.12f, 0.03f), (0.02f, 0.05f), (0.018f, 0.5f),
                (0.03f, 0.52f), (0, 0.56f))
            .Box(new Vector3(0, 1.36f, -0.08f), new Vector3(0.62f, 0.025f, 0.025f), 0.008f);
        foreach (var side in new[] { -1, 1 })
        {
            var bowl = new Vector3(side * 0.29f, 1.04f, -0.08f);
            // Two strings for each bowl run from the beam, at 1.35, to points 0.1 either side of
            // the bowl's middle and 0.035 up, close to its edge. They don't follow by themselves
            // if the beam is moved.
            foreach (var edge in new[] { -0.1f, 0.1f })
                s.Tube(3, 0.003f, 0.003f, new Vector3(side * 0.29f, 1.35f, -0.08f), bowl + new Vector3(edge, 0.035f, 0));
            // The profile goes out along the underside to 0.12, then back in from 0.11 to the
            // middle at 0.012, which gives the bowl a thickness and a hollow.
            s.Lathe(bowl, 16, (0, 0), (0.07f, 0.008f), (0.12f, 0.04f), (0.11f, 0.04f), (0, 0.012f));
        }
        s.With(0xBFD6D8, SurfaceKind.Glass).Lathe(new Vector3(0.25f, 0.89f, 0.17f), 14, (0.06f, 0), (0.06f, 0.012f), (0, 0.018f));
        // The handle starts about 0.063 from the middle of the glass, right at its edge of 0.06,
        // and points away from it.
        s.With(Paints.Metal).Tube(5, 0.01f, 0.012f, new Vector3(0.19f, 0.895f, 0.19f), new Vector3(0.08f, 0.895f, 0.23f));
    }
}
