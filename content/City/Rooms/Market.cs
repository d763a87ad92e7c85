/*
 * Draws a food shop and tells its base class ShopRoom where the keeper, the customers and an extra
 * shelf stand. Draw lays out floor and walls, then the furniture, whose methods hand each good to
 * Place. Near the viewer, Place draws the good at once; from afar it grows a pending box in the
 * field row, which EndRow draws when a different or distant good arrives. Draw therefore has to
 * call EndRow after the last good. Everything is drawn through S, whose paint stays set until the
 * next With.
 */
using City.Interaction;

namespace City.Rooms;

/// <summary>The market: shelves of food and drink, crates of fruit behind the window, and a counter that also buys finds.</summary>
sealed class Market : ShopRoom
{
    /// <summary>Row of this shop's counter in the table Shop.</summary>
    const int CounterShop = 33;

    /// <summary>Heights in metres of the boards of a shelf.</summary>
    static readonly float[] boards = [0.12f, 0.56f, 0.98f, 1.38f, 1.76f];
    const float ShelfDepth = 0.42f, ShelfHeight = 2.1f;

    /// <summary>Largest gap in metres between two goods of one row.</summary>
    const float Gap = 0.12f;

    /// <summary>Factor for the number of sides of round goods. It is low, because there are hundreds of them.</summary>
    const float WareRoundness = 0.59f;

    /// <summary>
    /// The names are the keys by which Finds draws and measures a good, and DrawShelf compares some
    /// of them to choose the spacing. DrawCounter reads entries 0 to 5 of this list and of drinks,
    /// so both need at least six.
    /// </summary>
    static readonly string[] tins = ["Peaches", "Soup", "Sardines", "Jam", "Honey", "Cereal", "Biscuits", "Crisps", "Peanuts"];
    static readonly string[] drinks = ["Cola", "OrangeSoda", "LemonSoda", "GingerBeer", "IcedTea", "OrangeJuice", "Water", "Milk"];

    /// <summary>Place of the counter, at the back.</summary>
    static readonly Vector3 till = new(-0.9f, 0, -6.05f);

    /// <summary>The goods that are joined into one box while the room is drawn from afar.</summary>
    (string Ware, Bounds Box, Color32 Color) row = ("", default, default);

    protected override int[] ShopIds => [CounterShop];

    /// <summary>
    /// Behind the counter is towards negative z: the keeper stands at z -6.75, while Service lies
    /// on the street side at -4.95.
    /// </summary>
    internal override Vector3? Keeper => till - new Vector3(0, 0, 0.7f);

    protected override Vector3 Service => till + new Vector3(0, 0, 1.1f);

    protected override void Draw()
    {
        // The floor starts at the front right corner and is spanned by two edges, one to the back
        // and one to the left. Odd and even sums of column and row give the chequered pattern. The
        // parameter row hides the field of that name.
        Surface(new Vector3(Right, Floor, -Front), new Vector3(0, 0, -Depth), new Vector3(Width, 0, 0), 12, 14,
            static (column, row) => (row + column) % 2 == 0 ? 0xE9E2D2 : 0xA9C7BC);
        DrawWalls(side: 0xF4EAD6, lower: 0x8FB8A6, back: 0xE9B44C, ceiling: 0xF7F0E4);
        DrawShelf(new Vector3(Right + ShelfDepth / 2 + 0.02f, 0, -3.15f), 3.1f, 90, tins);
        DrawCooler(new Vector3(Left - 0.34f, 0, -5.55f));
        DrawIsland(new Vector3(0.15f, 0, -3.5f));
        DrawFruit(new Vector3(-1.5f, 0, -Front - 0.45f));
        DrawCounter();
        S.With(0x8C3B2E, SurfaceKind.Lamp).Letters("MARKET", new Vector3(-0.9f, 2.5f, Back + 0.03f), -Vector3.UnitX, Vector3.UnitY, 0.3f);
        foreach (var z in new[] { -1.9f, -4.1f, -6.2f })
            DrawPendant(new Vector3(0.2f, 2.55f, z), 0x2F6F73, 0.26f);
        // From afar, the last tins above the counter are still pending here and would be missing
        // without this call. Close up there is no pending row, and it draws nothing.
        EndRow();
        DrawPlant(new Vector3(Left - 0.35f, 0, -0.95f), 1.05f);
    }

