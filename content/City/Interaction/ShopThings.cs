namespace City.Interaction;

/// <summary>Draws the things at which players buy. Their origin is on the ground, and the player stands before them at +z.</summary>
static class ShopThings
{
    const float ShelfWidth = 2.3f;

    static readonly float[] boards = [0.62f, 1.08f, 1.5f];

    /// <summary>Places of the goods on a shelf: three rows of five.</summary>
    internal static (Vector3, Vector3)[] PlacesOnShelf =>
        [.. boards.Reverse().SelectMany(static y => Enumerable.Range(0, 5)
            .Select(i => (new Vector3(0.88f - i * 0.44f, y + 0.02f, 0.02f), default(Vector3))))];

    /// <summary>Places of the guns on a wall: two rows of three, with their muzzles to the left.</summary>
    internal static (Vector3, Vector3)[] PlacesOnWall =>
        [.. new[] { 1.85f, 1.3f }.SelectMany(static y => Enumerable.Range(0, 3)
            .Select(i => (new Vector3(1 - i, y, 0.09f), new Vector3(0, 90, 0))))];

    /// <summary>Places of the goods on the home store's shelf: two rows of six. The shelf is low enough to look over.</summary>
    internal static (Vector3, Vector3)[] PlacesOnHomeShelf =>
        [.. new[] { (1.12f, 6), (0.64f, 6) }.SelectMany(static row => Enumerable.Range(0, row.Item2)
            .Select(i => (new Vector3(1.2f - i * 0.48f, row.Item1, 0.02f), default(Vector3))))];

    internal static void DrawHomeShelf(Shaper s)
    {
        const float length = 3;
        foreach (var y in new[] { 0.12f, 0.62f, 1.1f })
            s.With(0xC08D5E).Box(new Vector3(0, y, 0), new Vector3(length, 0.04f, 0.42f), 0.01f);
        foreach (var end in new[] { -1, 0, 1 })
            s.With(0x8A5F3C).Box(new Vector3(end * (length / 2 - 0.03f), 0.56f, 0), new Vector3(0.05f, 1.12f, 0.4f));
    }

    internal static void DrawMachine(Shaper s)
    {
        const float width = 0.95f, height = 1.9f, depth = 0.74f, front = depth / 2;
        s.With(0xC2483F).Box(new Vector3(0, height / 2, 0), new Vector3(width, height, depth), 0.03f);
        s.With(Paints.Cream).Box(new Vector3(0, height - 0.11f, front), new Vector3(width - 0.08f, 0.16f, 0.03f), 0.01f);
        s.With(0xC2483F).Letters("COLD", new Vector3(0, height - 0.11f, front + 0.026f), -Vector3.UnitX, Vector3.UnitY, 0.1f);
        s.With(0xE6F3F2, SurfaceKind.Lamp).Box(new Vector3(-0.12f, 1.08f, front), new Vector3(0.6f, 1.14f, 0.02f));
        var drinks = new[] { 0xA8322C, 0xF08A3C, 0xF2CE4B, 0x2F6F73 };
        for (var row = 0; row < 4; row++)
        {
            var y = 0.55f + row * 0.28f;
            s.With(0x9AA3AB, SurfaceKind.Metal).Box(new Vector3(-0.12f, y, front + 0.045f), new Vector3(0.58f, 0.012f, 0.1f));
            // Simpler than the can that the player gets: nobody sees these from all sides.
            s.With(drinks[row], SurfaceKind.Metal);
            for (var i = 0; i < 5; i++)
                s.Lathe(new Vector3(-0.34f + i * 0.11f, y + 0.006f, front + 0.05f), 8, (0.045f, 0), (0.045f, 0.15f), (0.036f, 0.166f),
                    (0, 0.166f));
        }
        // The frame before the cans, the coin slot, and the opening where cans come out.
        s.With(0xA23A33).Box(new Vector3(-0.44f, 1.08f, front + 0.06f), new Vector3(0.05f, 1.2f, 0.12f), 0.008f)
            .Box(new Vector3(0.2f, 1.08f, front + 0.06f), new Vector3(0.05f, 1.2f, 0.12f), 0.008f)
            .Box(new Vector3(-0.12f, 1.67f, front + 0.06f), new Vector3(0.69f, 0.05f, 0.12f), 0.008f);
        s.With(0x23262D).Box(new Vector3(0.34f, 1.3f, front + 0.01f), new Vector3(0.17f, 0.26f, 0.03f), 0.008f)
            .Box(new Vector3(-0.12f, 0.28f, front + 0.005f), new Vector3(0.6f, 0.22f, 0.03f), 0.012f);
        s.With(Paints.Marigold, SurfaceKind.Lamp).Box(new Vector3(0.34f, 1.36f, front + 0.028f), new Vector3(0.11f, 0.05f, 0.006f));
        s.With(0xC9D0D6, SurfaceKind.Metal).Box(new Vector3(0.34f, 1.05f, front + 0.012f), new Vector3(0.05f, 0.09f, 0.03f), 0.004f);
    }

