/*
 * Furnishes a large shop and lists the spots where its goods can be used. Things holds those
 * spots, while Draw builds the rooms around them from separate numbers, so a sofa, bed or chair
 * that moves must be changed in both. Draw lays the floors and walls first and then calls a method
 * for each area, passing one random sequence to the living room and then to the workshop. Pieces
 * with a turn are drawn through S.Place, which is set back to Identity afterwards. Large furniture
 * also passes a plain box to Block.
 */
namespace City.Rooms;

/// <summary>The home store: a living room, a bed, a kitchen, a workshop and plants, which players can try.</summary>
sealed class HomeStore() : ShopRoom(16.8f, 13)
{
    /// <summary>
    /// Colours that several pieces of furniture share.
    /// </summary>
    const int Wood = 0xC08D5E, Dark = 0x8A5F3C, Linen = 0xF7EFE0;

    /// <summary>Place of the lift to the roof terrace.</summary>
    internal static readonly Vector3 Lift = new(0.9f, 0, -12.55f);

    /// <summary>The things that players use, relative to the middle of the room's front: x to the left, z towards the street.</summary>
    internal static readonly (string Kind, Vector3 Place, float Turn)[] Things =
    [
        ("ShopDoor", new(1.5f, 0, -0.16f), 0),
        // The living room: sofa, armchair, television and radio.
        ("Sofa", new(7.55f, 0, -4), -90), ("Sofa", new(7.55f, 0, -5), -90), ("Chair", new(6.2f, 0, -2.1f), 180),
        ("Television", new(4.3f, 0, -4.5f), 90), ("Radio", new(8.1f, 0, -7.1f), -90),
        ("Bed", new(6.15f, 0, -10.2f), -90), ("Bed", new(6.15f, 0, -11), -90), ("FloorLamp", new(8, 0, -9.1f), -90),
        ("Telephone", new(8.1f, 0, -5.75f), -90),
        // The chairs at the kitchen table.
        ("Chair", new(-3.55f, 0, -9.9f), -90), ("Chair", new(-5.65f, 0, -9.9f), 90),
        ("Workbench", new(-7.95f, 0, -4.4f), 90), ("Scales", new(-3.2f, 0, -3), 0),
        ("Computer", new(-7.1f, 0, -10.3f), -90),
        // The goods, in the middle of the room.
        ("OrderStand", new(0.5f, 0, -2.9f), 0), ("HomeShelf", new(1.6f, 0, -6.7f), 0),
    ];

    /// <summary>
    /// Stands 0.75 behind the middle of the counter, which Draw places at (-1.5, 0, -3) on its own;
    /// move both together.
    /// </summary>
    static readonly Vector3 keeper = new(-1.5f, 0, -3.75f);

    /// <summary>Row of this shop's counter in the table Shop. Players can only sell there; they order goods at a stand.</summary>
    const int CounterShop = 37;

    protected override int[] ShopIds => [CounterShop];

    internal override Vector3? Keeper => keeper;

    /// <summary>
    /// Lies at z = -2.15, on the street side of the counter, whose top ends at -2.675.
    /// </summary>
    protected override Vector3 Service => keeper + new Vector3(0, 0, 1.6f);

    protected override void Draw()
    {
        // One sequence feeds the pictures first and the workshop after them. A change in the
        // number or order of draws in the living room changes the tools as well.
        var random = Seeds.For(41, 5);
        // Both factors leave 3 when divided by 4, so the colour depends on row + column and runs
        // in diagonals, and boards that share an edge differ.
        Surface(new Vector3(Right, Floor, -Front), new Vector3(0, 0, -Depth), new Vector3(Width, 0, 0), 20, 34,
            (column, row) => ((row * 7 + column * 3) % 4) switch { 0 => 0xC79E6F, 1 => 0xBE9364, 2 => 0xD0A97B, _ => 0xC49A6A });
        // Tiles for the kitchen corner, 0.006 above the boards so that the two surfaces don't
        // coincide. They start at z = -8, and Back + 8 is negative, so they run from there to the
        // back wall.
        Surface(new Vector3(Right, Floor + 0.006f, -8), new Vector3(0, 0, Back + 8), new Vector3(6.6f, 0, 0), 10, 12,
            (column, row) => (column + row) % 2 == 0 ? 0xF4ECDD : 0xA9C3B4);
        DrawWalls(side: 0xF6E8D3, lower: 0xE5B78F, back: 0x4F8A84, ceiling: 0xF9F3E8);
        DrawCounter(new Vector3(-1.5f, 0, -3));
        DrawLivingRoom(random);
        DrawBedroom();
        DrawKitchen();
        DrawWorkshop(random);
        DrawLift();
        // One lamp for each area, with places that repeat those of the furniture: (-4.6, -9.9) is
        // the middle of the kitchen table and must follow it.
        foreach (var (x, z, color) in new[] { (-1.5f, -2.6f, Paints.Coral), (6.2f, -4.5f, Paints.Marigold), (-4.6f, -9.9f, Paints.Teal),
            (1, -9.5f, Paints.Coral), (-6.4f, -4.4f, Paints.Marigold) })
            DrawPendant(new Vector3(x, 2.45f, z), color, 0.27f);
        S.With(Paints.Trim, SurfaceKind.Lamp)
            .Letters("HOME + GARDEN", new Vector3(-4.6f, 2.6f, Back + 0.03f), -Vector3.UnitX, Vector3.UnitY, 0.25f);
    }