    protected override IEnumerable<(string Kind, Vector3 Place, float Turn)> Stands => [("MarketShelf", new(Left - 0.24f, 0, -2.75f), -90)];

    /// <summary>
    /// The place to be served keeps x at 0 rather than the counter's -0.9, and only its z follows
    /// Service: -4.95 + 0.15 = -4.8.
    /// </summary>
    protected override IEnumerable<object> Furnish() =>
        [ServeAt(CounterShop, new Vector3(0, 0, Service.Z + 0.15f), "#我要买东西", "#我要卖东西", width: 5.2f)];

    /// <summary>Draws a good, slightly turned. From afar, equal goods next to each other become one box.</summary>
    void Place(string ware, Vector3 foot, float turn, float scale = 1)
    {
        // The order matters: the good is scaled and turned about its own foot and only then moved
        // to its place.
        var pose = Matrix4x4.CreateScale(scale) * Matrix4x4.CreateRotationY(turn * Angles.ToRadians) * Matrix4x4.CreateTranslation(foot);
        if (IsNear)
        {
            (S.Place, S.Roundness) = (pose, WareRoundness);
            // Finds draws around the origin, so the pose goes through S. It must be reset
            // afterwards, because the furniture methods give S places in room coordinates.
            Finds.Draw(ware, S);
            (S.Place, S.Roundness) = (Matrix4x4.Identity, 1);
            return;
        }
        var (bounds, color) = Finds.Outline(ware);
        bounds = bounds.Transformed(pose);
        // The good's box is grown by Gap on every side before the test, so equal goods join when
        // up to 0.12 metres of space lies between them. A good of another name never joins,
        // however close it is.
        if (ware == row.Ware && row.Box.Touches(Bounds.Around(bounds.Center, bounds.Size + new Vector3(2 * Gap))))
        {
            row.Box = row.Box.With(bounds);
            return;
        }
        // The old row has to be drawn before its box is overwritten. This also changes the paint
        // of S, so callers set their colour again after placing goods.
        EndRow();
        row = (ware, bounds, color);
    }

    void EndRow()
    {
        if (row.Ware != "")
            S.With(row.Color).Box(row.Box.Center, row.Box.Size, open: true);
        row.Ware = "";
    }

    /// <summary>Draws a shelf along a wall, with several of each good next to each other.</summary>
    void DrawShelf(Vector3 middle, float length, float turn, string[] wares)
    {
        // The shelf has its back towards negative x and its length along z, which suits the right
        // wall. The argument turn rotates the goods but not the boards.
        S.With(0xC08D5E);
        foreach (var end in new[] { -1, 1 })
            S.Box(middle + new Vector3(0, ShelfHeight / 2, end * length / 2), new Vector3(ShelfDepth, ShelfHeight, 0.04f), Round(0.008f));
        S.With(0x9C7048).Box(middle + new Vector3(-ShelfDepth / 2 + 0.01f, ShelfHeight / 2, 0), new Vector3(0.02f, ShelfHeight, length));
        var next = 0;
        foreach (var y in boards)
        {
            S.With(0xC08D5E).Box(middle + new Vector3(0, y, 0), new Vector3(ShelfDepth, 0.035f, length), Round(0.008f));
            S.With(Paints.Cream).Box(middle + new Vector3(ShelfDepth / 2, y, 0), new Vector3(0.008f, 0.05f, length));
            // The count next runs on from board to board, so a board continues the sequence where
            // the one below stopped. The step depends on the good just placed, which is why z is
            // lowered inside the body.
            for (var z = length / 2 - 0.16f; z > -length / 2 + 0.1f; next++)
            {
                // Three of each good stand together: next 0 to 2 give Peaches, 3 to 5 give Soup,
                // and after 27 goods the list starts again.
                var ware = wares[next / 3 % wares.Length];
                // The remainder is 0 to 8, so a good deviates by -4 to 4 degrees: with a turn of
                // 90, next 0 gives 86 and next 8 gives 94. It needs no random numbers and is the
                // same at each drawing.
                Place(ware, middle + new Vector3(0.06f, y + 0.018f, z), turn + next * 37 % 9 - 4);
                z -= ware is "Cereal" or "Biscuits" or "Sardines" ? 0.23f : 0.17f;
            }
        }
        Block(middle + new Vector3(0, ShelfHeight / 2, 0), new Vector3(ShelfDepth, ShelfHeight, length));
    }

