/*
 * Builds one model for the roofs of the houses with a wide room, and lists the spots on it that
 * people can use. Models picks the houses and calls Make once for each of two levels of detail.
 * Make draws with one shaper, which its local functions share, and sends solids through Block into
 * the list that its caller passes. Things holds positions in the same local coordinates, so it
 * must change together with the furniture that Make draws.
 */
namespace City.Rooms;

/// <summary>
/// The terrace on the roof of a house with a wide room: boards, a rail around them, and the upper cabin of the lift. Its origin is directly
/// above that of the room, at the height of the roof.
/// </summary>
static class RoofTerrace
{
    const float Left = 8.3f, Front = -0.5f, Back = -13.3f, Rail = 1.12f;

    const int Wood = 0xB98455;

    /// <summary>
    /// The y of 0.04 is the top of the boards: their centre at -0.1 plus half of 0.28. Both fields
    /// must stay above Things, because static fields are initialised in textual order and Things
    /// would otherwise read zero vectors.
    /// </summary>
    static readonly Vector3 table = new(3.4f, 0.04f, -8.6f), pool = new(-3.6f, 0.04f, -8.6f);

    /// <summary>
    /// At the table, the offset of 0.72 is rotated by the same angle that becomes the turn: turn 0
    /// gives z = -8.6 - 0.72 = -9.32. The pool seats lie at z = -9.55, on the bench that DrawPool
    /// centres at -9.58.
    /// </summary>
    internal static readonly (string Kind, Vector3 Place, float Turn)[] Things =
    [
        ("Telescope", new(-4, 0.04f, Front - 0.75f), 180), ("Telescope", new(5.4f, 0.04f, Front - 0.75f), 180),
        // Four people stand around the high table, and three sit with their feet in the pool.
        .. new[] { 0, 90, 180, 270 }.Select(static turn =>
            ("TablePlace", table + Vector3.Transform(new Vector3(0, 0, -0.72f), Angles.ToRotation(new Vector3(0, turn, 0))), (float)turn)),
        .. new[] { -0.9f, 0, 0.9f }.Select(static x => ("PoolSeat", pool + new Vector3(x, 0, -0.95f), 0f)),
        ("Seat", new(-0.5f, 0.04f, -3.6f), 0), ("Seat", new(0.5f, 0.04f, -3.6f), 0), ("Lantern", new(2.6f, 0.04f, -11.7f), 0),
    ];

    internal static IEnumerable<Model> Models(CityPlan plan)
    {
        var houses = plan.Houses.Where(static house => ShopRoom.IsWide(house.Design.Room)).ToArray();
        // Make fills this list as a side effect, so the near call must run before the list is
        // copied into the model. The coarser call gets a list of its own that is dropped; with a
        // shared one, solids would be there twice.
        var solids = new List<Solid>();
        var near = Make(Detail.Near, solids);
        return [new Model("RoofTerrace", [(near, 40), (Make(Detail.Middle, []), 260)], [.. houses.Select(static house =>
            new Placement(ShopRoom.PlaceIn(house) + new Vector3(0, house.Design.Height, 0), house.Turn))], Solids: [.. solids])];
    }