    protected override IEnumerable<object> Furnish() => [ServeAt(CounterShop, Service, "", "#我要卖东西")];

    void DrawCounter(Vector3 middle)
    {
        S.With(Linen).Box(middle + new Vector3(0, 0.46f, 0), new Vector3(2, 0.92f, 0.55f), Round(0.02f));
        // IsNear is in the loop's condition, so without it the slats are left out altogether. The
        // eight slats spread evenly over the street side, from -0.92 to 0.92 of a front that
        // reaches 1 each way.
        for (var i = 0; i < 8 && IsNear; i++)
            S.With(0xE2CDAE).Box(middle + new Vector3((i - 3.5f) * 0.235f, 0.46f, 0.28f), new Vector3(0.19f, 0.78f, 0.02f), 0.008f);
        S.With(Dark).Box(middle + new Vector3(0, 0.945f, 0), new Vector3(2.1f, 0.05f, 0.65f), Round(0.015f));
        S.With(Paints.Teal).Box(middle + new Vector3(0.55f, 1.06f, -0.03f), new Vector3(0.34f, 0.18f, 0.3f), Round(0.03f),
            new Vector2(1, 0.7f));
        S.With(0xC0714F).Lathe(middle + new Vector3(-0.6f, 0.97f, 0), 12, (0.06f, 0), (0.09f, 0.14f), (0, 0.13f));
        S.Crown([(middle + new Vector3(-0.6f, 1.2f, 0), new Vector3(0.13f, 0.13f, 0.13f))], 1, 0x5E8F4E, 0xA9CC74);
        Block(middle + new Vector3(0, 0.5f, 0), new Vector3(2.1f, 1, 0.65f));
    }

    /// <summary>Draws a sofa along the left wall, an armchair, a low table and a rug.</summary>
    void DrawLivingRoom(Random random)
    {
        DrawRug(new Vector3(6, Floor, -4.5f), new Vector2(2.5f, 3.4f), Paints.Teal);
        // The seats of this sofa are the two entries at z = -4 and z = -5 in Things; its cushions
        // are centred at -4.03 and -4.97.
        DrawSofa(new Vector3(7.85f, 0, -4.5f), -90, 2.3f, Paints.Marigold);
        // The short length makes this an armchair with one cushion, turned to have its back to the
        // street.
        DrawSofa(new Vector3(6.2f, 0, -1.78f), 180, 1.15f, Paints.Coral);
        var table = new Vector3(6.1f, 0, -4.5f);
        S.With(Wood).Box(table + new Vector3(0, 0.37f, 0), new Vector3(0.6f, 0.05f, 1.1f), Round(0.02f));
        foreach (var x in new[] { -0.24f, 0.24f })
            foreach (var z in new[] { -0.46f, 0.46f })
                S.With(Dark).Box(table + new Vector3(x, 0.18f, z), new Vector3(0.045f, 0.36f, 0.045f));
        S.With(Paints.Coral).Box(table + new Vector3(0.05f, 0.41f, 0.2f), new Vector3(0.2f, 0.03f, 0.28f), Round(0.006f));
        S.With(Linen).Lathe(table + new Vector3(-0.05f, 0.395f, -0.25f), 12, (0.03f, 0), (0.045f, 0.09f), (0, 0.05f));
        Block(table + new Vector3(0, 0.2f, 0), new Vector3(0.6f, 0.4f, 1.1f));
        DrawPictures(new Vector3(Left - 0.03f, 1.75f, -4.5f), random);
        DrawPlant(new Vector3(7.9f, 0, -1.6f), 1.3f);
    }