    /// <summary>Draws a lit refrigerator with drinks behind glass.</summary>
    void DrawCooler(Vector3 middle)
    {
        const float length = 1.7f, height = 2.05f, depth = 0.62f;
        S.With(0x2F6F73).Box(middle + new Vector3(0.04f, height / 2, 0), new Vector3(depth - 0.08f, height, length), Round(0.03f))
            .Box(middle + new Vector3(-0.02f, height - 0.1f, 0), new Vector3(depth, 0.2f, length), Round(0.02f))
            .Box(middle + new Vector3(-0.02f, 0.09f, 0), new Vector3(depth, 0.18f, length), Round(0.02f));
        // The front faces negative x. This lit panel lies on the front of the cabinet at -0.23,
        // and the racks stand before it, under the lid that reaches out to -0.33.
        S.With(0xDDEFF0, SurfaceKind.Lamp).Box(middle + new Vector3(-0.235f, 1.02f, 0), new Vector3(0.012f, 1.62f, length - 0.1f));
        var next = 0;
        foreach (var y in new[] { 0.2f, 0.62f, 1.04f, 1.46f })
        {
            S.With(0xC9D0D6, SurfaceKind.Metal).Box(middle + new Vector3(-0.29f, y, 0), new Vector3(0.11f, 0.014f, length - 0.08f));
            // A rack holds 14 drinks in groups of four. As next isn't reset, the second rack
            // begins at 14, within the group of GingerBeer.
            for (var z = length / 2 - 0.12f; z > -length / 2 + 0.08f; z -= 0.115f, next++)
                Place(drinks[next / 4 % drinks.Length], middle + new Vector3(-0.29f, y + 0.008f, z), -90);
        }
        // The extra 0.1 of depth takes in the racks, which reach out to -0.345.
        Block(middle + new Vector3(0, height / 2, 0), new Vector3(depth + 0.1f, height, length));
    }

    /// <summary>Draws a low table in the middle with bread, cheese and sweets.</summary>
    void DrawIsland(Vector3 middle)
    {
        var (width, length) = (0.9f, 1.7f);
        S.With(0x8A5F3C).Box(middle + new Vector3(0, 0.72f, 0), new Vector3(width, 0.05f, length), Round(0.015f));
        S.With(0xF3E6D0).Box(middle + new Vector3(0, 0.36f, 0), new Vector3(width - 0.12f, 0.68f, length - 0.12f), Round(0.02f));
        var wares = new[] { "Loaf", "Cheese", "Cake", "Doughnut", "Sandwich", "RiceBall", "Loaf", "Melon", "Doughnut", "Cheese" };
        // Even entries go to one side and odd ones to the other, in five pairs from z -0.64 to
        // 0.64. An eleventh good would land at 0.96, beyond the table's end at 0.85.
        for (var i = 0; i < wares.Length; i++)
            Place(wares[i], middle + new Vector3(i % 2 == 0 ? 0.21f : -0.21f, 0.746f, (i / 2 - 2) * 0.32f), i % 2 == 0 ? 90 : -90, 1.1f);
        S.With(0xB98A55).Lathe(middle + new Vector3(0, 0.746f, 0), 12, (0.08f, 0), (0.12f, 0.22f), (0.105f, 0.22f), (0.07f, 0.05f));
        for (var i = 0; i < 4; i++)
            S.With(0xD79A50).Tube(7, 0.026f, 0.02f, middle + new Vector3(0, 0.8f, 0),
                middle + new Vector3(MathF.Sin(i * 1.6f) * 0.12f, 1.3f + i % 2 * 0.06f, MathF.Cos(i * 1.6f) * 0.12f));
        Block(middle + new Vector3(0, 0.5f, 0), new Vector3(width, 1, length));
    }

