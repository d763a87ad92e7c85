/*
 * Builds the hairdresser's room in two halves: Draw adds fixed shapes and colliders, and Furnish
 * lists the live objects of the room's template, such as mirrors, trigger and camera. ShopRoom
 * runs Draw once for the near and then once for the middle level of detail, clearing the colliders
 * before each run. The seat of the first chair is left out of the room's mesh; AddMeshes writes it
 * as a mesh of its own and Furnish places it, so that it can turn.
 */
namespace City.Rooms;

/// <summary>The hairdresser's shop: two chairs before mirrors at the back, a basin, and a bench for waiting customers.</summary>
sealed class Salon : ShopRoom
{
    /// <summary>Places of the two chairs. The player is served on the first one. Both face the mirrors at the back wall.</summary>
    static readonly Vector3 chair = new(-1.15f, 0, -5.75f), other = new(1.15f, 0, -5.75f);

    const string Seat = "City/Rooms/Seat.mesh";

    const float MirrorHeight = 1.55f;

    protected override int[] ShopIds => [4];

    /// <summary>Place of the hairdresser: between the chairs, so that the way from the door stays free.</summary>
    internal override Vector3? Keeper => (chair + other) / 2 - new Vector3(0, 0, 0.7f);

    /// <summary>
    /// The model gets the colliders of the last run, the one for middle detail, so each Block here
    /// and in the helpers must be reached even when IsNear is false.
    /// </summary>
    protected override void Draw()
    {
        // The 14 columns run along the depth of 7 m and the 12 rows across the width, which gives
        // tiles of about half a metre. Without near detail, Surface halves both counts and the
        // tiles double in size.
        Surface(new Vector3(Right, Floor, -Front), new Vector3(0, 0, -Depth), new Vector3(Width, 0, 0), 14, 12,
            (column, row) => (column + row) % 2 == 0 ? 0xF4ECDD : 0x9DB8A6);
        // DrawWalls knows the back wall by its colour, so a side colour equal to back would lose
        // its lower panel and rail.
        DrawWalls(side: 0xF6E4D2, lower: 0xE9B7A0, back: 0x7FA79A, ceiling: 0xFAF4EA);
        foreach (var place in new[] { chair, other })
        {
            S.With(0xC9CED2, SurfaceKind.Metal)
                .Lathe(place, 24, (0.33f, 0.012f), (0.33f, 0.035f), (0.07f, 0.06f), (0.05f, 0.07f), (0.05f, 0.34f), (0.1f, 0.36f));
            Block(place + new Vector3(0, 0.4f, 0.06f), new Vector3(0.54f, 0.8f, 0.6f));
            DrawMirrorFrame(place.X);
        }
        // Drawing the first seat here too would leave a still copy inside the one that turns.
        DrawSeat(other);
        DrawShelf();
        DrawBasin(new Vector3(Left - 0.42f, 0, -3.9f));
        DrawProducts(new Vector3(Left - 0.14f, 0, -2.25f));
        DrawBench(new Vector3(Right + 0.34f, 0, -3.2f));
        DrawPodium();
        foreach (var place in new Vector3[] { new(-1.15f, 2.6f, -4.6f), new(1.15f, 2.6f, -4.6f), new(0, 2.6f, -2.2f) })
            DrawPendant(place, Paints.Marigold, 0.22f);
        DrawPlant(new Vector3(Right + 0.32f, 0, -5), 1.1f);
        S.With(Paints.Trim, SurfaceKind.Lamp).Letters("SALON", new Vector3(0, 2.6f, Back + 0.03f), -Vector3.UnitX, Vector3.UnitY, 0.25f);
    }

    /// <summary>
    /// Serve finds Player, Camera and Seat by name, so names and references must change together.
    /// The trigger reaches from x -2 to 2 and from z -6.5 to -4.6, around both chairs.
    /// </summary>
    protected override IEnumerable<object> Furnish() =>
    [
        MirrorAt(chair.X), MirrorAt(other.X),
        // Players are offered a haircut beside either of the two chairs.
        Serve("HairStoreChair", new Vector3(0, 1, chair.Z + 0.2f), new Vector3(4, 2, 1.9f), turn: 150, ("Seat", "Seat"), ("ExitTurn", -90)),
        // The chair turns the customer to the middle of the room before they get up.
        Put("Seat", chair, 0, Component("MeshRenderer", ("Mesh", Seat), ("Shadows", "None"))),
        Put("Player", chair, 180), Film(chair + new Vector3(0.45f, 1.25f, -1.15f), chair + new Vector3(0, 1.06f, 0)),
    ];

    /// <summary>
    /// The mirror lies 1 cm before the metal plate of DrawMirrorFrame, whose face is at Back +
    /// 0.075, so that the two surfaces don't coincide.
    /// </summary>
    object MirrorAt(float x) => Put("Mirror", new Vector3(x, MirrorHeight, Back + 0.085f), 0,
        Component("MirrorCamera", ("Size", new[] { 1f, 1.2f })));

