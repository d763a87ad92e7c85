/*
 * Builds one indoor floor of the store as a mesh, a list of colliders and a tree of nodes. Draw
 * collects shapes in the shaper S and boxes in Solids, both inherited from StorePart, so Solids is
 * complete only after Draw has run. Furnish makes the node that shows the finished mesh and adds
 * lamps, sound, the lift trigger and two mannequins. Coordinates are relative to the middle of the
 * floor, and the root node of Furnish carries the floor's place in the store.
 */
using City.Vehicles;

namespace City.Store;

/// <summary>Draws a floor of the department store at night: goods behind glass, and a few lamps with much darkness between them.</summary>
sealed class ShopFloor(int floor) : StorePart
{
    /// <summary>
    /// Indexed by floor, with one entry for each floor below the roof and three signs in each. A
    /// further shop floor needs an entry here, or Draw fails with an index out of range.
    /// </summary>
    static readonly (int Carpet, int Wall, int Accent, string[] Signs)[] looks =
    [
        (0x7C3A3A, 0xD9C8AE, 0xE6B85C, ["PERFUME", "SHOES", "BAGS"]), (0x2F5557, 0xC7CFC3, 0xF0573F, ["WATCHES", "WINE", "MUSIC"]),
        (0x3A3D5C, 0xC9C0CF, 0xE6B85C, ["JEWELS", "ART", "ANTIQUES"]),
    ];

    /// <summary>
    /// Call it once for each instance: nothing clears the colliders, so a second call would add
    /// them all again.
    /// </summary>
    internal MeshData Draw()
    {
        var look = looks[floor];
        DrawShell(look.Carpet, look.Wall);
        DrawLift($"{floor + 1}");
        // Sign i takes the i-th x and z, so the first hangs at (-10, 3.2, -4.8), the middle of
        // four cases in StorePlan. Furnish puts lamps at the same x and z, so move both together.
        for (var i = 0; i < 3; i++)
            DrawSign(look.Signs[i], new Vector3(new[] { -10f, 10, -10 }[i], 3.2f, new[] { -4.8f, -4.8f, 4.6f }[i]), look.Accent);
        foreach (var x in new[] { -6f, 6 })
            foreach (var z in new[] { -9f, 0, 8 })
                DrawColumn(new Vector3(x, 0, z));
        DrawShelves(look.Accent);
        if (floor == 0)
        {
            DrawDoors();
            DrawGate();
        }
        else
            DrawStairs();
        return S.ToMesh();
    }

    internal Node Furnish(string mesh)
    {
        var root = new Node($"Floor{floor}", StorePlan.Middle(floor)).With("MeshRenderer", ("Mesh", mesh));
        root.Hold(new Node("Air", new Vector3(0, StorePlan.Height / 2, 0))
            .With("RoomLight", ("Size", new Vector3(StorePlan.Width, StorePlan.Height, StorePlan.Depth)), ("Above", "#2C3448"),
                ("Below", "#20242F"),
                ("Lamp", "#39435C"))
            .With("SoundRoom", ("Size", new Vector3(StorePlan.Width, StorePlan.Height, StorePlan.Depth)), ("EchoSeconds", 1.1f),
                ("Echo", 0.3f))
            // One place in each quarter of the hall, so that it is heard everywhere.
            .With("EmitterSound", ("AudioEvents", new[] { "Room_Shop" }), ("MultiPositionArray",
                new[] { (-1, -1), (-1, 1), (1, -1), (1, 1) }
                    .Select(static side => new[] { side.Item1 * StorePlan.Width / 4, 0, side.Item2 * StorePlan.Depth / 4 }))));
        // MakeLift builds the paths of its targets from the root's name, such as
        // Floor0/Lift/Player, so they break if the root is named differently from what is passed
        // here.
        root.Hold(MakeLift(root.Name), Light(StorePlan.Lift + new Vector3(0, 2.5f, 1), 7, 0.9f),
            Light(StorePlan.Locker + new Vector3(0, 2.6f, -1.4f), 5, 0.7f, "#9FE0FF"));
        foreach (var (x, z) in new[] { (-10f, -4.8f), (10, -4.8f), (-10, 4.6f), (3.4f, 3.2f) })
            root.Hold(Light(new Vector3(x, 2.7f, z), 6.5f));
        if (floor == 0)
            root.Hold(Light(new Vector3(0, 3, Front + 2.5f), 8, 0.6f, "#8FB4FF"));
        // These x and z repeat those of the podiums in DrawShelves, and 0.25 is the height of a
        // podium's top. The sign of x also picks the mesh.
        foreach (var (x, z, turn) in new[] { (-1.6f, -4f, 200f), (1.7f, 7.4f, 160) })
            root.Hold(new Node("Mannequin", new Vector3(x, 0.25f, z), new Vector3(0, turn, 0)).With("MeshRenderer",
                ("Mesh", $"People/Mannequins/{(x < 0 ? "InJacket" : "InCoat")}.mesh"), ("Material", "People/Cloth.mat"),
                ("Palette", new[] { "#F1E7D8", "#F1E7D8", "#2F6F73", "#F7EFE0", "#C9B08A", "#6B4A36", "#3A3330" })));
        return root;
    }