    /// <summary>Draws crates of fruit that lean towards the window.</summary>
    void DrawFruit(Vector3 middle)
    {
        S.With(0xE2CDAE).Box(middle + new Vector3(0, 0.2f, 0), new Vector3(2.6f, 0.4f, 0.8f), Round(0.02f));
        var fruit = new[] { "Apple", "Orange", "Bananas", "Pear", "Melon" };
        for (var i = 0; i < fruit.Length; i++)
        {
            var crate = middle + new Vector3((2 - i) * 0.51f, 0.4f, 0.02f);
            S.With(0xC99A66).Box(crate + new Vector3(0, 0.08f, 0), new Vector3(0.47f, 0.16f, 0.62f), Round(0.012f));
            // Large fruit gets four places in a crate and small fruit sixteen. Below, rows > 2
            // picks out the small kinds again, to enlarge them.
            var (columns, rows) = fruit[i] is "Melon" or "Bananas" ? (2, 2) : (4, 4);
            for (var place = 0; place < columns * rows; place++)
            {
                // Each fruit sits in the middle of its cell. For place 5 of a 4 by 4 crate, column
                // 1 and row 1 give x = 1.5 / 4 * 0.42 - 0.21 = -0.0525 and z = -0.0675.
                var (x, z) = ((place % columns + 0.5f) / columns * 0.42f - 0.21f, (place / columns + 0.5f) / rows * 0.54f - 0.27f);
                Place(fruit[i], crate + new Vector3(x, 0.13f, z), place * 67, rows > 2 ? 1.15f : 1);
            }
        }
        Block(middle + new Vector3(0, 0.6f, 0), new Vector3(2.64f, 1.2f, 0.84f));
    }

    void DrawCounter()
    {
        S.With(0xF3E6D0).Box(till + new Vector3(0, 0.46f, 0), new Vector3(2.6f, 0.92f, 0.55f), Round(0.02f));
        S.With(0x2F6F73).Box(till + new Vector3(0, 0.5f, 0.28f), new Vector3(2.4f, 0.5f, 0.02f), Round(0.008f));
        S.With(0x8A5F3C).Box(till + new Vector3(0, 0.945f, 0), new Vector3(2.7f, 0.05f, 0.65f), Round(0.015f));
        S.With(Paints.Coral).Box(till + new Vector3(0.55f, 1.07f, -0.03f), new Vector3(0.38f, 0.2f, 0.32f), Round(0.03f),
            new Vector2(1, 0.7f));
        S.With(0x23262D).Box(till + new Vector3(0.55f, 1.24f, -0.06f), new Vector3(0.28f, 0.15f, 0.03f), Round(0.012f));
        // Scales, and small goods beside the till.
        S.With(0xC9D0D6, SurfaceKind.Metal).Box(till + new Vector3(-0.2f, 1.0f, 0), new Vector3(0.3f, 0.06f, 0.26f), Round(0.02f))
            .Lathe(till + new Vector3(-0.2f, 1.03f, 0), 14, (0.05f, 0), (0.15f, 0.05f), (0.14f, 0.05f), (0, 0.035f));
        // The bars are stacked 0.026 metres apart from just above the counter top at 0.97, each
        // turned five degrees further.
        for (var i = 0; i < 5; i++)
            Place("Chocolate", till + new Vector3(-0.85f, 0.972f + i * 0.026f, 0.05f), i * 5);
        Place("RepairKit", till + new Vector3(-1.1f, 0.97f, -0.08f), 10);
        Block(till + new Vector3(0, 0.5f, 0), new Vector3(2.7f, 1, 0.65f));
        for (var i = 0; i < 2; i++)
        {
            var board = new Vector3(till.X, 1.45f + i * 0.5f, Back + 0.16f);
            S.With(0xC08D5E).Box(board, new Vector3(2.6f, 0.035f, 0.3f), Round(0.008f));
            // Goods stand in pairs, so twelve places show the first six entries: drinks on the
            // lower board, tins on the upper one. Subtracting 5.5 centres them, from -1.1 to 1.1
            // on a board 2.6 wide.
            for (var place = 0; place < 12; place++)
                Place((i == 0 ? drinks : tins)[place / 2 % 8], board + new Vector3((place - 5.5f) * 0.2f, 0.018f, 0.02f), 0);
        }
    }
}
