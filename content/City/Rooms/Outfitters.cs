/*
 * Draws a clothes shop and lists the objects that make it work: a mirror, the area where clothes
 * are offered, and two mannequins. Draw builds the room from front to back through S and passes
 * one Random on to the methods that vary the clothes, so their order affects the result. Furnish
 * returns the objects separately, and some of its numbers have to agree with the drawing, such as
 * the size of the mirror and the height of the podium. From afar, IsNear thins out clothes and
 * drops small parts. Methods that move S.Place set it back before they return.
 */
namespace City.Rooms;

/// <summary>The clothes shop: rails along both walls, shelves of folded clothes, a mirror, and free space in the middle.</summary>
sealed class Outfitters : ShopRoom
{
    /// <summary>
    /// DrawRail spreads these along the rail in this order, so neighbours here hang next to each
    /// other. The other methods step through the list with a remainder, so its length may change,
    /// but it must not be empty.
    /// </summary>
    static readonly int[] colors = [0xF2683C, 0xF7EFE0, 0x2F6F73, 0xE9B44C, 0x8E7CC3, 0x6FA8A0, 0x3B4A63, 0xC2483F, 0x2E2C33, 0xC9B08A];

    /// <summary>Place of the counter, at the back.</summary>
    static readonly Vector3 till = new(-1.15f, 0, -6.35f);

    /// <summary>Place of the mirror in the right wall, as seen from the street.</summary>
    Vector3 Mirror => new(Right + 0.09f, 1.2f, -4.5f);

    /// <summary>
    /// Shared by DrawPodium and Mannequin, so that the figures stay on the podium when it is moved
    /// or raised.
    /// </summary>
    const float PodiumHeight = 0.35f, PodiumPlace = -Front - 0.42f;

    /// <summary>
    /// The trigger in Furnish carries the same number as its ShopId, so the two have to change
    /// together.
    /// </summary>
    protected override int[] ShopIds => [3];

    internal override Vector3? Keeper => till - new Vector3(0, 0, 0.62f);

    protected override void Draw()
    {
        // The rail and then both shelves take numbers from this one sequence. Adding, removing or
        // swapping a call that uses it changes the colours and piles of whatever is drawn later.
        var random = Seeds.For(21, 4);
        // Neighbouring boards never share a colour: one step along a row adds 3 and one step along
        // a column adds 7, and neither is a multiple of 4. Column 1 of row 1 gives 10 % 4 = 2.
        Surface(new Vector3(Right, Floor, -Front), new Vector3(0, 0, -Depth), new Vector3(Width, 0, 0), 7, 18,
            (column, row) => ((row * 7 + column * 3) % 4) switch { 0 => 0xC79E6F, 1 => 0xBE9364, 2 => 0xD0A97B, _ => 0xC49A6A });
        DrawWalls(side: 0xF3E6D0, lower: 0xEAC9A0, back: 0x2F6F73, ceiling: 0xF7F0E4);
        DrawRug(new Vector3(0.1f, Floor, -4.4f));
        DrawRail(new Vector3(Left - 0.36f, 0, -4), 4, random);
        // The two shelves leave the wall free from z -3.05 to -5.75. The mirror frame, 1.1 wide
        // around -4.5, fits between them.
        DrawShelves(new Vector3(Right + 0.2f, 0, -2.3f), random);
        DrawShelves(new Vector3(Right + 0.2f, 0, -6.5f), random);
        DrawMirrorFrame();
        DrawBackWall(random);
        DrawCounter(till);
        DrawPodium();
        DrawPouf(new Vector3(-0.75f, 0, -2.35f));
        foreach (var z in new[] { -2.1f, -4.1f, -6.1f })
            DrawPendant(new Vector3(0.1f, 2.6f, z), Paints.Coral, 0.24f);
        DrawPlant(new Vector3(Left - 0.35f, 0, -0.95f), 1.15f);
    }