    /// <summary>Draws a sofa with the height of a seat.</summary>
    void DrawSofa(Vector3 place, float turn, float length, int color)
    {
        // Only two colours of cushion are known: one for coral, and the marigold tint for whatever
        // else is passed. A sofa in a third colour needs its own case here.
        var lighter = color == Paints.Coral ? 0xF58A66 : 0xF0C873;
        // Kept in a variable because the block at the end needs the same pose. In the sofa's own
        // space the back is at -z and the sitter looks to +z, so a turn of -90 puts the back to
        // the left wall.
        var pose = Matrix4x4.CreateRotationY(turn * Angles.ToRadians) * Matrix4x4.CreateTranslation(place);
        S.Place = pose;
        S.With(color).Box(new Vector3(0, 0.22f, 0.1f), new Vector3(length, 0.26f, 0.86f), Round(0.05f));
        S.Box(new Vector3(0, 0.56f, -0.26f), new Vector3(length, 0.62f, 0.22f), Round(0.08f));
        foreach (var end in new[] { -1, 1 })
        {
            S.With(color).Box(new Vector3(end * (length / 2 - 0.1f), 0.4f, 0.08f), new Vector3(0.2f, 0.44f, 0.88f), Round(0.08f));
            S.With(Dark).Box(new Vector3(end * (length / 2 - 0.12f), 0.05f, 0.4f), new Vector3(0.06f, 0.1f, 0.06f));
        }
        // A length of 2.3 gives two cushions of 0.94 each, and 1.15 gives one of 0.73. The 0.42
        // taken off leaves room for both arms, 0.2 wide each, with a little play.
        var seats = length > 2 ? 2 : 1;
        var each = (length - 0.42f) / seats;
        // The division by 2f keeps the half: two seats lie at -0.47 and 0.47, a single one at 0.
        // With whole numbers, (2 - 1) / 2 would be 0 and push the pair off centre.
        for (var i = 0; i < seats; i++)
            S.With(lighter).Box(new Vector3((i - (seats - 1) / 2f) * each, 0.39f, 0.16f),
                new Vector3(each - 0.02f, 0.15f, 0.72f), Round(0.05f));
        S.Place = Matrix4x4.Identity;
        var size = new Vector3(length, 0.8f, 0.9f);
        // Block gets a centre and a size but no turn, so width and depth are swapped for a quarter
        // turn. This holds for multiples of 90 degrees only.
        Block(Vector3.Transform(new Vector3(0, 0.4f, 0.05f), pose), turn % 180 == 0 ? size : new Vector3(size.Z, size.Y, size.X));
    }

    void DrawRug(Vector3 middle, Vector2 size, int color)
    {
        // Each inner layer is higher than the one around it and so covers its middle. The border
        // is taken from the fixed 2.2 and not from the rug's size, which makes it equally wide on
        // all sides: 0.132 for the second layer and 0.22 for the third.
        foreach (var (share, height, paint) in new[] { (1f, 0.006f, color), (0.88f, 0.010f, Linen), (0.8f, 0.014f, 0x3F8F8C) })
            S.With(paint).Box(middle + new Vector3(0, height / 2, 0),
                new Vector3(size.X - (1 - share) * 2.2f, height, size.Y - (1 - share) * 2.2f));
    }

    /// <summary>Draws a row of pictures on the left wall.</summary>
    void DrawPictures(Vector3 middle, Random random)
    {
        for (var i = -1; i <= 1; i++)
        {
            // Each picture hangs up to 0.05 higher or lower than the row, at the cost of one draw
            // from the shared sequence.
            var at = middle + new Vector3(0, random.Between(-0.05f, 0.05f), i * 0.85f);
            S.With(Dark).Box(at, new Vector3(0.04f, 0.72f, 0.6f), Round(0.01f));
            // Each layer reaches further from the wall than the one before, from 0.02 for the
            // frame to 0.041 for the last; without these steps the front faces would coincide.
            S.With(Linen).Box(at - new Vector3(0.015f, 0, 0), new Vector3(0.03f, 0.64f, 0.52f));
            S.With(i == 0 ? 0x9DD0C4 : 0xF2C894).Box(at - new Vector3(0.02f, 0, 0), new Vector3(0.03f, 0.5f, 0.4f));
            // This part covers the lower 0.3 of the picture's 0.5 and leaves the upper colour in
            // view.
            S.With(i == 0 ? Paints.Coral : Paints.Teal).Box(at - new Vector3(0.026f, 0.1f, 0), new Vector3(0.03f, 0.3f, 0.4f));
        }
    }