    void DrawShell(int carpet, int wall)
    {
        const float tile = 2, thick = 0.4f, height = StorePlan.Height;
        for (var x = Left; x < Right; x += tile)
            for (var z = Front; z < Back; z += tile)
            {
                // Adding 1 gives the middle of a 2 m tile. Across x the middles -1 and 1 pass, so
                // that aisle is 4 m wide; across z the middles -2, 0 and 2 pass, which makes 6 m.
                // The limit of 2.1 keeps the middles at exactly 2.
                var isAisle = MathF.Abs(x + 1) < 2.1f || MathF.Abs(z + 1) < 2.1f;
                var isLight = ((int)((x - Left) / tile) + (int)((z - Front) / tile)) % 2 == 0;
                S.With(isAisle ? carpet : isLight ? 0xB9AD9C : 0xA79B8A).Floor(new Vector3(x, 0, z), new Vector3(x, 0, z + tile),
                    new Vector3(x + tile, 0, z + tile), new Vector3(x + tile, 0, z));
            }
        // The tiles are only drawn, so this box carries the players. Its top is at y = 0, and it
        // reaches under the walls.
        Block(new Vector3(0, -0.5f, 0), new Vector3(StorePlan.Width + 1, 1, StorePlan.Depth + 1));
        Wall(0xE5DCCB, new Vector3(0, height + thick / 2, 0), new Vector3(StorePlan.Width + 1, thick, StorePlan.Depth + 1));
        foreach (var side in new[] { -1, 1 })
        {
            // Half the thickness is added so that the inner face lies exactly at the edge of the
            // floor. The side walls are longer by two thicknesses, which closes the corners that
            // the front and back walls leave open.
            Wall(wall, new Vector3(side * (Right + thick / 2), height / 2, 0), new Vector3(thick, height, StorePlan.Depth + 2 * thick));
            Wall(wall, new Vector3(0, height / 2, side * (Back + thick / 2)), new Vector3(StorePlan.Width, height, thick));
            S.With(0x5A4636).Box(new Vector3(side * (Right - 0.02f), 0.12f, 0), new Vector3(0.05f, 0.24f, StorePlan.Depth));
        }
        for (var x = Left + 3; x < Right; x += 6)
            S.With(0xD2C7B4).Box(new Vector3(x, height - 0.14f, 0), new Vector3(0.35f, 0.28f, StorePlan.Depth), 0.02f);
    }