    protected override IEnumerable<object> Furnish() =>
    [
        Put("Mirror", Mirror, 90, Component("MirrorCamera", ("Size", new[] { 0.86f, 1.96f }))),
        // Players are offered clothes anywhere between the rails, the mirror and the counter.
        Serve("OutfitStoreTrigger", new Vector3(0, 1, -4.1f), new Vector3(5.2f, 2, 3.9f), turn: 32, ("ShopId", 3)),
        Put("Player", new Vector3(0.1f, 0, -4.9f), 0), Film(new Vector3(0.1f, 1.35f, -1.6f), new Vector3(0.1f, 1, -4.9f)),
        Mannequin("InJacket", -2.1f, 12, [0x2F6F73, 0xF7EFE0, 0xC9B08A, 0x6B4A36, 0x3A3330]),
        Mannequin("InCoat", -0.95f, -10, [0xF2683C, 0xDB5A31, 0x3B4A63, 0xF7EFE0, 0xFFFFFF]),
    ];

    /// <summary>Returns a mannequin on the podium. Its colours are the slots of a person after skin and hair.</summary>
    static object Mannequin(string name, float x, float turn, int[] colors) => Put(name, new Vector3(x, PodiumHeight, PodiumPlace), turn,
        Component("MeshRenderer", ("Mesh", $"People/Mannequins/{name}.mesh"), ("Material", "People/Cloth.mat"), ("Shadows", "None"),
            ("Palette", new[] { 0xF1E7D8, 0xF1E7D8 }.Concat(colors).Select(static color => $"#{color:X6}"))));

    void DrawRug(Vector3 middle)
    {
        // Each smaller disc ends 4 millimetres higher than the one around it, so it shows on top
        // and the larger ones remain as rings. At equal heights the surfaces would coincide.
        foreach (var (radius, height, color) in new[] { (1.25f, 0.006f, Paints.Teal), (1.1f, 0.010f, 0xF7EFE0), (0.98f, 0.014f, 0x3F8F8C) })
            S.With(color).Lathe(middle, 36, (radius, 0), (radius, height), (0, height));
    }

    /// <summary>Draws a clothes rail along the left wall: two legs and a bar with clothes, sorted by colour.</summary>
    void DrawRail(Vector3 middle, float length, Random random)
    {
        const float height = 1.66f;
        // The rail runs from the street side towards the back: for a middle of -4 and a length of
        // 4, from is -2 and to is -6.
        var (from, to) = (middle.Z + length / 2, middle.Z - length / 2);
        S.With(Paints.Marigold, SurfaceKind.Metal)
            .Tube(8, 0.018f, 0.018f, middle with { Y = height, Z = from + 0.06f }, middle with { Y = height, Z = to - 0.06f });
        foreach (var z in new[] { from, to })
        {
            S.Tube(8, 0.018f, 0.018f, middle with { Y = 0, Z = z }, middle with { Y = height, Z = z });
            S.Tube(8, 0.018f, 0.018f, new Vector3(middle.X - 0.24f, 0.02f, z), new Vector3(middle.X + 0.24f, 0.02f, z));
        }
        // From afar, clothes hang about twice as far apart, and DrawHung makes them about twice as
        // thick, so the rail still looks full with half the shapes.
        var hung = IsNear ? 0.094f : 0.19f;
        // The random step keeps the spacing uneven. Even the smallest step, 0.094 * 0.85 = 0.08,
        // is more than the thickness of 0.062 that DrawHung uses close up.
        for (var z = from - 0.12f; z > to + 0.1f; z -= hung * random.Between(0.85f, 1.2f))
        {
            // The share of the rail already covered selects the colour: at z -4, halfway along, 2
            // / 4 * 10 gives entry 5. The clamp keeps the index within the list at the ends.
            var color = colors[Math.Clamp((int)((from - z) / length * colors.Length), 0, colors.Length - 1)];
            DrawHung(middle with { Y = height, Z = z }, color, random.Next(3), random.Between(-7, 7));
        }
        // A board above the rail, with hats and piles of clothes.
        var board = new Vector3(Left - 0.19f, 2.02f, middle.Z);
        S.With(0xC08D5E).Box(board, new Vector3(0.38f, 0.045f, length + 0.2f), Round(0.01f));
        for (var i = 0; i < 7; i++)
        {
            // The seven places are the middles of equal sections, so the fourth is at the centre
            // and the outer ones at 1.71 metres from it when the length is 4. Places 1 and 4 get
            // hats; the piles hold four or six pieces.
            var at = board + new Vector3(0, 0.022f, length * ((i + 0.5f) / 7 - 0.5f));
            if (i % 3 == 1)
                DrawHat(at, colors[(i * 3 + 3) % colors.Length]);
            else
                DrawPile(at, 4 + i % 3, random);
        }
        // Reaches from the floor to 2.1, so it takes in the board with the hats' foot at 2.04 as
        // well as the clothes.
        Block(middle with { Y = 1.05f }, new Vector3(0.62f, 2.1f, length + 0.2f));
    }