    /// <summary>Draws a double bed with its head at the left wall, and a wardrobe.</summary>
    void DrawBedroom()
    {
        const float wide = 1.75f, long1 = 2.15f;
        // Worked out from the wall, so that the headboard, 0.08 thick behind the mattress, ends
        // 0.04 before it.
        var bed = new Vector3(Left - 0.12f - long1 / 2, 0, -10.6f);
        DrawRug(new Vector3(6.2f, Floor, -10.6f), new Vector2(2.6f, 2.7f), Paints.Coral);
        S.With(Dark).Box(bed + new Vector3(0, 0.2f, 0), new Vector3(long1, 0.16f, wide), Round(0.03f));
        // Keeps the dark paint of the frame, as do the feet after it.
        S.Box(bed + new Vector3(long1 / 2 + 0.04f, 0.6f, 0), new Vector3(0.08f, 1.2f, wide + 0.1f), Round(0.03f));
        foreach (var x in new[] { -0.9f, 0.9f })
            foreach (var z in new[] { -0.75f, 0.75f })
                S.Box(bed + new Vector3(x, 0.07f, z), new Vector3(0.08f, 0.14f, 0.08f));
        S.With(Linen).Box(bed + new Vector3(0, 0.36f, 0), new Vector3(long1 - 0.04f, 0.18f, wide - 0.04f), Round(0.05f));
        // The blanket is slightly wider and higher than the mattress, so it wraps it. It ends at
        // 0.485 towards the head, short of the pillows, which begin at 0.58.
        S.With(0x6FA8A0).Box(bed + new Vector3(-0.28f, 0.375f, 0), new Vector3(long1 - 0.62f, 0.17f, wide), Round(0.05f));
        foreach (var z in new[] { -0.42f, 0.42f })
            S.With(0xFFFFFF).Box(bed + new Vector3(0.78f, 0.47f, z), new Vector3(0.4f, 0.11f, 0.64f), Round(0.05f));
        // Ends at 0.46, the top of the blanket, and leaves the headboard out.
        Block(bed + new Vector3(0, 0.23f, 0), new Vector3(long1, 0.46f, wide));

        var wardrobe = new Vector3(4.2f, 0, Back + 0.34f);
        S.With(Wood).Box(wardrobe + new Vector3(0, 1.1f, 0), new Vector3(2.2f, 2.2f, 0.62f), Round(0.02f));
        // Three doors, 0.69 wide and 0.72 apart, with the handle on the same side of each.
        for (var i = 0; i < 3; i++)
        {
            S.With(i == 1 ? Linen : 0xD0A97B)
                .Box(wardrobe + new Vector3((i - 1) * 0.72f, 1.1f, 0.315f), new Vector3(0.69f, 2.08f, 0.03f), Round(0.01f));
            S.With(Paints.Marigold, SurfaceKind.Metal)
                .Box(wardrobe + new Vector3((i - 1) * 0.72f + 0.27f, 1.05f, 0.34f), new Vector3(0.025f, 0.2f, 0.03f));
        }
        Block(wardrobe + new Vector3(0, 1.1f, 0), new Vector3(2.2f, 2.2f, 0.66f));
    }