    static MeshData Make(Detail detail, List<Solid> solids)
    {
        var s = new Shaper { Roundness = detail == Detail.Near ? 1 : 0 };
        var isNear = detail == Detail.Near;
        var width = Left * 2;
        // The 24 boards share a width of 16.6, so each takes 0.69 including a gap of 0.015. Adding
        // 0.5 to i puts the first centre half a board in from the edge, at about -7.95.
        for (var i = 0; i < 24; i++)
            s.With((i % 3) switch { 0 => Wood, 1 => 0xAD7A4E, _ => 0xC08D5E })
                .Box(new Vector3((i + 0.5f) / 24 * width - Left, -0.1f, (Front + Back) / 2),
                    new Vector3(width / 24 - 0.015f, 0.28f, Front - Back));
        // One solid stands for all boards. Its top is at -0.05 + 0.09 = 0.04, level with the
        // visible wood.
        Block(new Vector3(0, -0.05f, (Front + Back) / 2), new Vector3(width, 0.18f, Front - Back));
        Fence(new Vector3(0, 0, Front), width, false);
        Fence(new Vector3(0, 0, Back), width, false);
        Fence(new Vector3(Left, 0, (Front + Back) / 2), Front - Back, true);
        Fence(new Vector3(-Left, 0, (Front + Back) / 2), Front - Back, true);
        // Block is passed along so that solids of the cabin end up in the same list.
        LiftCabin.Draw(s, HomeStore.Lift with { Y = 0.04f }, isNear ? 0.02f : 0, Block);
        foreach (var (x, z) in new[] { (-7.6f, -2), (-7.6f, -5), (7.6f, -2), (7.6f, -5), (7.6f, -8), (-7.6f, -8), (-3.6f, -12.6f),
            (4.8f, -12.6f) })
        {
            // The two boxes at z = -12.6 stand along the back rail, so their long side runs along
            // x; the others run along z. The crowns below repeat this test to follow the long
            // side.
            var size = z < -12 ? new Vector3(2, 0.5f, 0.7f) : new Vector3(0.7f, 0.5f, 2);
            s.With(0x8A5F3C).Box(new Vector3(x, 0.29f, z), size, isNear ? 0.02f : 0);
            for (var i = -1; i <= 1; i++)
                s.Crown([(new Vector3(x, 0.72f, z) + (z < -12 ? Vector3.UnitX : Vector3.UnitZ) * i * 0.62f,
                    new Vector3(0.34f, 0.3f, 0.34f))],
                    isNear ? 2 : 1, 0x5E8F4E, 0xA9CC74);
            Block(new Vector3(x, 0.4f, z), size with { Y = 0.8f });
        }
        // A bench that faces the street, below a string of lamps.
        s.With(Wood).Box(new Vector3(0, 0.46f, -3.65f), new Vector3(2, 0.07f, 0.45f), isNear ? 0.01f : 0)
            .Box(new Vector3(0, 0.82f, -3.88f), new Vector3(2, 0.3f, 0.05f));
        s.With(Paints.Metal);
        foreach (var x in new[] { -0.85f, 0.85f })
            s.Box(new Vector3(x, 0.24f, -3.65f), new Vector3(0.06f, 0.42f, 0.4f))
                .Box(new Vector3(x, 0.7f, -3.88f), new Vector3(0.06f, 0.55f, 0.05f));
        Block(new Vector3(0, 0.25f, -3.65f), new Vector3(2, 0.5f, 0.45f));
        DrawTable();
        DrawPool();
        foreach (var x in new[] { -6.8f, 6.8f })
        {
            s.With(Paints.Metal).Tube(6, 0.04f, 0.035f, new Vector3(x, 0, -6.2f), new Vector3(x, 2.9f, -6.2f));
            Block(new Vector3(x, 1.4f, -6.2f), new Vector3(0.12f, 2.8f, 0.12f));
        }
        for (var i = 0; i < 16; i++)
        {
            // A lamp hangs at the far end of each piece of wire, so the lamps are at knots 1 to 16
            // and none is at knot 0.
            var (from, to) = (On(i), On(i + 1));
            s.With(Paints.Metal).Tube(3, 0.008f, 0.008f, from, to);
            s.With(Paints.LampLight, SurfaceKind.Lamp).Lathe(to - new Vector3(0, 0.12f, 0), 6, (0, 0), (0.05f, 0.05f), (0.02f, 0.11f));
        }
        return s.ToMesh();

        static Vector3 On(int knot)
        {
            // The wire hangs in two arcs: share * 2 % 1 restarts at the middle, and the parabola
            // takes off 0 at the ends of an arc and 0.7 in its centre. Knot 0 is at 2.85, knot 4
            // at 2.15 and knot 8 at 2.85 again.
            var share = knot / 16f;
            return new Vector3(6.8f - 13.6f * share, 2.85f - 0.7f * (1 - MathF.Pow(2 * (share * 2 % 1) - 1, 2)), -6.2f);
        }

        void DrawTable()
        {
            s.With(Paints.Metal).Lathe(table, isNear ? 18 : 8, (0.26f, 0), (0.26f, 0.02f), (0.03f, 0.05f), (0.03f, 1.04f));
            s.With(Wood).Lathe(table, isNear ? 24 : 10, (0, 1.04f), (0.36f, 1.04f), (0.37f, 1.08f), (0, 1.085f));
            s.With(Paints.LampLight, SurfaceKind.Lamp).Lathe(table + new Vector3(0, 1.085f, 0), 8, (0.04f, 0), (0.045f, 0.07f), (0, 0.07f));
            Block(table + new Vector3(0, 0.54f, 0), new Vector3(0.5f, 1.08f, 0.5f));
        }

        // The pool is so shallow that players walk through it to the bench at its end.
        void DrawPool()
        {
            const float length = 3.2f, across = 2.2f, rim = 0.13f;
            s.With(0xDCE3DF);
            foreach (var side in new[] { -1, 1 })
                s.Box(pool + new Vector3(0, rim / 2, side * across / 2), new Vector3(length + 0.2f, rim, 0.2f), isNear ? 0.02f : 0)
                    .Box(pool + new Vector3(side * length / 2, rim / 2, 0), new Vector3(0.2f, rim, across), isNear ? 0.02f : 0);
            for (var column = 0; column < 8; column++)
                for (var row = 0; row < 5; row++)
                    s.With((column + row) % 2 == 0 ? 0x5FB9C4 : 0x74C9D0)
                        .Box(pool + new Vector3((column - 3.5f) * length / 8, 0.01f, (row - 2) * across / 5),
                            new Vector3(length / 8, 0.02f, across / 5));
            s.With(0x8FDDE2, SurfaceKind.Glass).Box(pool + new Vector3(0, 0.1f, 0), new Vector3(length - 0.2f, 0.004f, across - 0.2f));
            s.With(Wood).Box(pool + new Vector3(0, 0.43f, -0.98f), new Vector3(2.8f, 0.06f, 0.42f), isNear ? 0.01f : 0);
            s.With(0xDCE3DF).Box(pool + new Vector3(0, 0.2f, -1), new Vector3(2.6f, 0.4f, 0.3f));
            Block(pool + new Vector3(0, 0.23f, -1), new Vector3(2.8f, 0.46f, 0.38f));
        }

        void Block(Vector3 center, Vector3 size) => solids.Add(new Solid(center, size));

        void Fence(Vector3 middle, float length, bool isAlongZ)
        {
            var along = isAlongZ ? Vector3.UnitZ : Vector3.UnitX;
            var across = Vector3.One - along - Vector3.UnitY;
            s.With(Paints.Metal).Box(middle + new Vector3(0, Rail, 0), along * length + across * 0.07f + Vector3.UnitY * 0.05f,
                isNear ? 0.01f : 0);
            // The spacing is rounded so that posts stand exactly at both ends: 16.6 / 0.22 gives
            // 75 intervals and thus 76 posts. A length below one spacing would give zero intervals
            // and a division by zero.
            var posts = (int)(length / (isNear ? 0.22f : 1.1f));
            for (var i = 0; i <= posts; i++)
                s.Box(middle + along * (length * ((float)i / posts - 0.5f)) + new Vector3(0, Rail / 2, 0), new Vector3(0.03f, Rail, 0.03f));
            Block(middle + new Vector3(0, Rail / 2, 0), along * length + across * 0.1f + Vector3.UnitY * Rail);
        }
    }
}