    /// <summary>Draws sample goods, which are shown until the player has the list of what is on sale.</summary>
    internal static void DrawSamples(Shaper s, (Vector3 Place, Vector3 Turn)[] places, string[] wares, Action<string, Shaper> draw)
    {
        foreach (var ((place, turn), ware) in places.Zip(wares))
        {
            s.Place = Matrix4x4.CreateFromQuaternion(Angles.ToRotation(turn)) * Matrix4x4.CreateTranslation(place);
            draw(ware, s);
        }
        s.Place = Matrix4x4.Identity;
    }

    /// <summary>Draws an empty shelf. The goods on it are shown by the game.</summary>
    internal static void DrawShelf(Shaper s)
    {
        const float depth = 0.42f, height = 2.05f;
        s.With(0x2F6F73);
        foreach (var end in new[] { -1, 1 })
            s.Box(new Vector3(end * ShelfWidth / 2, height / 2, 0), new Vector3(0.04f, height, depth), 0.008f);
        s.With(0xF3E6D0).Box(new Vector3(0, height / 2, -depth / 2 + 0.01f), new Vector3(ShelfWidth, height, 0.02f));
        s.With(0x2F6F73).Box(new Vector3(0, 0.28f, 0), new Vector3(ShelfWidth, 0.56f, depth), 0.01f)
            .Box(new Vector3(0, height, 0), new Vector3(ShelfWidth + 0.04f, 0.06f, depth + 0.02f), 0.01f);
        s.With(0xC08D5E);
        foreach (var y in boards)
            s.Box(new Vector3(0, y, 0), new Vector3(ShelfWidth, 0.035f, depth), 0.008f);
    }

    internal static void DrawGunWall(Shaper s)
    {
        s.With(0x6F4E37).Box(new Vector3(0, 1.55f, 0.02f), new Vector3(3.1f, 1.35f, 0.04f), 0.01f);
        s.With(0x8A6546);
        for (var i = 0; i < 6; i++)
            s.Box(new Vector3(0, 0.98f + i * 0.23f, 0.045f), new Vector3(3.04f, 0.2f, 0.012f), 0.004f);
        s.With(Paints.Marigold, SurfaceKind.Metal);
        foreach (var (place, _) in PlacesOnWall)
            foreach (var side in new[] { -0.12f, 0.12f })
                s.Box(place + new Vector3(side, -0.02f, -0.02f), new Vector3(0.014f, 0.014f, 0.06f), 0.003f);
    }

    internal static void DrawFirstAid(Shaper s)
    {
        s.With(Paints.Trim).Box(new Vector3(0, 0.45f, 0), new Vector3(0.72f, 0.9f, 0.44f), 0.03f)
            .Box(new Vector3(0, 1.2f, -0.12f), new Vector3(0.72f, 0.62f, 0.12f), 0.03f);
        s.With(0x3F9E6B, SurfaceKind.Lamp).Box(new Vector3(0, 1.2f, -0.055f), new Vector3(0.11f, 0.36f, 0.012f))
            .Box(new Vector3(0, 1.2f, -0.055f), new Vector3(0.36f, 0.11f, 0.012f));
        s.With(0x3F9E6B).Box(new Vector3(0, 0.92f, 0.02f), new Vector3(0.76f, 0.04f, 0.48f), 0.012f);
        s.With(0x23262D).Box(new Vector3(0.2f, 0.96f, 0.08f), new Vector3(0.14f, 0.05f, 0.18f), 0.01f);
    }

    /// <summary>Draws a pad on a post, on which players order, and a table for the chosen good.</summary>
    internal static void DrawOrderStand(Shaper s)
    {
        s.With(0x2F6F73).Lathe(default, 18, (0.24f, 0), (0.24f, 0.04f), (0.05f, 0.07f), (0.04f, 0.98f));
        s.With(0x8A5F3C).Lathe(new Vector3(0.62f, 0, 0), 20, (0.17f, 0), (0.17f, 0.03f), (0.05f, 0.06f), (0.05f, 0.87f));
        s.With(0xC08D5E).Lathe(new Vector3(0.62f, 0.87f, 0), 24, (0.05f, 0), (0.24f, 0.005f), (0.24f, 0.03f), (0, 0.03f));
        s.Place = Matrix4x4.CreateRotationX(-0.6f) * Matrix4x4.CreateTranslation(0, 1.05f, 0);
        s.With(0x23262D).Box(default, new Vector3(0.42f, 0.3f, 0.03f), 0.012f);
        s.With(0xBFE3E0, SurfaceKind.Lamp).Box(new Vector3(0, 0, 0.016f), new Vector3(0.37f, 0.25f, 0.004f));
        s.With(Paints.Marigold, SurfaceKind.Lamp).Box(new Vector3(0, -0.08f, 0.019f), new Vector3(0.16f, 0.04f, 0.003f));
        s.Place = Matrix4x4.Identity;
    }
}