    /// <summary>
    /// The seat is drawn around the origin, because Furnish supplies its place.
    /// </summary>
    protected override void AddMeshes(IOutput output) => output.AddMesh(Seat, Make(Detail.Near, () => DrawSeat(default)));

    /// <summary>
    /// Foot and collider stay in Draw: they don't turn, and AddMeshes calls this method only for a
    /// mesh.
    /// </summary>
    void DrawSeat(Vector3 place)
    {
        S.With(Paints.Coral).Box(place + new Vector3(0, 0.4f, 0.02f), new Vector3(0.52f, 0.12f, 0.52f), Round(0.045f));
        S.Box(place + new Vector3(0, 0.78f, 0.3f), new Vector3(0.5f, 0.62f, 0.11f), Round(0.045f), topShift: new Vector3(0, 0, 0.07f));
        S.With(0xC9CED2, SurfaceKind.Metal);
        foreach (var side in new[] { -0.34f, 0.34f })
        {
            S.Tube(6, 0.016f, 0.016f, place + new Vector3(side, 0.4f, -0.12f), place + new Vector3(side, 0.62f, -0.12f));
            S.Tube(6, 0.016f, 0.016f, place + new Vector3(side, 0.4f, 0.2f), place + new Vector3(side, 0.62f, 0.2f));
        }
        S.With(0x3A2F33);
        foreach (var side in new[] { -0.34f, 0.34f })
            S.Box(place + new Vector3(side, 0.64f, 0.04f), new Vector3(0.075f, 0.05f, 0.42f), Round(0.02f));
    }

    void DrawMirrorFrame(float x)
    {
        var middle = new Vector3(x, MirrorHeight, Back + 0.03f);
        S.With(Paints.Trim).Box(middle, new Vector3(1.3f, 1.5f, 0.07f), Round(0.03f));
        S.With(0xB9CDD2, SurfaceKind.Metal).Box(middle + new Vector3(0, 0, 0.035f), new Vector3(1.02f, 1.22f, 0.02f));
        if (!IsNear)
            return;
        // Five lamps on each side, from 0.56 below the middle to 0.56 above it. At 0.58 they sit
        // on the rim between the plate's edge at 0.51 and the frame's at 0.65.
        for (var i = 0; i < 5; i++)
            foreach (var side in new[] { -0.58f, 0.58f })
                S.With(Paints.LampLight, SurfaceKind.Lamp)
                    .Box(middle + new Vector3(side, (i - 2) * 0.28f, 0.055f), new Vector3(0.08f, 0.08f, 0.05f), 0.024f);
    }

    /// <summary>Draws the shelf below the mirrors, with combs and bottles.</summary>
    void DrawShelf()
    {
        var board = new Vector3(0, 0.74f, Back + 0.19f);
        S.With(0xC08D5E).Box(board, new Vector3(4.4f, 0.05f, 0.36f), Round(0.015f));
        Block(board with { Y = 0.4f }, new Vector3(4.4f, 0.8f, 0.38f));
        var random = Seeds.For(31, 2);
        // The last bottle stands at -2 + 15 * 0.27 = 2.05, within the board's end at 2.2. Half the
        // board's thickness, 0.025, puts the feet on its top.
        for (var i = 0; i < 16 && IsNear; i++)
            DrawBottle(board + new Vector3(-2 + i * 0.27f, 0.025f, random.Between(-0.1f, 0.06f)), random);
    }

    void DrawBottle(Vector3 foot, Random random)
    {
        // Height, radius and colour are drawn in this order from the caller's random; one more
        // draw would change the bottles after it.
        var height = random.Between(0.11f, 0.21f);
        var radius = random.Between(0.025f, 0.038f);
        S.With(random.Pick(Paints.Coral, Paints.Teal, Paints.Marigold, 0xE88BB0, 0xF7EFE0, 0x8E7CC3))
            .Lathe(foot, 10, (radius, 0), (radius, height * 0.72f),
                (radius * 0.45f, height * 0.82f), (radius * 0.45f, height), (0, height));
    }

    void DrawBasin(Vector3 place)
    {
        S.With(0x3A2F33).Box(place + new Vector3(0, 0.42f, 0.72f), new Vector3(0.56f, 0.14f, 0.6f), Round(0.05f));
        S.Box(place + new Vector3(0, 0.2f, 0.72f), new Vector3(0.3f, 0.4f, 0.4f));
        S.Box(place + new Vector3(0, 0.68f, 0.42f), new Vector3(0.54f, 0.5f, 0.12f), Round(0.045f));
        S.With(Paints.Teal).Box(place + new Vector3(0, 0.4f, 0), new Vector3(0.66f, 0.8f, 0.6f), Round(0.04f));
        S.With(0xFBF9F4, SurfaceKind.Paint)
            .Lathe(place + new Vector3(0, 0.8f, 0), 22, (0.2f, 0), (0.33f, 0.12f),
                (0.33f, 0.15f), (0.28f, 0.14f), (0.16f, 0.05f), (0, 0.04f));
        S.With(0xC9CED2, SurfaceKind.Metal)
            .Tube(7, 0.015f, 0.015f, place + new Vector3(0.28f, 0.9f, 0), place + new Vector3(0.28f, 1.16f, 0),
            place + new Vector3(0.16f, 1.2f, 0), place + new Vector3(0.08f, 1.1f, 0));
        // One collider covers basin and seat, from z -0.32 to 1.04 around the place.
        Block(place + new Vector3(0, 0.5f, 0.36f), new Vector3(0.68f, 1, 1.36f));
    }