    void DrawColumn(Vector3 foot)
    {
        S.With(0xE9DFCD).Lathe(foot, 16, (0.42f, 0), (0.42f, 0.18f), (0.3f, 0.26f), (0.28f, 3.7f), (0.42f, 3.85f),
            (0.42f, StorePlan.Height));
        // The collider is a square of 0.66 m, a little wider than the shaft, whose radius is about
        // 0.3 m. The foot and head, with a radius of 0.42 m, reach beyond it.
        Block(foot + new Vector3(0, StorePlan.Height / 2, 0), new Vector3(0.66f, StorePlan.Height, 0.66f));
    }

    void DrawSign(string text, Vector3 place, int color)
    {
        // The panel grows with the text: "SHOES" gives 5 * 0.34 + 0.6 = 2.3 m.
        S.With(0x262B35).Box(place, new Vector3(text.Length * 0.34f + 0.6f, 0.62f, 0.1f), 0.02f);
        // The letters stand 1 cm before each face of the panel. Those on the back run towards
        // negative x, so that they aren't mirrored for people on that side.
        S.With(color, SurfaceKind.Lamp, glow: 110).Letters(text, place + new Vector3(0, 0, -0.06f), Vector3.UnitX, Vector3.UnitY, 0.32f)
            .Letters(text, place + new Vector3(0, 0, 0.06f), -Vector3.UnitX, Vector3.UnitY, 0.32f);
        foreach (var side in new[] { -1, 1 })
            S.With(Paints.Metal).Tube(4, 0.012f, 0.012f, place + new Vector3(side, 0.3f, 0),
                new Vector3(place.X + side, StorePlan.Height, place.Z));
    }

    /// <summary>Draws shelves along both side walls, and a podium at each crossing of the aisles.</summary>
    void DrawShelves(int accent)
    {
        // The floor is part of the seed. Goods take their numbers in the order of the loops, so
        // one more draw in between changes all goods after it.
        var random = Seeds.For(90, floor);
        int[] goods = [accent, 0x2F6F73, 0xF6ECD9, 0x8E7CC3, 0xC2483F, 0x3B4A63, 0xC9B08A];
        // Shelves 2.3 m wide stand every 2.6 m, from z = -10.5 to 10.3. The test below drops the
        // one at 5.1 on the left and the one at 2.5 on the right.
        foreach (var side in new[] { -1, 1 })
            for (var z = Front + 2.5f; z < Back - 2; z += 2.6f)
            {
                // No shelves here: lockers and cases that players open stand in front of the wall.
                if (side < 0 && MathF.Abs(z - 5) < 1.6f || side > 0 && MathF.Abs(z - 2) < 1.6f)
                    continue;
                // The factor -side points from the wall into the hall, so the same offsets serve
                // both walls.
                var middle = new Vector3(side * (Right - 0.25f), 0, z);
                S.With(0x8A5F3C).Box(middle + new Vector3(0, 1.1f, 0), new Vector3(0.06f, 2.2f, 2.3f));
                for (var row = 0; row < 4; row++)
                {
                    S.With(0xA9764F).Box(middle + new Vector3(-side * 0.1f, 0.2f + row * 0.55f, 0),
                        new Vector3(0.42f, 0.04f, 2.3f), 0.008f);
                    for (var i = 0; i < 5; i++)
                        S.With(random.Pick(goods)).Box(middle + new Vector3(-side * 0.1f, 0.33f + row * 0.55f, (i - 2) * 0.42f),
                            new Vector3(0.22f, random.Between(0.14f, 0.28f), random.Between(0.2f, 0.34f)), 0.02f);
                }
                // One box covers the whole shelf with its goods, which have no colliders of their
                // own.
                Block(middle + new Vector3(-side * 0.05f, 1.1f, 0), new Vector3(0.5f, 2.2f, 2.3f));
            }
        foreach (var (x, z) in new[] { (-1.6f, -4f), (1.7f, 7.4f) })
        {
            S.With(0x3A3F4B).Lathe(new Vector3(x, 0, z), 24, (0.9f, 0), (0.9f, 0.22f), (0.84f, 0.25f), (0, 0.25f));
            // The box is 1.8 m high because it also has to stop players at the mannequin, which
            // Furnish adds without a collider.
            Block(new Vector3(x, 0.9f, z), new Vector3(1.3f, 1.8f, 1.3f));
        }
    }

