/*
 * Builds three meshes from boxes, tubes, lathed shapes and letters: the hall with its view of the
 * airfield, the lamps of the arch, and the aeroplane. Draw calls one method after another, and
 * they all add to the shared shaper s, which becomes a single mesh at the end. DrawLight and
 * DrawPlane use shapers of their own, because their meshes are shown by separate nodes that films
 * switch or move. The player's way runs along x, the back wall stands at z = Back, and the side
 * towards +z has no wall.
 */
namespace City.Airport;

/// <summary>
/// Draws the airport hall: the back wall, and before it the gate, the photo booth, the security arch and the mirrors. A painted line leads
/// to the exit.
/// </summary>
sealed class Hall
{
    /// <summary>
    /// The films, the player's stages and the lamps take their places from these points as well.
    /// The panels of the booth and the mirrors follow only X; their depth is fixed in DrawBooth and
    /// DrawMirror.
    /// </summary>
    internal static readonly Vector3 Booth = new(0, 0, 0), Arch = new(7.5f, 0, 0), Mirror = new(13.5f, 0, 0);

    /// <summary>X coordinate in metres at which the hall ends and the street begins.</summary>
    internal const float Exit = 21;

    /// <summary>
    /// Back is the visible face of the back wall: the panels are .2 thick and centred at Back - .1.
    /// Things that hang on the wall are therefore placed at Back plus a few centimetres.
    /// </summary>
    const float Left = -17, Back = -4.6f, Front = 9, Height = 4.6f;

    /// <summary>
    /// A colour set by With stays in force until the next With. Some shapes below rely on that,
    /// such as the rods and grip of a suitcase, so keep their order.
    /// </summary>
    readonly Shaper s = new();

    internal MeshData Draw()
    {
        DrawFloor();
        DrawGate();
        // The wall starts where the window of the gate ends; -6.6 is also the value of to in
        // DrawGate.
        DrawWall(-6.6f, Exit);
        DrawBooth();
        DrawArch();
        DrawMirror();
        DrawExit();
        Furnish();
        return s.ToMesh();
    }

    void DrawFloor()
    {
        // Tiles lie 2 metres apart but measure 1.99, which leaves the joints. Column plus row,
        // even or odd, picks the colour. Adding 40 keeps both numbers positive: a cast to int cuts
        // towards zero, so without it x = -1 and x = 1 would both land in column 0 and the pattern
        // would break. At x = -17 and z = -4.6 they are 11 and 17, together 28, so that tile gets
        // the first colour.
        for (var x = Left; x < Exit; x += 2)
            for (var z = Back; z < Front; z += 2)
                s.With(((int)((x + 40) / 2) + (int)((z + 40) / 2)) % 2 == 0 ? 0xD9D2C6 : 0xD2CABD)
                    .Floor(new Vector3(x, 0, z), new Vector3(x, 0, z + 1.99f), new Vector3(x + 1.99f, 0, z + 1.99f),
                        new Vector3(x + 1.99f, 0, z));
        // The floor between the tiles, visible in their joints.
        s.With(0xB9B0A2).Floor(new Vector3(Left, -.01f, Back), new Vector3(Left, -.01f, Front),
            new Vector3(Exit, -.01f, Front), new Vector3(Exit, -.01f, Back));
    }

    void DrawWall(float from, float to)
    {
        const float panel = 1.6f;
        for (var x = from; x < to; x += panel)
        {
            // The last panel takes what is left: between -6.6 and 21 fit 17 panels of 1.6 and one
            // of .4. Drawing each .03 narrower leaves a visible joint.
            var width = MathF.Min(panel, to - x);
            s.With(0xA9BBB8).Box(new Vector3(x + width / 2, Height / 2, Back - .1f), new Vector3(width - .03f, Height, .2f), .02f);
        }
        s.With(0x8FA3A1).Box(new Vector3((from + to) / 2, .09f, Back + .03f), new Vector3(to - from, .18f, .08f), .01f);
        s.With(Paints.LampLight, SurfaceKind.Lamp)
            .Box(new Vector3((from + to) / 2, 3.5f, Back + .02f), new Vector3(to - from - .4f, .05f, .06f));
    }