    /// <summary>Draws a shirt, a coat or trousers on a hanger, seen from the side.</summary>
    void DrawHung(Vector3 hook, int color, int kind, float turn)
    {
        // The width is half of the real one, as the outlines run from -width to width. Kind 0 is
        // the shirt, 1 the longer coat, and any other value gives trousers.
        var (length, width) = kind switch { 0 => (0.72f, 0.235f), 1 => (1.08f, 0.25f), _ => (0.86f, 0.17f) };
        // The outlines below have the hook as their origin and hang down into negative y. The turn
        // is therefore about the hook, and the move to the rail comes last.
        S.Place = Matrix4x4.CreateRotationY((turn + 180) * Angles.ToRadians) * Matrix4x4.CreateTranslation(hook);
        if (IsNear)
            S.With(Paints.Metal, SurfaceKind.Metal).Tube(3, 0.006f, 0.006f, new Vector3(0, 0.02f, 0), new Vector3(0, -0.08f, 0));
        S.With(color);
        // Both outlines start at the bottom left and go round counter-clockwise. Trousers have
        // straight sides up to a bar; shirts and coats widen to 1.08 of the width at the
        // shoulders.
        Vector2[] outline = kind == 2
            ? [new(-width, -length), new(width, -length), new(width, -0.11f),
                new(0.02f, -0.075f), new(-0.02f, -0.075f), new(-width, -0.11f)]
            : [new(-width * 0.92f, -length), new(width * 0.92f, -length), new(width, -0.3f),
                new(width * 1.08f, -0.17f), new(0.06f, -0.075f),
                new(-0.06f, -0.075f), new(-width * 1.08f, -0.17f), new(-width, -0.3f)];
        S.Slab(outline, IsNear ? 0.062f : 0.12f, Round(0.016f));
        // Without this, whatever is drawn next would be turned and moved along with this piece.
        S.Place = Matrix4x4.Identity;
    }

    /// <summary>Draws shelves with piles of jumpers, and shoes below.</summary>
    void DrawShelves(Vector3 middle, Random random)
    {
        const float length = 1.5f, height = 2.2f, depth = 0.38f;
        S.With(0xC08D5E);
        foreach (var end in new[] { -1, 1 })
            S.Box(middle + new Vector3(0, height / 2, end * length / 2), new Vector3(depth, height, 0.04f), Round(0.008f));
        for (var row = 0; row < 5; row++)
        {
            var y = 0.1f + row * 0.5f;
            S.With(0xC08D5E).Box(middle + new Vector3(0, y, 0), new Vector3(depth, 0.035f, length), Round(0.008f));
            // The fifth board, at 2.1, is the top of the shelf and stays empty because of the test
            // on row. The lowest one holds shoes.
            for (var i = 0; i < 3 && row < 4; i++)
            {
                var at = middle + new Vector3(0.02f, y + 0.018f, (i - 1) * length * 0.31f);
                // The z of the shelf shifts the colours, so that the two shelves differ: the front
                // one uses entries 3, 7 and 1, the back one 1, 5 and 9.
                if (row == 0)
                    DrawShoes(at, colors[(i * 4 + (middle.Z < -4 ? 1 : 3)) % colors.Length]);
                else
                    DrawPile(at, random.Next(4, 7), random);
            }
        }
        S.With(0x9C7048).Box(middle + new Vector3(-depth / 2 + 0.01f, height / 2, 0), new Vector3(0.02f, height, length));
        Block(middle + new Vector3(0, height / 2, 0), new Vector3(depth + 0.04f, height, length));
    }