    /// <summary>Draws the gate behind which the players' cars stand.</summary>
    void DrawGate()
    {
        const float width = 11.4f, x = -12.2f, slat = 0.24f;
        // Twelve slats, each 2 cm lower than their spacing, leave narrow gaps. The last ends at
        // 2.89 m, where the housing drawn next begins. The wall behind stops the players.
        for (var y = 0.14f; y < 2.9f; y += slat)
            S.With(0x9AA3AD, SurfaceKind.Metal).Box(new Vector3(x, y, Front + 0.05f), new Vector3(width, slat - 0.02f, 0.08f), 0.01f);
        S.With(0x262B35).Box(new Vector3(x, 3.05f, Front + 0.12f), new Vector3(width + 0.3f, 0.32f, 0.26f), 0.02f);
        // Five lines bound four parking places. They lie 6 mm above the tiles, since surfaces at
        // the same height would flicker.
        foreach (var place in new[] { -6.85f, -9.55f, -12.25f, -14.95f, -17.3f })
            S.With(Paints.Marigold).Floor(new Vector3(place - 0.05f, 0.006f, Front + 0.3f), new Vector3(place - 0.05f, 0.006f, Front + 5),
                new Vector3(place + 0.05f, 0.006f, Front + 5), new Vector3(place + 0.05f, 0.006f, Front + 0.3f));
    }

    /// <summary>Draws the closed doors through which the players came in.</summary>
    void DrawDoors()
    {
        foreach (var side in new[] { -1, 1 })
        {
            S.With(Paints.Glass, SurfaceKind.Glass).Box(new Vector3(side * 0.95f, 1.3f, Front + 0.06f), new Vector3(1.7f, 2.5f, 0.06f));
            S.With(Paints.Marigold, SurfaceKind.Metal)
                .Tube(8, 0.03f, 0.03f, new Vector3(side * 0.22f, 0.8f, Front + 0.16f), new Vector3(side * 0.22f, 1.7f, Front + 0.16f));
        }
        S.With(0x5A4636).Box(new Vector3(0, 2.66f, Front + 0.08f), new Vector3(4.1f, 0.2f, 0.16f), 0.02f);
        // The text runs towards negative x because it is read from inside the hall, looking at the
        // front wall.
        S.With(Paints.Marigold, SurfaceKind.Lamp, glow: 90)
            .Letters("HARBOUR STORES", new Vector3(0, 3, Front + 0.05f), -Vector3.UnitX, Vector3.UnitY, 0.42f);
    }

    /// <summary>Draws the door to the guards' stairs, which is locked.</summary>
    void DrawStairs()
    {
        // This takes the middle of the front wall, where the ground floor has its doors, so Draw
        // must call only one of the two.
        S.With(0x2B313C, SurfaceKind.Metal).Box(new Vector3(0, 1.15f, Front + 0.05f), new Vector3(1.5f, 2.3f, 0.1f), 0.02f);
        S.With(0x6E7F86, SurfaceKind.Metal).Box(new Vector3(0, 1.1f, Front + 0.11f), new Vector3(1.2f, 2.1f, 0.05f), 0.01f);
        S.With(0xAEB7C0, SurfaceKind.Metal)
            .Tube(8, 0.025f, 0.025f, new Vector3(-0.42f, 1.05f, Front + 0.2f), new Vector3(0.42f, 1.05f, Front + 0.2f));
        S.With(0x58C98B, SurfaceKind.Lamp, glow: 160)
            .Letters("STAIRS", new Vector3(0, 2.5f, Front + 0.05f), -Vector3.UnitX, Vector3.UnitY, 0.26f);
    }
}