    /// <summary>Draws a kitchen along the back wall, with a table before it.</summary>
    void DrawKitchen()
    {
        // Ends of the row along x, which grows to the left: left is therefore the larger number,
        // and left - right gives the positive length 6.65.
        const float left = -1.7f, right = -8.35f;
        var middle = new Vector3((left + right) / 2, 0, Back + 0.32f);
        var length = left - right;
        S.With(Linen).Box(middle + new Vector3(0, 0.47f, 0), new Vector3(length, 0.82f, 0.58f), Round(0.01f));
        // The dark base is set back, its front at 0.21 against 0.29 for the cupboards, and shows
        // as a recess at the floor.
        S.With(0x3A3F4A).Box(middle + new Vector3(0, 0.04f, -0.04f), new Vector3(length, 0.08f, 0.5f));
        S.With(Wood).Box(middle + new Vector3(0, 0.9f, 0.01f), new Vector3(length, 0.045f, 0.64f), Round(0.012f));
        for (var i = 0; i < 9; i++)
        {
            // Middle of one of nine equal fronts, about 0.74 wide, counted from the left end.
            var x = left - (i + 0.5f) * length / 9;
            S.With(i % 3 == 1 ? 0xE8B08A : 0x6FA8A0)
                .Box(new Vector3(x, 0.47f, middle.Z + 0.295f), new Vector3(length / 9 - 0.03f, 0.74f, 0.02f), Round(0.008f));
            // Cupboards on the wall hang over fronts 2 to 6 only. Over the last front, at about
            // -7.98, one would run into the refrigerator, which is 2 high.
            if (i is > 1 and < 7)
                S.With(0x6FA8A0).Box(new Vector3(x, 1.85f, Back + 0.19f), new Vector3(length / 9 - 0.03f, 0.7f, 0.36f), Round(0.012f));
            if (IsNear)
                S.With(Paints.Marigold, SurfaceKind.Metal).Box(new Vector3(x, 0.76f, middle.Z + 0.31f), new Vector3(0.16f, 0.02f, 0.02f));
        }
        // The stove with a pot, the sink and a refrigerator.
        S.With(0x23262D).Box(new Vector3(-4.3f, 0.93f, middle.Z), new Vector3(0.62f, 0.02f, 0.5f), Round(0.006f));
        S.With(Paints.Coral).Lathe(new Vector3(-4.15f, 0.94f, middle.Z + 0.05f), 16, (0.12f, 0), (0.125f, 0.14f),
            (0.02f, 0.155f), (0, 0.19f));
        S.With(0xC9CED2, SurfaceKind.Metal).Box(new Vector3(-5.8f, 0.925f, middle.Z), new Vector3(0.6f, 0.015f, 0.42f), Round(0.006f));
        S.Tube(8, 0.016f, 0.014f, new Vector3(-5.8f, 0.92f, middle.Z - 0.22f), new Vector3(-5.8f, 1.2f, middle.Z - 0.22f),
            new Vector3(-5.8f, 1.24f, middle.Z - 0.1f), new Vector3(-5.8f, 1.17f, middle.Z - 0.04f));
        // Stands in the row's right end and reaches further forward than the cupboard fronts, so
        // it hides the one behind it.
        S.With(0xDDE6E2).Box(new Vector3(-7.95f, 1, middle.Z + 0.02f), new Vector3(0.76f, 2, 0.68f), Round(0.06f));
        S.With(Paints.Metal, SurfaceKind.Metal).Box(new Vector3(-7.65f, 1.2f, middle.Z + 0.38f), new Vector3(0.03f, 0.5f, 0.03f));
        // The row is blocked to a height of 1, and the refrigerator gets its own block to its full
        // 2.
        Block(middle + new Vector3(0, 0.5f, 0), new Vector3(length, 1, 0.66f));
        Block(new Vector3(-7.95f, 1, middle.Z), new Vector3(0.76f, 2, 0.7f));

        var table = new Vector3(-4.6f, 0, -9.9f);
        // The pairs are radius and height. The outline starts and ends at radius 0, which closes
        // the top both below and above; its upper face at 0.755 carries the bowl.
        S.With(Wood).Lathe(table, 28, (0, 0.71f), (0.6f, 0.71f), (0.62f, 0.73f), (0.6f, 0.755f), (0, 0.755f));
        S.With(Dark).Lathe(table, 14, (0.3f, 0), (0.28f, 0.04f), (0.05f, 0.1f), (0.05f, 0.7f));
        S.With(Linen).Lathe(table + new Vector3(0, 0.755f, 0), 18, (0.09f, 0), (0.2f, 0.07f), (0.17f, 0.07f), (0, 0.02f));
        foreach (var (x, z, color) in new[] { (0.06f, 0.02f, 0xC9CF4E), (-0.05f, 0.05f, Paints.Coral), (0, -0.06f, Paints.Marigold) })
            S.With(color).Lathe(table + new Vector3(x, 0.78f, z), 8, (0, 0), (0.045f, 0.045f), (0, 0.09f));
        // The block is a square for a round top: its sides lie 0.095 inside the edge of radius
        // 0.62, while its corners reach past it.
        Block(table + new Vector3(0, 0.37f, 0), new Vector3(1.05f, 0.75f, 1.05f));
        // Place and turn of both chairs repeat the entries in Things, so a seat and its chair stay
        // together only if both are changed.
        DrawChair(new Vector3(-3.55f, 0, -9.9f), -90);
        DrawChair(new Vector3(-5.65f, 0, -9.9f), 90);
    }