    /// <summary>Draws a pile of folded clothes, each slightly turned.</summary>
    void DrawPile(Vector3 foot, int count, Random random)
    {
        const float thick = 0.052f;
        var first = random.Next(colors.Length);
        // One box as high as the whole pile replaces the pieces, in the colour of the lowest one.
        // This path takes no further random numbers.
        if (!IsNear)
        {
            S.With(colors[first]).Box(foot + new Vector3(0, count * thick / 2, 0), new Vector3(0.27f, count * thick, 0.31f), open: true);
            return;
        }
        // Steps of 3 through ten colours repeat only after ten pieces, so the piles of four to six
        // made here have no colour twice. Starting from 8, the order is 8, 1, 4, 7.
        for (var i = 0; i < count; i++)
            S.With(colors[(first + i * 3) % colors.Length]).Box(
                foot + new Vector3(random.Between(-0.008f, 0.008f), (i + 0.5f) * thick, random.Between(-0.01f, 0.01f)),
                new Vector3(0.27f, thick - 0.004f, 0.31f), 0.02f);
    }

    void DrawShoes(Vector3 place, int color)
    {
        // The toes point to positive x, into the room, as the shelf has its back at negative x.
        // The third box, the raised heel part, keeps the paint of the second.
        foreach (var side in new[] { -0.065f, 0.065f })
        {
            S.With(0xF7F3EA).Box(place + new Vector3(0.01f, 0.014f, side), new Vector3(0.28f, 0.028f, 0.098f), Round(0.012f));
            S.With(color).Box(place + new Vector3(0.03f, 0.052f, side), new Vector3(0.22f, 0.06f, 0.088f), Round(0.028f));
            S.Box(place + new Vector3(-0.07f, 0.085f, side), new Vector3(0.11f, 0.09f, 0.084f), Round(0.03f));
        }
    }

    void DrawHat(Vector3 place, int color)
    {
        // The pairs are radius and height, from the middle of the underside over the brim and
        // crown. The last point is lower than the one before, which dents the top.
        S.With(color).Lathe(place, 20, (0, 0), (0.17f, 0), (0.175f, 0.012f), (0.1f, 0.022f), (0.092f, 0.1f), (0.06f, 0.125f), (0, 0.115f));
        // The ribbon is about 3 millimetres wider than the crown, or it would vanish inside it.
        S.With(Paints.Cream).Lathe(place, 20, (0.103f, 0.022f), (0.1f, 0.05f));
    }

    /// <summary>Draws the frame of the mirror, which is as high as a door and has a row of lamps at each side.</summary>
    void DrawMirrorFrame()
    {
        var back = Mirror with { X = Right + 0.03f };
        S.With(0x8A5F3C).Box(back, new Vector3(0.07f, 2.2f, 1.1f), Round(0.02f));
        // This plate is 0.02 larger each way than the Size given to MirrorCamera in Furnish, which
        // leaves a thin metal edge. Mirror itself lies 0.02 in front of it.
        S.With(0xB9CDD2, SurfaceKind.Metal).Box(back + new Vector3(0.03f, 0, 0), new Vector3(0.02f, 1.98f, 0.88f));
        for (var i = 0; i < 5 && IsNear; i++)
            foreach (var side in new[] { -0.495f, 0.495f })
                S.With(Paints.LampLight, SurfaceKind.Lamp)
                    .Box(back + new Vector3(0.055f, (i - 2) * 0.42f, side), new Vector3(0.05f, 0.07f, 0.07f), 0.022f);
    }