    /// <summary>Draws a window as wide as the gate. Behind it lie the airfield and the hazy city.</summary>
    void DrawGate()
    {
        const float from = -16.4f, to = -6.6f;
        s.With(0x9AA0A6).Floor(new Vector3(-80, -.05f, -40), new Vector3(-80, -.05f, Back), new Vector3(Exit, -.05f, Back),
            new Vector3(Exit, -.05f, -40));
        s.With(Paints.Grass).Floor(new Vector3(-80, -.05f, -70), new Vector3(-80, -.05f, -40), new Vector3(Exit, -.05f, -40),
            new Vector3(Exit, -.05f, -70));
        var random = Seeds.For(7, 0);
        // Each house takes its width, height and colour, and then the step to the next one, from
        // the same random source, so an additional draw changes the houses after it. With steps of
        // 5 to 9 and widths of 4 to 8, neighbours may overlap or leave a gap.
        for (var x = -78f; x < Exit; x += random.Between(5, 9))
        {
            var size = new Vector3(random.Between(4, 8), random.Between(4, 17), 4);
            s.With(random.Pick(0xA9CADA, 0xB5D3DF, 0xBFD8E0)).Box(new Vector3(x, size.Y / 2, -72), size);
        }
        // The stripe is centred on z = -24, the line along which the Landing film moves the
        // aeroplane. It lies .02 above the apron so that the two surfaces do not coincide.
        s.With(0xF7F1E2).Floor(new Vector3(-80, -.03f, -24.2f), new Vector3(-80, -.03f, -23.8f), new Vector3(60, -.03f, -23.8f),
            new Vector3(60, -.03f, -24.2f));
        // The allowance of .1 keeps the fifth post, at -6.6, even if rounding puts the sum of four
        // steps of 2.45 slightly beyond it.
        for (var x = from; x <= to + .1f; x += 2.45f)
            s.With(Paints.Trim).Box(new Vector3(x, Height / 2, Back), new Vector3(.12f, Height, .16f), .02f);
        foreach (var y in new[] { .25f, 3.4f })
            s.With(Paints.Trim).Box(new Vector3((from + to) / 2, y, Back), new Vector3(to - from, .12f, .16f), .02f);
        s.With(Paints.Coral).Box(new Vector3(-11.5f, 3.9f, Back + .1f), new Vector3(3.2f, .62f, .1f), .04f);
        s.With(Paints.Trim).Letters("GATE 7", new Vector3(-11.5f, 3.9f, Back + .17f), -Vector3.UnitX, Vector3.UnitY, .34f);
        for (var i = 0; i < 4; i++)
            Seat(new Vector3(-14.6f + i * .7f, 0, -3.2f));
        s.With(0xA9BBB8).Box(new Vector3(Left, Height / 2, (Back + Front) / 2), new Vector3(.2f, Height, Front - Back));
    }

    void Seat(Vector3 place)
    {
        s.With(Paints.Teal).Box(place + new Vector3(0, .45f, 0), new Vector3(.6f, .08f, .52f), .03f)
            .Box(place + new Vector3(0, .78f, -.26f), new Vector3(.6f, .6f, .07f), .03f);
        s.With(Paints.Metal).Box(place + new Vector3(0, .21f, 0), new Vector3(.06f, .42f, .4f), .01f);
    }

    /// <summary>Draws the photo booth, with a plain cloth behind the person who is photographed.</summary>
    void DrawBooth()
    {
        const float back = -2.3f, width = 3.4f;
        s.With(0x5F8C8A).Box(new Vector3(Booth.X, 1.5f, back), new Vector3(width, 3, .06f), .02f);
        foreach (var side in new[] { -1, 1 })
            s.With(Paints.Trim).Box(new Vector3(Booth.X + side * (width / 2 + .06f), 1.55f, back + .04f), new Vector3(.14f, 3.1f, .2f),
                .03f);
        s.With(Paints.Trim).Box(new Vector3(Booth.X, 3.12f, back + .04f), new Vector3(width + .26f, .16f, .24f), .03f);
        s.With(Paints.Marigold).Box(new Vector3(Booth.X, 3.5f, back + .06f), new Vector3(1.7f, .5f, .1f), .05f);
        s.With(Paints.Metal).Letters("PHOTO", new Vector3(Booth.X, 3.5f, back + .13f), -Vector3.UnitX, Vector3.UnitY, .28f);
        // A disc on the spot where the films let the player stand for the photo. It starts .002
        // above the floor so that the surfaces do not coincide.
        s.With(Paints.Coral).Lathe(Booth + new Vector3(0, .002f, 0), 32, (.42f, 0), (.42f, .008f), (0, .008f));
    }