    /// <summary>Draws three boards of bottles on the wall, and towels below.</summary>
    void DrawProducts(Vector3 middle)
    {
        var random = Seeds.For(32, 2);
        for (var row = 0; row < 3; row++)
        {
            var board = middle + new Vector3(0, 1.12f + row * 0.42f, 0);
            S.With(0xC08D5E).Box(board, new Vector3(0.26f, 0.035f, 1.5f), Round(0.01f));
            for (var i = 0; i < 12 && IsNear; i++)
                DrawBottle(board + new Vector3(random.Between(-0.05f, 0.05f), 0.018f, -0.66f + i * 0.12f), random);
        }
        S.With(0xC08D5E).Box(middle + new Vector3(-0.04f, 0.4f, 0), new Vector3(0.34f, 0.8f, 1.5f), Round(0.02f));
        // Towels are 0.043 thick and 0.045 apart, starting on the cabinet's top at 0.8. Four
        // layers end at about 0.98, below the lowest board.
        for (var i = 0; i < 4; i++)
            for (var pile = 0; pile < 3; pile++)
                S.With((i + pile) % 2 == 0 ? 0xFBF4E6 : 0x9DD0C4).Box(middle + new Vector3(-0.04f, 0.825f + i * 0.045f, (pile - 1) * 0.44f),
                    new Vector3(0.26f, 0.043f, 0.32f), Round(0.018f));
        Block(middle + new Vector3(-0.04f, 1, 0), new Vector3(0.36f, 2, 1.5f));
    }

    void DrawBench(Vector3 middle)
    {
        S.With(0xC08D5E).Box(middle + new Vector3(0, 0.2f, 0), new Vector3(0.5f, 0.1f, 2), Round(0.015f));
        foreach (var end in new[] { -0.85f, 0.85f })
            S.Box(middle + new Vector3(0, 0.08f, end), new Vector3(0.44f, 0.16f, 0.08f));
        for (var i = 0; i < 3; i++)
        {
            S.With(i % 2 == 0 ? Paints.Teal : 0x4A9C98)
                .Box(middle + new Vector3(0, 0.34f, (i - 1) * 0.66f), new Vector3(0.52f, 0.18f, 0.64f), Round(0.06f));
            // Without a new With, the backrest keeps the colour of its cushion.
            S.Box(middle + new Vector3(-0.21f, 0.66f, (i - 1) * 0.66f), new Vector3(0.14f, 0.5f, 0.64f), Round(0.055f));
        }
        S.With(Paints.Marigold).Box(middle + new Vector3(-0.05f, 0.6f, 0.74f), new Vector3(0.15f, 0.36f, 0.38f), Round(0.06f));
        Block(middle + new Vector3(0, 0.4f, 0), new Vector3(0.54f, 0.8f, 2));
        // Pictures of hairstyles.
        foreach (var (z, hair) in new[] { (-0.75f, 0x4A3328), (0f, 0xC8793A), (0.75f, 0x1F1A1C) })
        {
            // The pictures follow the bench along z but hang on the wall whatever its x. Frame,
            // background, hair and face end 0.040, 0.049, 0.057 and 0.065 from the wall, so each
            // layer shows before the last.
            var at = new Vector3(Right + 0.02f, 1.75f, middle.Z + z);
            S.With(0x8A5F3C).Box(at, new Vector3(0.04f, 0.66f, 0.52f), Round(0.01f));
            S.With(0xA9CFC6).Box(at + new Vector3(0.014f, 0, 0), new Vector3(0.03f, 0.58f, 0.44f));
            S.With(hair).Box(at + new Vector3(0.022f, 0.05f, 0), new Vector3(0.03f, 0.33f, 0.27f), Round(0.012f));
            S.With(0xEFC3A0).Box(at + new Vector3(0.03f, -0.02f, 0), new Vector3(0.03f, 0.23f, 0.17f), Round(0.012f));
        }
    }

    void DrawPodium()
    {
        // Reaches from x -2.8 to -0.2, the width of the window, and touches the inner side of the
        // front.
        var middle = new Vector3(-1.5f, 0.29f, -Front - 0.2f);
        S.With(0xE9B7A0).Box(middle, new Vector3(2.6f, 0.58f, 0.4f), Round(0.02f));
        Block(middle, new Vector3(2.6f, 0.6f, 0.42f));
    }
}