    /// <summary>
    /// Draws the back wall: the shop's name, and a fitting cabin with a curtain, in a corner where it doesn't hide players from the camera.
    /// </summary>
    void DrawBackWall(Random random)
    {
        // The cabin has two drawn sides and uses the back wall of the room as its third. The
        // curtain closes the front from x 0.70 to -0.26 and leaves the rest open.
        var cabin = new Vector3(Left - 0.77f, 0, Back + 0.55f);
        foreach (var side in new[] { -0.72f, 0.72f })
            S.With(0xF3E6D0).Box(cabin + new Vector3(side, 1.1f, 0), new Vector3(0.06f, 2.2f, 1.1f), Round(0.012f));
        S.With(Paints.Marigold, SurfaceKind.Metal)
            .Tube(8, 0.016f, 0.016f, cabin + new Vector3(-0.74f, 2.14f, 0.5f), cabin + new Vector3(0.74f, 2.14f, 0.5f));
        // The curtain is half drawn, in folds.
        for (var i = 0; i < 9; i++)
            S.With(i % 2 == 0 ? Paints.Coral : 0xDD4C36)
                .Box(cabin + new Vector3(0.64f - i * 0.105f, 1.12f, 0.5f + (i % 2 == 0 ? 0.022f : -0.022f)),
                new Vector3(0.115f, 1.98f, 0.07f), Round(0.03f));
        S.With(0x8A5F3C).Box(cabin + new Vector3(0, 0.45f, -0.38f), new Vector3(1.3f, 0.06f, 0.3f), Round(0.012f));
        Block(cabin + new Vector3(0, 1.1f, 0), new Vector3(1.5f, 2.2f, 1.1f));
        S.With(Paints.Trim, SurfaceKind.Lamp)
            .Letters("OUTFITTERS", new Vector3(-1.1f, 2.55f, Back + 0.03f), -Vector3.UnitX, Vector3.UnitY, 0.23f);
        // Bags on the wall behind the counter.
        for (var i = 0; i < 4; i++)
        {
            // The four bags spread from x -2.1 to -0.24, so they are roughly centred behind the
            // counter at -1.15.
            var bag = new Vector3(-2.1f + i * 0.62f, 1.66f, Back + 0.1f);
            S.With(colors[(i * 3 + 1) % colors.Length]).Box(bag, new Vector3(0.36f, 0.3f, 0.13f), Round(0.03f), new Vector2(0.86f, 0.7f));
            if (IsNear)
                S.Tube(5, 0.011f, 0.011f, bag + new Vector3(-0.1f, 0.14f, 0),
                    bag + new Vector3(-0.06f, 0.32f, 0), bag + new Vector3(0.06f, 0.32f, 0),
                    bag + new Vector3(0.1f, 0.14f, 0));
        }
    }

    void DrawCounter(Vector3 middle)
    {
        S.With(0xF3E6D0).Box(middle + new Vector3(0, 0.46f, 0), new Vector3(1.75f, 0.92f, 0.5f), Round(0.02f));
        // Seven slats decorate the side facing the street, at 0.705 to either side of the middle.
        // They are left out from afar.
        for (var i = 0; i < 7 && IsNear; i++)
            S.With(0xE2CDAE).Box(middle + new Vector3((i - 3) * 0.235f, 0.46f, 0.255f), new Vector3(0.19f, 0.78f, 0.02f), 0.008f);
        S.With(0x8A5F3C).Box(middle + new Vector3(0, 0.945f, 0), new Vector3(1.85f, 0.05f, 0.6f), Round(0.015f));
        S.With(Paints.Teal).Box(middle + new Vector3(0.5f, 1.06f, -0.03f),
            new Vector3(0.34f, 0.18f, 0.3f), Round(0.03f), new Vector2(1, 0.7f));
        S.With(0x23262D).Box(middle + new Vector3(0.5f, 1.22f, -0.05f), new Vector3(0.26f, 0.16f, 0.03f), Round(0.012f));
        S.With(Paints.Coral).Box(middle + new Vector3(-0.45f, 1.1f, 0), new Vector3(0.24f, 0.28f, 0.12f), Round(0.01f));
        Block(middle + new Vector3(0, 0.5f, 0), new Vector3(1.85f, 1, 0.6f));
    }

    /// <summary>Draws the podium behind the window, on which mannequins wear the newest clothes.</summary>
    void DrawPodium()
    {
        // The body reaches from the floor to 0.32 and the board on it to 0.345, just under the
        // feet of the mannequins at PodiumHeight.
        var middle = new Vector3(-1.5f, PodiumHeight - 0.19f, PodiumPlace);
        S.With(0xE2CDAE).Box(middle, new Vector3(2.7f, 0.32f, 0.84f), Round(0.02f));
        S.With(0x8A5F3C).Box(middle + new Vector3(0, 0.17f, 0), new Vector3(2.74f, 0.03f, 0.88f), Round(0.01f));
        // Much higher than the podium: it reaches up to 1.76 and so takes in the space of the
        // mannequins too.
        Block(middle + new Vector3(0, 0.7f, 0), new Vector3(2.74f, 1.8f, 0.88f));
    }

    void DrawPouf(Vector3 place)
    {
        S.With(Paints.Marigold).Lathe(place, 20, (0.3f, 0.02f), (0.36f, 0.1f), (0.36f, 0.34f), (0.3f, 0.42f), (0, 0.43f));
        // A square stands in for the round seat. Its sides lie 0.03 inside the widest radius of
        // 0.36, while its corners stick out.
        Block(place + new Vector3(0, 0.22f, 0), new Vector3(0.66f, 0.44f, 0.66f));
    }
}