    void DrawArch()
    {
        // The posts are centred .56 to either side and are .16 thick, which leaves a passage .96
        // wide for the walk along z = 0. The beam's 1.28 is the outer width across both posts.
        foreach (var side in new[] { -1, 1 })
            s.With(0xE9EDEC).Box(Arch + new Vector3(0, 1.1f, side * .56f), new Vector3(.5f, 2.2f, .16f), .05f);
        s.With(0xE9EDEC).Box(Arch + new Vector3(0, 2.28f, 0), new Vector3(.5f, .24f, 1.28f), .05f);
        // The belt for bags beside the arch.
        s.With(Paints.Metal).Box(Arch + new Vector3(0, .42f, -1.6f), new Vector3(3.4f, .84f, .7f), .04f);
        s.With(0x2B2F38).Box(Arch + new Vector3(0, .86f, -1.6f), new Vector3(3.2f, .04f, .56f), .01f);
        s.With(0xE9EDEC).Box(Arch + new Vector3(0, 1.15f, -1.6f), new Vector3(1.2f, .66f, .78f), .08f);
        s.With(Paints.Coral).Box(Arch + new Vector3(-1.2f, 1.02f, -1.6f), new Vector3(.5f, .3f, .36f), .06f);
    }

    void DrawMirror()
    {
        const float back = Back + .06f;
        s.With(0xC9B79C).Box(new Vector3(Mirror.X, 1.7f, back), new Vector3(5.6f, 3.4f, .1f), .02f);
        foreach (var side in new[] { -1, 1 })
        {
            // The mirrors are centred at x = 11.95 and 15.05. Between their frames remain 2
            // metres, in which the bench of 1.5 stands.
            var middle = new Vector3(Mirror.X + side * 1.55f, 1.45f, back + .1f);
            s.With(Paints.Trim).Box(middle, new Vector3(1.1f, 2.3f, .07f), .04f);
            // The pane stands .01 proud of the frame and is .14 smaller each way, so the frame
            // shows as a rim of .07.
            s.With(0xB9CDD2, SurfaceKind.Paint).Box(middle + new Vector3(0, 0, .035f), new Vector3(.96f, 2.16f, .02f));
            s.With(Paints.LampLight, SurfaceKind.Lamp)
                .Lathe(middle + new Vector3(0, 1.3f, .05f), 14, (0, 0), (.09f, .05f), (.09f, .12f), (0, .17f));
        }
        s.With(Paints.Wood).Box(new Vector3(Mirror.X, .42f, back + .42f), new Vector3(1.5f, .08f, .5f), .02f);
        foreach (var side in new[] { -1, 1 })
            s.With(Paints.Metal).Box(new Vector3(Mirror.X + side * .6f, .2f, back + .42f), new Vector3(.05f, .4f, .42f));
    }

    /// <summary>Draws the exit, which is open to the street.</summary>
    void DrawExit()
    {
        const float half = 3.4f, high = 3.1f;
        // Three boxes leave the opening free: one from Back to -3.4, one from 3.4 to Front, and
        // one above it from 3.1 up to Height. The way at z = 0 passes through the middle.
        s.With(0xA9BBB8).Box(new Vector3(Exit, Height / 2, (Back - half) / 2), new Vector3(.2f, Height, -half - Back))
            .Box(new Vector3(Exit, Height / 2, (Front + half) / 2), new Vector3(.2f, Height, Front - half))
            .Box(new Vector3(Exit, (Height + high) / 2, 0), new Vector3(.2f, Height - high, half * 2));
        foreach (var z in new[] { -half, half })
            s.With(Paints.Trim).Box(new Vector3(Exit, high / 2, z), new Vector3(.3f, high, .2f), .04f);
        s.With(Paints.Trim).Box(new Vector3(Exit, high, 0), new Vector3(.3f, .2f, half * 2 + .2f), .04f);
        s.With(Paints.Teal).Box(new Vector3(Exit - .14f, 3.6f, 0), new Vector3(.12f, .6f, 3.2f), .04f);
        s.With(Paints.Trim).Letters("CITY", new Vector3(Exit - .22f, 3.6f, 0), -Vector3.UnitZ, Vector3.UnitY, .36f);
    }