    void DrawChair(Vector3 place, float turn)
    {
        S.Place = Matrix4x4.CreateRotationY(turn * Angles.ToRadians) * Matrix4x4.CreateTranslation(place);
        S.With(Paints.Marigold).Box(new Vector3(0, 0.44f, 0), new Vector3(0.44f, 0.05f, 0.44f), Round(0.02f));
        S.With(Dark);
        foreach (var x in new[] { -0.18f, 0.18f })
        {
            S.Box(new Vector3(x, 0.21f, 0.18f), new Vector3(0.04f, 0.42f, 0.04f));
            // The rear legs run on to 0.92 and carry the two boards of the back, while the front
            // legs stop under the seat.
            S.Box(new Vector3(x, 0.46f, -0.2f), new Vector3(0.04f, 0.92f, 0.04f));
        }
        foreach (var y in new[] { 0.65f, 0.84f })
            S.Box(new Vector3(0, y, -0.2f), new Vector3(0.4f, 0.08f, 0.03f), Round(0.01f));
        S.Place = Matrix4x4.Identity;
        // The footprint is square, so the block fits for quarter turns without swapping its sides.
        // It ends at about seat height, below the back.
        Block(place + new Vector3(0, 0.23f, 0), new Vector3(0.42f, 0.46f, 0.42f));
    }

    /// <summary>Draws the workshop: tools on the wall behind the bench, and garden goods before it.</summary>
    void DrawWorkshop(Random random)
    {
        var wall = new Vector3(Right + 0.03f, 1.62f, -4.4f);
        S.With(0xD9BE8F).Box(wall, new Vector3(0.04f, 1, 2.4f), Round(0.01f));
        for (var i = 0; i < 8; i++)
        {
            // Top of a tool: all hang from one height, 1.92, and the random length decides how far
            // down the handle sits.
            var at = wall + new Vector3(0.045f, 0.3f, (i - 3.5f) * 0.28f);
            var length = random.Between(0.28f, 0.5f);
            S.With(i % 2 == 0 ? Paints.Coral : Paints.Teal)
                .Box(at - new Vector3(0, length, 0), new Vector3(0.035f, 0.14f, 0.04f), Round(0.01f));
            S.With(Paints.Metal, SurfaceKind.Metal).Box(at - new Vector3(0, length / 2, 0), new Vector3(0.02f, length - 0.1f, 0.022f));
            S.Box(at, new Vector3(0.03f, 0.05f, i % 3 == 0 ? 0.15f : 0.06f), Round(0.01f));
        }
        // Boards with pots, arranged as steps.
        for (var row = 0; row < 3; row++)
        {
            // Each higher step is 0.34 up and 0.32 nearer the wall, from x = Right + 0.95 at the
            // bottom to Right + 0.31 at the top.
            var board = new Vector3(Right + 0.95f - row * 0.32f, 0.3f + row * 0.34f, -1.95f);
            S.With(Wood).Box(board, new Vector3(0.34f, 0.04f, 1.7f), Round(0.01f));
            for (var i = 0; i < 4; i++)
            {
                var pot = board + new Vector3(0, 0.02f, (i - 1.5f) * 0.42f);
                S.With(i % 2 == 0 ? 0xC0714F : 0xD98A63).Lathe(pot, 10, (0.075f, 0), (0.11f, 0.16f), (0, 0.15f));
                S.Crown([(pot + new Vector3(0, 0.26f, 0), new Vector3(0.13f, 0.13f, 0.13f))], 1, 0x5E8F4E, 0xA9CC74);
                // Flowers go on alternate pots, shifted by one in each row, which makes six in
                // all. Pick runs only when IsNear holds, but it comes after the last of the tools'
                // draws, so their lengths are the same from near and far.
                if (IsNear && (i + row) % 2 == 0)
                    S.With(random.Pick(Paints.Coral, 0xE88BB0, Paints.Marigold))
                        .Lathe(pot + new Vector3(0.05f, 0.36f, 0.03f), 6, (0, 0), (0.04f, 0.025f), (0, 0.05f));
            }
        }
        // One box covers all three steps, so there is nothing to climb between them.
        Block(new Vector3(Right + 0.6f, 0.5f, -1.95f), new Vector3(1.15f, 1, 1.8f));
        DrawPlant(new Vector3(Right + 0.5f, 0, -6.7f), 1.5f);
        DrawPlant(new Vector3(Right + 1.25f, 0, -7.1f), 1);
    }

    /// <summary>Draws the cabin of the lift in the back wall, with open doors.</summary>
    void DrawLift() => LiftCabin.Draw(S, Lift, Round(0.02f), Block);
}