    void Furnish()
    {
        for (var x = -12f; x < Exit; x += 2)
            s.With(Paints.Marigold).Floor(new Vector3(x, .004f, .86f), new Vector3(x, .004f, 1), new Vector3(x + 1.2f, .004f, 1),
                new Vector3(x + 1.2f, .004f, .86f));
        foreach (var x in new[] { -5.6f, 3.1f, 10, 17.2f })
            Put(Furniture.Planter, new Vector3(x, 0, Back + .6f));
        Put(Furniture.Bin, new Vector3(-2.5f, 0, Back + .5f));
        DrawPoster(-3.9f);
        DrawBoard(4.1f);
        s.With(Paints.Teal).Box(new Vector3(7.2f, 2.9f, Back + .06f), new Vector3(2.8f, .5f, .1f), .04f);
        s.With(Paints.Trim).Letters("SECURITY", new Vector3(7.2f, 2.9f, Back + .12f), -Vector3.UnitX, Vector3.UnitY, .26f);
        // Each suitcase stands near a passenger whom AirportRecipe places by its own numbers: the
        // one at x = -13.6 belongs to the figure at -14.2, the one at 18.2 to the figure at 18.6.
        // Move them together.
        Suitcase(new Vector3(-13.6f, 0, -2.5f), Paints.Coral);
        Suitcase(new Vector3(-8.3f, 0, -3.5f), Paints.Marigold);
        Suitcase(new Vector3(5.8f, 0, -3.6f), Paints.Teal);
        Suitcase(new Vector3(18.2f, 0, -2.5f), Paints.Coral);
    }

    void Put(Prop prop, Vector3 place)
    {
        // The prop draws around its own origin, and Place carries that to the spot. Without the
        // reset, whatever is drawn next, such as the poster, would be shifted as well.
        s.Place = Matrix4x4.CreateTranslation(place);
        prop.Draw(s, Detail.Near);
        s.Place = Matrix4x4.Identity;
    }

    /// <summary>Draws a poster of the city.</summary>
    void DrawPoster(float x)
    {
        const float z = Back + .06f;
        s.With(Paints.Trim).Box(new Vector3(x, 2, z), new Vector3(2.1f, 2.7f, .08f), .03f);
        s.With(0x9CD0E6).Box(new Vector3(x, 2, z + .03f), new Vector3(1.9f, 2.5f, .04f));
        s.With(Paints.Marigold).Tube(24, .34f, .34f, new Vector3(x - .4f, 2.35f, z + .04f), new Vector3(x - .4f, 2.35f, z + .06f));
        // Distance from the middle, height and colour. The houses are .36 wide, so the outermost
        // reaches .76 + .18 = .94, just inside the edge of the picture at .95.
        var houses = new[] { (.72f, .9f, 0xD98A66), (.34f, 1.35f, 0xF6ECD9), (-.06f, .75f, Paints.Teal), (-.42f, 1.1f, 0xEDB9A2),
            (-.76f, .65f, Paints.Coral) };
        foreach (var (aside, height, color) in houses)
            s.With(color).Box(new Vector3(x + aside, .78f + height / 2, z + .07f), new Vector3(.36f, height, .04f), .01f);
        s.With(Paints.Trim).Letters("VEYRA", new Vector3(x, 2.95f, z + .06f), -Vector3.UnitX, Vector3.UnitY, .3f);
    }

    void DrawBoard(float x)
    {
        // Each line is padded to 18 characters so that the rows match. They stand at 2.8, 2.54 and
        // 2.28; a fourth would come to 2.02, below the board's lower edge at 2.05.
        string[] lines = ["10.20  HARBOUR   2", "10.45  GREENHILL 5", "11.05  NORTHBAY  7"];
        s.With(0x23272E).Box(new Vector3(x, 2.7f, Back + .07f), new Vector3(3.3f, 1.3f, .12f), .04f);
        s.With(Paints.Trim, glow: 200).Letters("ARRIVALS", new Vector3(x, 3.12f, Back + .14f), -Vector3.UnitX, Vector3.UnitY, .2f);
        foreach (var (i, line) in lines.Index())
            s.With(Paints.Marigold, glow: 200)
                .Letters(line, new Vector3(x, 2.8f - i * .26f, Back + .14f), -Vector3.UnitX, Vector3.UnitY, .15f);
    }

    void Suitcase(Vector3 place, int color)
    {
        s.With(color, SurfaceKind.Paint).Box(place + new Vector3(0, .36f, 0), new Vector3(.42f, .6f, .24f), .05f);
        s.With(Paints.Metal).Box(place + new Vector3(0, .03f, 0), new Vector3(.34f, .06f, .16f), .01f);
        foreach (var side in new[] { -.11f, .11f })
            s.Box(place + new Vector3(side, .8f, -.06f), new Vector3(.02f, .3f, .02f));
        s.Box(place + new Vector3(0, .95f, -.06f), new Vector3(.26f, .04f, .04f), .01f);
    }

    /// <summary>Returns the lamps of the security arch. The mesh is white, because the renderer gives the lamps their colour.</summary>
    internal static MeshData DrawLight()
    {
        // Drawn around the origin, because the nodes Red and Green put this mesh at Arch. The two
        // boxes lie on the faces of the beam, .25 to either side of its middle.
        var s = new Shaper().With(0xFFFFFF, SurfaceKind.Lamp, slot: 1);
        s.Box(new Vector3(-.27f, 2.28f, 0), new Vector3(.04f, .1f, .9f), .01f)
            .Box(new Vector3(.27f, 2.28f, 0), new Vector3(.04f, .1f, .9f), .01f);
        return s.ToMesh();
    }

    /// <summary>Returns the aeroplane, whose nose points in the direction of +x.</summary>
    internal static MeshData DrawPlane()
    {
        var s = new Shaper();
        const float high = 2.6f;
        s.With(Paints.Trim, SurfaceKind.Paint).Tube(20, .3f, 1.5f, new Vector3(-11, high + 1, 0), new Vector3(-5, high, 0));
        s.Tube(20, 1.5f, 1.5f, new Vector3(-5, high, 0), new Vector3(7, high, 0));
        s.Tube(20, 1.5f, .35f, new Vector3(7, high, 0), new Vector3(9.6f, high - .35f, 0));
        s.With(Paints.Coral, SurfaceKind.Paint)
            .Box(new Vector3(-9.6f, high + 3, 0), new Vector3(2, 3.6f, .2f), .08f, topShift: new Vector3(-1.2f, 0, 0));
        s.Box(new Vector3(-10, high + 1.3f, 0), new Vector3(1.3f, .14f, 5.4f), .05f);
        s.With(0xE3E6E4, SurfaceKind.Paint).Box(new Vector3(0, high - .7f, 0), new Vector3(2.8f, .2f, 21), .08f);
        foreach (var side in new[] { -1, 1 })
        {
            s.With(Paints.Teal, SurfaceKind.Paint)
                .Tube(14, .62f, .5f, new Vector3(2.2f, high - 1.3f, side * 4.6f), new Vector3(-.8f, high - 1.3f, side * 4.6f));
            s.With(Paints.Metal).Tube(8, .1f, .1f, new Vector3(-.6f, high - 1, side * 1.3f), new Vector3(-.6f, .4f, side * 1.3f));
            // The centre lies as high as the radius, .45 here and .35 for the nose wheel below, so
            // the wheels touch y = 0.
            s.Tube(12, .45f, .45f, new Vector3(-.6f, .45f, side * 1.1f), new Vector3(-.6f, .45f, side * 1.5f));
        }
        s.With(Paints.Metal).Tube(8, .08f, .08f, new Vector3(7, high - 1, 0), new Vector3(7, .3f, 0))
            .Tube(12, .35f, .35f, new Vector3(7, .35f, -.15f), new Vector3(7, .35f, .15f));
        // Fifteen windows, only on the +z side, which faces the hall. At .35 above its axis the
        // hull of radius 1.5 is about 1.46 deep, so the panes sit on its skin.
        for (var x = -4.5f; x < 6.6f; x += .75f)
            s.With(0x35566B, SurfaceKind.Glass).Box(new Vector3(x, high + .35f, 1.46f), new Vector3(.3f, .38f, .06f), .03f);
        s.With(0x35566B, SurfaceKind.Glass).Box(new Vector3(8.1f, high + .45f, 0), new Vector3(.7f, .36f, 1.3f), .05f);
        s.With(Paints.Coral, SurfaceKind.Paint).Box(new Vector3(1, high - .25f, 1.47f), new Vector3(12, .16f, .06f));
        return s.ToMesh();
    }
}
