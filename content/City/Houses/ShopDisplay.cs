/*
 * Draws shop windows in three grades: fine and coarse goods made by one routine per sign, and flat
 * patches of colour for distant houses. For and Shelf wrap these routines as props, and Of names
 * the prop that belongs in each window of a house, so the names built in these three places must
 * agree. The patches aren't designed by hand: DrawAfar runs the same routine into a spare shaper
 * and measures its colours. The routines place goods from the sill upwards around x = 0 and rely
 * on the shaper's Place to be moved or shrunk. Paint stays in force until the next call sets
 * another.
 */
namespace City.Houses;

/// <summary>
/// Draws the goods in a shop's window, which show from across the street what the shop sells. The middle of the window is at x = 0, its
/// pane at z = 0, and the shop behind it. Goods are larger than life.
/// </summary>
static class ShopDisplay
{
    /// <summary>Distance in metres up to which goods are drawn finely.</summary>
    const float NearUntil = 12;

    /// <summary>Distance in metres up to which goods are drawn at all; further away, houses have flat windows.</summary>
    const float Until = 38;

    /// <summary>Distance in metres up to which flat windows show patches in the colours of the goods.</summary>
    const float AfarUntil = 115;

    /// <summary>Height in metres of the window's sill.</summary>
    const float Sill = 0.62f;

    /// <summary>Z coordinate of the goods' middle.</summary>
    const float Middle = -0.34f;

    /// <summary>
    /// Goods, their distant patches and the wool's threads share this value, so that a window keeps
    /// its brightness when its detail changes.
    /// </summary>
    const byte Glow = 110;

    /// <summary>
    /// Maps a sign to the routine that draws its goods. For, Shelf and DrawAfar index it directly,
    /// so a sign without an entry throws when its display is drawn. Two signs may share a routine,
    /// as TAILOR and CLOTHES do.
    /// </summary>
    static readonly Dictionary<string, Action<Shaper>> displays = new()
    {
        ["RADIO"] = DrawRadios, ["HATS"] = DrawHats, ["FLORA"] = DrawFlowers, ["BOOKS"] = DrawBooks, ["TAILOR"] = DrawSuits,
        ["BAKERY"] = DrawBread,
        ["CAFE"] = DrawCup, ["PHOTO"] = DrawCamera, ["SHOES"] = DrawShoes, ["MUSIC"] = DrawGuitar, ["TOYS"] = DrawToys,
        ["BIKES"] = DrawBicycle,
        ["TEA"] = DrawTeapot, ["PIZZA"] = DrawPizza, ["LAMPS"] = DrawLamps, ["WOOL"] = DrawWool,
        ["CLOTHES"] = DrawSuits, ["MARKET"] = DrawFruit, ["CARS"] = DrawCar, ["FURNITURE"] = DrawArmchair, ["HAIR"] = DrawPole,
        ["GARAGE"] = DrawTyres,
        ["GUNS"] = DrawTargets,
        ["CLUB"] = DrawMirrorBall, ["HOSPITAL"] = DrawCross, ["POLICE"] = DrawStar,
    };

    /// <summary>Signs of places that offer a service and have no goods for a shelf.</summary>
    static readonly string[] services = ["CLUB", "HAIR", "HOSPITAL", "POLICE"];

    internal static Prop For(string sign) => new($"Display {sign}", (shaper, detail) =>
    {
        shaper.LeastFront = -0.35f;
        // Some routines also read this value: below 1 they leave out stems and threads, and Ball
        // uses fewer steps.
        shaper.Roundness = detail == Detail.Near ? 1 : 0.45f;
        if (detail == Detail.Far)
            DrawAfar(shaper, displays[sign]);
        else
            displays[sign](shaper);
    }, null, null, NearUntil, Until, AfarUntil);

    /// <summary>Returns the window beside the main one: the same goods, smaller, on a shelf and below it.</summary>
    internal static Prop Shelf(string sign) => new($"Shelf {sign}", (shaper, detail) =>
    {
        // Goods reach up to 2.1 m above the sill. At this size they are 0.76 m high and fit below
        // the shelf, which lies 0.98 m above the sill.
        const float size = 0.36f, apart = 0.8f, shelf = Sill + 0.98f;
        if (detail == Detail.Far)
        {
            DrawAfar(shaper, displays[sign]);
            return;
        }
        // The goods on the shelf are so small that they need few sides, and only those towards the street.
        shaper.LeastFront = 0.05f;
        shaper.Roundness = detail == Detail.Near ? 0.45f : 0.25f;
        shaper.In(0x9C7350).Box(new Vector3(0, shelf - 0.02f, Middle), new Vector3(2.5f, 0.04f, 0.5f));
        // Fills two rows of three, one on the sill and one on the shelf; the board's upper face is
        // exactly at the shelf's height.
        foreach (var foot in new[] { Sill, shelf })
            for (var i = -1; i <= 1; i++)
            {
                // The matrices apply from left to right: bring the foot of the goods to the
                // origin, shrink them, then move them to their spot. Shrinking first would also
                // pull the sill down. A point 1 m above the sill ends 0.36 m above the row's foot.
                shaper.Place = Matrix4x4.CreateTranslation(0, -Sill, -Middle) * Matrix4x4.CreateScale(size)
                    * Matrix4x4.CreateTranslation(i * apart, foot, Middle);
                displays[sign](shaper);
            }
        // The shaper would otherwise keep the last copy's shift and scale for whatever is drawn
        // next.
        shaper.Place = Matrix4x4.Identity;
    }, Solid.Whole, SurfaceTags.Metal, 8, 20, AfarUntil);

    /// <summary>Draws a lit wall before the pane, with a patch for each of the colours that cover most of the display.</summary>
    static void DrawAfar(Shaper shaper, Action<Shaper> display)
    {
        const int patches = 4;
        const float before = 0.05f;
        // The goods are drawn into a shaper of their own only to be measured; none of these
        // triangles reach the real mesh.
        var near = new Shaper { Roundness = 0.45f };
        display(near);
        var mesh = near.ToMesh();
        // For each colour this sums the visible area and the centres weighted by area, and keeps
        // the bounds of its triangles. Dividing the weighted sum by the area later gives the
        // colour's middle.
        var seen = new Dictionary<(byte, byte, byte), (float Area, Vector2 Middle, Bounds Reach)>();
        for (var i = 0; i < mesh.Indices.Length; i += 3)
        {
            var (a, b, c) = (mesh.Vertices[mesh.Indices[i]], mesh.Vertices[mesh.Indices[i + 1]], mesh.Vertices[mesh.Indices[i + 2]]);
            // Half of the cross product's z is the triangle's area as seen straight from the
            // street. A face parallel to the pane counts in full, one seen edge-on counts 0, and
            // one turned away is negative.
            var area = Vector3.Cross(b.Position - a.Position, c.Position - a.Position).Z / 2;
            // Leave out faces that point away from the street.
            if (area <= 0)
                continue;
            var key = (a.Color.R, a.Color.G, a.Color.B);
            var (sum, middle, reach) = seen.GetValueOrDefault(key, (0, default, Bounds.Empty));
            var center = (a.Position + b.Position + c.Position) / 3;
            seen[key] = (sum + area, middle + area * new Vector2(center.X, center.Y),
                reach.With(a.Position).With(b.Position).With(c.Position));
        }
        // The backing is 2.5 m wide and reaches from 0.55 to 2.75 m, so it fills the window behind
        // the patches.
        Patch(new Vector2(0, 1.65f), new Vector2(2.5f, 2.2f), Color32.Rgb(0xBBAA94), before);
        var (depth, isRound) = (before, false);
        // The largest colour comes first, and each further one lies 4 mm nearer to the street.
        // Smaller patches therefore show on top of larger ones instead of vanishing behind them or
        // flickering.
        foreach (var ((r, g, b), (area, middle, reach)) in seen.OrderByDescending(static colour => colour.Value.Area).Take(patches))
        {
            var size = new Vector2(reach.Size.X, reach.Size.Y);
            // Share of the bounding rectangle that the colour fills. Faces behind one another are
            // all counted, so the sum can exceed the rectangle and is capped at 1. A counted face
            // has some width and height, so the divisor isn't 0.
            var share = Math.Min(area / (size.X * size.Y), 1);
            depth += 0.004f;
            // Goods that fill about as much of their square as a disc are drawn as a disc.
            isRound |= share is > 0.6f and < 0.85f && size.X / size.Y is > 0.8f and < 1.25f;
            // The test above keeps its result, so once a colour counts as round, the smaller ones
            // after it become discs too. A full disc fills 0.785 of its square, which gives a
            // radius of 0.5 for a 1 m square. Both shapes keep the measured area: a patch with a
            // share of 0.25 is half as wide and half as high as its bounds.
            if (isRound)
                Disc(middle / area, size * MathF.Sqrt(share / MathF.PI), new Color32(r, g, b), depth);
            else
                Patch(middle / area, size * MathF.Sqrt(share), new Color32(r, g, b), depth);
        }

        void Patch(Vector2 at, Vector2 size, Color32 colour, float z)
        {
            var (low, high) = (at - size / 2, at + size / 2);
            shaper.With(colour, glow: Glow)
                .Quad(new Vector3(high.X, low.Y, z), new Vector3(high.X, high.Y, z), new Vector3(low.X, high.Y, z),
                new Vector3(low.X, low.Y, z));
        }

        void Disc(Vector2 at, Vector2 radius, Color32 colour, float z)
        {
            const int corners = 8;
            shaper.With(colour, glow: Glow);
            // Six triangles fan out from corner 0 to fill the eight corners.
            for (var i = 1; i < corners - 1; i++)
                shaper.Triangle(Corner(0), Corner(i), Corner(i + 1));

            // The half step turns the octagon so that its top, bottom and sides are flat.
            Vector3 Corner(int i) =>
                new(at + radius * new Vector2(MathF.Cos((i + 0.5f) * MathF.Tau / corners), MathF.Sin((i + 0.5f) * MathF.Tau / corners)), z);
        }
    }

    /// <summary>
    /// Draws the patches of colour that stand for distant goods, for a shop that players can enter. <paramref name="aside"/> is the x
    /// coordinate of the window's middle.
    /// </summary>
    internal static void DrawAfar(Shaper shaper, string sign, float aside)
    {
        // Moves just the patches. The goods are measured in another shaper around x = 0, so the
        // shift isn't counted twice.
        shaper.Place = Matrix4x4.CreateTranslation(aside, 0, 0);
        DrawAfar(shaper, displays[sign]);
    }

    /// <summary>
    /// Returns the displays of a house's windows, large and small ones in turn. The door and the window of an accessible room have none.
    /// </summary>
    internal static IEnumerable<Thing> Of(House house)
    {
        var left = new Vector2(house.Facing.Y, -house.Facing.X);
        // Cells count from the left as seen from the street, like DoorCell. With a room, the cell
        // after the door belongs to it as well.
        for (var cell = 0; cell < house.Design.FrontCells; cell++)
            if (cell != house.Design.DoorCell && !(house.Design.HasRoom && cell == house.Design.DoorCell + 1))
            {
                // Distance of the cell's middle from the middle of the front, positive to the
                // left. A 12 m front has 4 cells, so cell 0 lies at 6 - 1.5 = 4.5 and cell 3 at
                // -4.5.
                var place = house.Place + left * (house.Design.Width / 2 - (cell + 0.5f) * house.Design.Width / house.Design.FrontCells);
                // Even cells get the large display and odd ones the shelf. Services get the large
                // one everywhere, because small copies of it on a shelf would make no sense.
                var kind = cell % 2 == 0 || services.Contains(house.Sign) ? "Display" : "Shelf";
                // The second coordinate of the plan becomes z. The window is raised by the kerb,
                // since its goods are measured from the pavement.
                yield return new Thing($"{kind} {house.Sign}", new Vector3(place.X, Furnishing.KerbHeight, place.Y), house.Turn);
            }
    }

    /// <summary>
    /// Sets the paint for goods and returns the shaper for chaining. Shapes drawn afterwards
    /// without a new call keep this paint, which several routines use. Shining lamp parts call With
    /// directly and so don't take this glow.
    /// </summary>
    static Shaper In(this Shaper s, int color, SurfaceKind kind = SurfaceKind.Display) => s.With(color, kind, glow: Glow);

    /// <summary>
    /// The given y is the lowest point of the ball, not its centre, so a ball at the sill stands on
    /// it. A height of 0 means a true ball; any other value makes an ellipsoid of that height, for
    /// example 0.4 m wide and 0.3 m high for a loaf.
    /// </summary>
    static Shaper Ball(this Shaper s, float x, float y, float z, float radius, float height = 0) =>
        s.Lathe(new Vector3(x, y, z), s.Roundness < 1 ? 14 : 10, Round(radius, height == 0 ? radius : height / 2, s.Roundness < 1 ? 3 : 6));

    /// <summary>Returns the outline of an ellipse from pole to pole.</summary>
    static (float, float)[] Round(float radius, float half, int steps) =>
        [.. Enumerable.Range(0, steps + 1)
            .Select(i => (MathF.Sin(i * MathF.PI / steps) * radius, half - MathF.Cos(i * MathF.PI / steps) * half))];

    /// <summary>Draws a shape around an upright axis, and tips it over so that this axis points to the street.</summary>
    static Shaper Towards(this Shaper s, Vector3 place, Action<Shaper> draw)
    {
        // The quarter turn sends the upright axis to z, so heights in an outline become distances
        // towards the street. Multiplying by the outer placement keeps the small copies on a shelf
        // right, and restoring it afterwards keeps later shapes upright.
        var outer = s.Place;
        s.Place = Matrix4x4.CreateRotationX(MathF.PI / 2) * Matrix4x4.CreateTranslation(place) * outer;
        draw(s);
        s.Place = outer;
        return s;
    }

    /// <summary>
    /// Draws three radios from one pattern. All their measures are multiplied by the size, except
    /// for the rounding and a few thin layers.
    /// </summary>
    static void DrawRadios(Shaper s)
    {
        foreach (var (x, y, size, color) in new[]
            { (-0.45f, Sill, 1f, 0x9B5B36), (0.55f, Sill, 0.75f, Paints.Teal), (0.55f, Sill + 0.56f, 0.6f, Paints.Coral) })
        {
            var width = 0.95f * size;
            var height = 0.62f * size;
            // The front face of the case, which is 0.34 m deep at full size. Dial, panel and knobs
            // start here and stick out towards the street.
            var front = Middle + 0.17f * size;
            s.In(color).Box(new Vector3(x, y + height / 2, Middle), new Vector3(width, height, 0.34f * size), 0.06f);
            s.In(Paints.Cream).Towards(new Vector3(x + width * 0.2f, y + height * 0.5f, front),
                s => s.Lathe(default, 14, (0.22f * size, 0), (0.2f * size, 0.03f), (0, 0.035f)));
            // The dark disc starts 3 cm before the case, because the cream dial would cover it if
            // both began at the same depth.
            s.In(0x3A2A22).Towards(new Vector3(x + width * 0.2f, y + height * 0.5f, front + 0.03f),
                s => s.Lathe(default, 12, (0.14f * size, 0), (0, 0.02f)));
            s.In(Paints.Cream).Box(new Vector3(x - width * 0.24f, y + height * 0.68f, front),
                new Vector3(width * 0.36f, 0.12f * size, 0.03f));
            foreach (var knob in new[] { -0.36f, -0.14f })
                s.In(Paints.Marigold).Towards(new Vector3(x + width * knob, y + height * 0.3f, front),
                    s => s.Lathe(default, 8, (0.06f * size, 0), (0.05f * size, 0.05f), (0, 0.05f)));
            s.In(Paints.Metal, SurfaceKind.Metal).Tube(4, 0.012f, 0.008f, new Vector3(x + width * 0.4f, y + height, Middle),
                new Vector3(x + width * 0.62f, y + height + 0.55f * size, Middle));
        }
    }

    static void DrawHats(Shaper s)
    {
        // Each entry gives x, height of the stand, colour, radius of the brim and height of the
        // crown.
        var hats = new[] { (-0.72f, 0.55f, Paints.Marigold, 0.36f, 0.2f), (0f, 1.0f, 0x3A3F4A, 0.3f, 0.34f),
            (0.72f, 0.6f, Paints.Coral, 0.4f, 0.19f) };
        foreach (var (x, stand, color, brim, crown) in hats)
        {
            s.In(Paints.Wood).Lathe(new Vector3(x, Sill, Middle), 8, (0.16f, 0), (0.14f, 0.04f), (0.03f, 0.06f), (0.03f, stand));
            var foot = new Vector3(x, Sill + stand, Middle);
            // The outline runs from the middle of the underside out to the brim, up the crown and
            // back to the axis. Its last point is 2 cm lower than the edge before it, which leaves
            // a dent in the top.
            s.In(color).Lathe(foot, 16, (0, 0), (brim, -0.02f), (brim, 0.02f), (0.2f, 0.05f), (0.19f, crown), (0.14f, crown + 0.05f),
                (0, crown + 0.03f));
            // The ribbon's radius is a few millimetres larger than the crown's, so it shows around
            // it.
            s.In(Paints.Cream).Lathe(foot, 16, (0.205f, 0.05f), (0.203f, 0.11f));
        }
    }

    static void DrawFlowers(Shaper s)
    {
        // A fixed seed gives the same bunch each time it is drawn. Both grades of detail must make
        // the same draws, or blossoms would jump when a player comes closer.
        var random = Seeds.For(11, 3);
        foreach (var (x, size, color) in new[]
            { (-0.78f, 0.8f, Paints.Coral), (-0.25f, 1.1f, Paints.Marigold), (0.32f, 0.85f, 0xE88BB0), (0.82f, 1.05f, 0xF4F0E4) })
        {
            s.In(0xC0714F).Lathe(new Vector3(x, Sill, Middle), 9, (0.13f, 0), (0.18f, 0.24f), (0.2f, 0.24f), (0.2f, 0.3f), (0, 0.3f));
            s.In(0x5E9A4E, SurfaceKind.Leaves).Ball(x, Sill + 0.27f, Middle, 0.25f * size, 0.4f * size);
            for (var i = 0; i < 7; i++)
            {
                var at = new Vector3(x + random.Between(-0.22f, 0.22f) * size, Sill + 0.42f + random.Between(0.05f, 0.42f) * size, Middle
                    + random.Between(0.02f, 0.2f));
                s.In(color).Lathe(at, 6, (0.03f, -0.03f), (0.095f, 0.02f), (0, 0.05f));
                // Stems and hearts appear only at full roundness. This check comes after the
                // blossom's random draws, so leaving them out doesn't move the following blossoms.
                if (s.Roundness < 1)
                    continue;
                s.In(0x4F8A45).Tube(3, 0.012f, 0.01f, new Vector3(x, Sill + 0.35f, Middle), at);
                s.In(0x8A5A2B).Lathe(at + new Vector3(0, 0.03f, 0), 5, (0.03f, 0), (0, 0.05f));
            }
        }
    }

    static void DrawBooks(Shaper s)
    {
        var random = Seeds.For(12, 3);
        foreach (var shelf in new[] { Sill + 0.02f, Sill + 0.66f, Sill + 1.3f })
        {
            s.In(Paints.Wood).Box(new Vector3(0, shelf, Middle - 0.08f), new Vector3(2.1f, 0.05f, 0.34f));
            // Books of random thickness stand side by side until the row is nearly 2 m long. Each
            // is drawn 8 mm thinner than the space it takes, which leaves a dark line between
            // neighbours, and stands on the board's upper face, 2.5 cm above its middle.
            for (var x = -1f; x < 0.96f;)
            {
                var thick = random.Between(0.06f, 0.13f);
                var high = random.Between(0.36f, 0.54f);
                s.In(random.Pick(Paints.Coral, Paints.Teal, Paints.Marigold, Paints.Cream, 0x3A6079, 0x7A4A6B, 0x8DB44E))
                    .Box(new Vector3(x + thick / 2, shelf + 0.025f + high / 2, Middle - 0.08f), new Vector3(thick - 0.008f, high, 0.26f));
                x += thick;
            }
        }
        // One book lies open before the others.
        s.In(Paints.Cream).Sheet(new Vector3(0, Sill + 0.06f, 0), new Vector3(0, Sill + 0.45f, -0.16f),
            new Vector3(0.42f, Sill + 0.5f, -0.1f), new Vector3(0.42f, Sill + 0.11f, 0.02f));
        // The second page shares its inner edge with the first and mirrors the other corners. It
        // keeps the cream paint set for the first.
        s.Sheet(new Vector3(0, Sill + 0.06f, 0), new Vector3(0, Sill + 0.45f, -0.16f), new Vector3(-0.42f, Sill + 0.5f, -0.1f),
            new Vector3(-0.42f, Sill + 0.11f, 0.02f));
    }

    static void DrawSuits(Shaper s)
    {
        // The two figures differ in their outline; both end at 1.56 m, where the neck begins.
        foreach (var (x, color, isDress) in new[] { (-0.5f, 0x34435E, false), (0.5f, Paints.Coral, true) })
        {
            var foot = new Vector3(x, Sill, Middle);
            s.In(Paints.Wood).Lathe(foot, 8, (0.2f, 0), (0.18f, 0.04f), (0.025f, 0.06f), (0.025f, 0.6f));
            s.In(color).Lathe(foot, 12, isDress
                ? [(0.44f, 0.3f), (0.2f, 0.95f), (0.27f, 1.25f), (0.24f, 1.42f), (0.08f, 1.5f), (0.07f, 1.56f)]
                : [(0.27f, 0.5f), (0.24f, 0.85f), (0.3f, 1.25f), (0.3f, 1.4f), (0.08f, 1.5f), (0.07f, 1.56f)]);
            s.In(0xE3C9A6).Lathe(foot, 8, (0.07f, 1.56f), (0.06f, 1.64f), (0, 1.67f));
            // A dress is complete here. Shirt, tie and sleeves below belong to the suit alone.
            if (isDress)
                continue;
            // The shirt is a flat triangle, drawn once in each winding so that it has a face on
            // both sides. It lies at the front of the chest, whose radius is 0.3 m.
            s.In(Paints.Cream).Triangle(foot + new Vector3(-0.1f, 1.46f, 0.29f), foot + new Vector3(0, 1.02f, 0.3f), foot
                + new Vector3(0.1f, 1.46f, 0.29f))
                .Triangle(foot + new Vector3(0.1f, 1.46f, 0.29f), foot + new Vector3(0, 1.02f, 0.3f), foot
                    + new Vector3(-0.1f, 1.46f, 0.29f));
            s.In(Paints.Coral).Box(foot + new Vector3(0, 1.28f, 0.3f), new Vector3(0.05f, 0.3f, 0.02f));
            foreach (var side in new[] { -1, 1 })
                s.In(color).Tube(7, 0.1f, 0.08f, foot + new Vector3(side * 0.28f, 1.36f, 0), foot + new Vector3(side * 0.37f, 0.98f, 0.03f),
                    foot + new Vector3(side * 0.36f, 0.62f, 0.08f));
        }
    }

    static void DrawBread(Shaper s)
    {
        s.In(0xA9743F).Box(new Vector3(-0.4f, Sill + 0.12f, Middle), new Vector3(1.2f, 0.24f, 0.5f), 0.03f);
        // Three loaves lie in the crate, sunk 4 cm below its upper edge, and two more rest above
        // the gaps between them.
        foreach (var (x, y) in new[] { (-0.78f, 0.2f), (-0.4f, 0.2f), (-0.02f, 0.2f), (-0.6f, 0.42f), (-0.2f, 0.42f) })
        {
            s.In(0xC98A44).Ball(x, Sill + y, Middle, 0.2f, 0.3f);
            // The cuts lie at the very top of a loaf, which is 0.3 m high, so just their upper
            // part shows.
            foreach (var cut in new[] { -0.06f, 0.05f })
                s.In(0xF1D9A8).Box(new Vector3(x + cut, Sill + y + 0.285f, Middle + 0.06f), new Vector3(0.025f, 0.03f, 0.14f));
        }
        // Long loaves stand in a basket.
        s.In(0xB98A55).Lathe(new Vector3(0.68f, Sill, Middle), 10, (0.2f, 0), (0.27f, 0.42f), (0.24f, 0.42f), (0.2f, 0.1f));
        // Each entry gives where the loaf stands in the basket and how far its tip leans aside;
        // the middle of the loaf leans half as far.
        foreach (var (x, lean) in new[] { (-0.12f, -0.12f), (0f, 0.03f), (0.12f, 0.16f) })
            s.In(0xD79A50).Tube(7, 0.07f, 0.05f, new Vector3(0.68f + x, Sill + 0.1f, Middle),
                new Vector3(0.68f + x + lean / 2, Sill + 0.75f, Middle), new Vector3(0.68f + x + lean, Sill + 1.3f, Middle));
    }

    static void DrawCup(Shaper s)
    {
        var foot = new Vector3(-0.1f, Sill, Middle + 0.02f);
        s.In(Paints.Cream).Lathe(foot, 18, (0.2f, 0), (0.52f, 0.07f), (0.5f, 0.1f), (0.2f, 0.06f));
        // The outline climbs the outside, crosses the rim and goes down inside to 0.6 m. It needs
        // no inner bottom, because the coffee at 0.62 m closes the cup and its edge reaches into
        // the wall.
        s.In(Paints.Teal).Lathe(foot, 18, (0.16f, 0.08f), (0.3f, 0.24f), (0.38f, 0.7f), (0.35f, 0.7f), (0.33f, 0.6f));
        s.In(0x5B3522).Lathe(foot, 18, (0.34f, 0.62f), (0, 0.62f));
        s.In(Paints.Teal).Tube(6, 0.045f, 0.045f, foot + new Vector3(0.34f, 0.6f, 0), foot + new Vector3(0.56f, 0.56f, 0), foot
            + new Vector3(0.55f, 0.32f, 0), foot + new Vector3(0.3f, 0.26f, 0));
        // Steam rises as three thin threads, whose points swing left and right and taper towards
        // the top.
        foreach (var x in new[] { -0.12f, 0.04f, 0.2f })
            s.In(0xF6F2EA).Tube(4, 0.02f, 0.008f, foot + new Vector3(x - 0.04f, 0.72f, 0), foot + new Vector3(x + 0.05f, 0.9f, 0), foot
                + new Vector3(x - 0.04f, 1.08f, 0), foot + new Vector3(x + 0.04f, 1.28f, 0));
        foreach (var (x, z) in new[] { (0.8f, 0.05f), (0.92f, -0.1f), (0.7f, -0.12f), (-0.85f, 0f), (-0.95f, -0.14f) })
            s.In(0x6A3F27).Ball(x, Sill, Middle + z, 0.07f, 0.1f);
    }

    static void DrawCamera(Shaper s)
    {
        // The camera hangs from this point, and the legs of its tripod run from just inside its
        // underside down to the sill.
        var body = new Vector3(0, Sill + 1.12f, Middle);
        foreach (var (x, z) in new[] { (-0.42f, 0.16f), (0.42f, 0.16f), (0f, -0.28f) })
            s.In(Paints.Wood).Tube(5, 0.035f, 0.025f, body - new Vector3(0, 0.25f, 0), new Vector3(x, Sill, Middle + z));
        s.In(0x2B2D33).Box(body, new Vector3(0.86f, 0.56f, 0.3f), 0.05f)
            .Box(body + new Vector3(0, 0.33f, 0), new Vector3(0.3f, 0.14f, 0.22f), 0.03f);
        s.In(0xB9BEC4, SurfaceKind.Metal).Box(body + new Vector3(0, 0.2f, 0), new Vector3(0.88f, 0.07f, 0.31f));
        // The lens is a tube whose outline turns back inside to a depth of 0.1 m. The glass is set
        // at that depth, 0.14 + 0.1 = 0.24 m before the body's middle, and so lies recessed behind
        // the rim.
        s.In(0x17181C).Towards(body + new Vector3(0, -0.04f, 0.14f),
            s => s.Lathe(default, 16, (0.22f, 0), (0.21f, 0.16f), (0.17f, 0.17f), (0.16f, 0.1f)));
        s.In(0x5FA6C8, SurfaceKind.Glass).Towards(body + new Vector3(0, -0.04f, 0.24f), s => s.Lathe(default, 16, (0.165f, 0), (0, 0.04f)));
        s.In(Paints.Coral).Lathe(body + new Vector3(0.3f, 0.28f, 0), 8, (0.05f, 0), (0.05f, 0.06f), (0, 0.06f));
        foreach (var x in new[] { -0.85f, 0.85f })
        {
            s.In(Paints.Cream).Box(new Vector3(x, Sill + 0.75f, Middle - 0.2f), new Vector3(0.42f, 0.54f, 0.03f));
            // The picture sticks out 1.5 cm from its white card and is smaller, which leaves a
            // border around it.
            s.In(x < 0 ? Paints.Teal : Paints.Marigold).Box(new Vector3(x, Sill + 0.79f, Middle - 0.18f), new Vector3(0.34f, 0.36f, 0.02f));
        }
    }

    static void DrawShoes(Shaper s)
    {
        // Each entry gives x, height of the pedestal, colour and whether it is a pair of boots.
        var pairs = new[] { (-0.72f, 0.05f, Paints.Coral, false), (0f, 0.3f, 0x7A4A2B, true), (0.72f, 0.05f, 0x2E4A66, false) };
        foreach (var (x, y, color, isBoot) in pairs)
        {
            s.In(Paints.Cream).Box(new Vector3(x, Sill + y / 2, Middle), new Vector3(0.64f, y + 0.02f, 0.56f), 0.02f);
            foreach (var shift in new[] { -0.15f, 0.15f })
            {
                // The heel points to the wall, the toe to the street and a little aside.
                var foot = new Vector3(x + shift, Sill + y, Middle);
                s.In(0x2A2320).Box(foot + new Vector3(0, 0.035f, 0.02f), new Vector3(0.2f, 0.05f, 0.52f), 0.02f);
                s.In(color).Tube(8, 0.1f, 0.085f, foot + new Vector3(0, 0.13f, -0.2f), foot + new Vector3(0, 0.13f, 0.05f), foot
                    + new Vector3(0, 0.1f, 0.24f));
                // This upright tube keeps the colour of the foot before it. It makes the ankle of
                // a shoe or, at more than twice the height, the leg of a boot.
                s.Tube(8, 0.1f, isBoot ? 0.115f : 0.1f, foot + new Vector3(0, 0.12f, -0.14f), foot
                    + new Vector3(0, isBoot ? 0.62f : 0.27f, -0.15f));
                s.In(Paints.Cream).Box(foot + new Vector3(0, 0.2f, 0.06f), new Vector3(0.1f, 0.02f, 0.14f));
            }
        }
    }

    static void DrawGuitar(Shaper s)
    {
        var foot = new Vector3(-0.35f, Sill + 0.35f, Middle + 0.04f);
        // Draws a disc whose front lies at the given point and whose thickness goes back from
        // there. Discs of different thickness can thus be layered by their fronts, as the sound
        // hole is, 12 mm before the body.
        void Disc(Vector3 at, float radius, float depth, int color) =>
            s.In(color).Towards(at, s => s.Lathe(new Vector3(0, -depth, 0), 18, (0, 0), (radius, 0), (radius, depth), (0, depth)));
        Disc(foot, 0.36f, 0.14f, 0xD98B3A);
        Disc(foot + new Vector3(0, 0.42f, 0), 0.27f, 0.14f, 0xD98B3A);
        Disc(foot + new Vector3(0, 0.24f, 0.012f), 0.11f, 0.01f, 0x2B1C14);
        s.In(0x4A2E1D).Box(foot + new Vector3(0, 0.96f, 0), new Vector3(0.09f, 0.95f, 0.05f)).Box(foot + new Vector3(0, 1.5f, 0),
            new Vector3(0.15f, 0.2f, 0.05f), 0.02f).Box(foot + new Vector3(0, -0.1f, 0.02f), new Vector3(0.2f, 0.04f, 0.03f));
        s.In(Paints.Cream);
        // The strings are 1.5 m long around a middle at 0.65 m, so they run from the bridge at
        // -0.1 m to the head at 1.4 m.
        foreach (var x in new[] { -0.025f, 0f, 0.025f })
            s.Box(foot + new Vector3(x, 0.65f, 0.035f), new Vector3(0.006f, 1.5f, 0.006f), open: true);
        var drum = new Vector3(0.62f, Sill, Middle);
        s.In(Paints.Coral).Lathe(drum, 16, (0.38f, 0.05f), (0.38f, 0.5f));
        s.In(Paints.Cream).Lathe(drum, 16, (0.4f, 0), (0.4f, 0.07f)).Lathe(drum, 16, (0.4f, 0.48f), (0.4f, 0.55f), (0, 0.55f));
        // The sign swaps the ends of the second stick, so that the two cross above the drum.
        foreach (var side in new[] { -1, 1 })
            s.In(0xD9B27A).Tube(5, 0.018f, 0.026f, drum + new Vector3(side * 0.3f, 0.58f, 0.1f), drum
                + new Vector3(-side * 0.16f, 0.72f, -0.1f));
    }

    static void DrawToys(Shaper s)
    {
        const int fur = 0xB67A45;
        var bear = new Vector3(-0.3f, Sill, Middle);
        // Ball measures from the bottom, so the head, starting at 0.62 m, sinks 10 cm into the
        // body, which ends at 0.72 m, and no gap shows at the neck.
        s.In(fur).Ball(bear.X, bear.Y + 0.04f, bear.Z, 0.32f, 0.68f).Ball(bear.X, bear.Y + 0.62f, bear.Z, 0.26f, 0.48f);
        foreach (var side in new[] { -1, 1 })
        {
            // Each pass adds one ear, foot, arm and eye; the sign mirrors them about the bear's
            // middle.
            s.In(fur).Ball(bear.X + side * 0.2f, bear.Y + 0.98f, bear.Z, 0.1f).Ball(bear.X + side * 0.24f, bear.Y, bear.Z + 0.24f, 0.13f);
            s.Tube(7, 0.1f, 0.09f, bear + new Vector3(side * 0.24f, 0.55f, 0.05f), bear + new Vector3(side * 0.42f, 0.36f, 0.16f));
            s.In(0x221A16).Ball(bear.X + side * 0.09f, bear.Y + 0.88f, bear.Z + 0.225f, 0.03f);
        }
        s.In(0xE8C79C).Ball(bear.X, bear.Y + 0.68f, bear.Z + 0.2f, 0.1f, 0.16f);
        s.In(0x221A16).Ball(bear.X, bear.Y + 0.78f, bear.Z + 0.29f, 0.035f);
        // The third block lies at 0.32 m, the height of a block, above the gap between the other
        // two.
        foreach (var (x, y, color) in new[] { (0.45f, 0f, Paints.Coral), (0.85f, 0f, Paints.Teal), (0.65f, 0.32f, Paints.Marigold) })
            s.In(color).Box(new Vector3(x, Sill + y + 0.16f, Middle), new Vector3(0.32f, 0.32f, 0.32f), 0.03f);
        s.In(Paints.Coral).Ball(-0.92f, Sill, Middle + 0.05f, 0.16f);
        // The band is 3 mm wider than the ball, and runs from 0.12 to 0.2 m around its middle at
        // 0.16 m.
        s.In(Paints.Cream).Lathe(new Vector3(-0.92f, Sill + 0.12f, Middle + 0.05f), 10, (0.163f, 0), (0.163f, 0.08f));
    }

    /// <summary>Draws a bicycle from its side, as large as the window.</summary>
    static void DrawBicycle(Shaper s)
    {
        // Turns a point of the side view into one in the window, with heights counted from the
        // sill.
        Vector3 At(float x, float y) => new(x, Sill + y, Middle);
        foreach (var x in new[] { -0.58f, 0.58f })
        {
            // A ring needs 17 points for 16 pieces, because the last repeats the first and closes
            // the tyre. With its centre at 0.44 m and a radius of 0.4 m, the tyre just clears the
            // sill.
            s.In(0x23272E).Tube(5, 0.035f, 0.035f, [.. Enumerable.Range(0, 17)
                .Select(i => At(x + MathF.Cos(i * MathF.Tau / 16) * 0.4f, 0.44f + MathF.Sin(i * MathF.Tau / 16) * 0.4f))]);
            s.In(0xB9BEC4, SurfaceKind.Metal);
            // Each spoke runs across the whole wheel, so four of them, an eighth of a turn apart,
            // look like eight.
            for (var i = 0; i < 4; i++)
            {
                var spoke = new Vector3(MathF.Cos(i * MathF.PI / 4), MathF.Sin(i * MathF.PI / 4), 0) * 0.38f;
                s.Tube(3, 0.008f, 0.008f, At(x, 0.44f) - spoke, At(x, 0.44f) + spoke);
            }
        }
        // The tubes meet because they repeat the same points: rear hub, saddle, pedals and
        // steering head. Move a joint in all the tubes that use it.
        s.In(Paints.Coral).Tube(6, 0.03f, 0.03f, At(-0.58f, 0.44f), At(-0.22f, 1.0f), At(0.4f, 1.05f))
            .Tube(6, 0.03f, 0.03f, At(-0.22f, 1.0f), At(-0.05f, 0.42f), At(-0.58f, 0.44f));
        s.Tube(6, 0.03f, 0.03f, At(-0.05f, 0.42f), At(0.4f, 1.05f)).Tube(6, 0.03f, 0.03f, At(0.36f, 1.22f), At(0.58f, 0.44f))
            .Tube(5, 0.025f, 0.025f, At(-0.22f, 1.0f), At(-0.27f, 1.16f));
        s.In(0x3A2A22).Box(At(-0.28f, 1.19f), new Vector3(0.3f, 0.07f, 0.14f), 0.03f)
            .Tube(5, 0.025f, 0.025f, At(0.36f, 1.22f), At(0.28f, 1.32f), At(0.12f, 1.3f));
        s.In(0xB9BEC4, SurfaceKind.Metal)
            .Towards(At(-0.05f, 0.42f) + new Vector3(0, 0, 0.04f), s => s.Lathe(default, 12, (0.1f, 0), (0.1f, 0.02f), (0, 0.02f)));
    }

    static void DrawTeapot(Shaper s)
    {
        var foot = new Vector3(-0.2f, Sill, Middle + 0.02f);
        s.In(0x6FA287).Lathe(foot, 18, (0.2f, 0), (0.42f, 0.18f), (0.44f, 0.36f), (0.34f, 0.58f), (0.18f, 0.66f));
        // The cream band lies just outside the pot's widest part. The lid begins slightly wider
        // and lower than the pot's opening, which hides the seam.
        s.In(Paints.Cream).Lathe(foot, 18, (0.445f, 0.3f), (0.445f, 0.37f))
            .Lathe(foot, 14, (0.19f, 0.65f), (0.12f, 0.74f), (0.03f, 0.76f), (0.07f, 0.82f), (0, 0.87f));
        s.In(0x6FA287).Tube(7, 0.1f, 0.045f, foot + new Vector3(0.36f, 0.22f, 0), foot + new Vector3(0.58f, 0.34f, 0), foot
            + new Vector3(0.74f, 0.66f, 0));
        s.Tube(6, 0.04f, 0.04f, foot + new Vector3(-0.34f, 0.54f, 0), foot + new Vector3(-0.64f, 0.56f, 0), foot
            + new Vector3(-0.66f, 0.28f, 0), foot + new Vector3(-0.4f, 0.16f, 0));
        // The tins are 0.36 m high and 0.38 m apart, so a narrow gap separates them. Each label
        // sits on the front face of its tin.
        foreach (var (x, y, color) in new[] { (0.88f, 0f, Paints.Coral), (0.88f, 0.38f, Paints.Marigold), (0.88f, 0.76f, 0x3A6079) })
        {
            s.In(color).Box(new Vector3(x, Sill + y + 0.18f, Middle - 0.06f), new Vector3(0.32f, 0.36f, 0.3f), 0.03f);
            s.In(Paints.Cream).Box(new Vector3(x, Sill + y + 0.18f, Middle + 0.09f), new Vector3(0.2f, 0.16f, 0.02f));
        }
    }

    /// <summary>Draws a pizza with a slice missing, tilted towards the street.</summary>
    static void DrawPizza(Shaper s)
    {
        var outer = s.Place;
        // Lays the pizza out flat around the origin, tips it by 1.15 radians so that its top faces
        // the street, and lifts it into the window. The outer placement comes last, so that small
        // copies on a shelf work as well.
        s.Place = Matrix4x4.CreateRotationX(1.15f) * Matrix4x4.CreateTranslation(0, Sill + 0.78f, Middle - 0.02f) * outer;
        s.In(0xB98A55).Lathe(new Vector3(0, -0.06f, 0), 24, (0.8f, 0), (0.8f, 0.04f), (0, 0.04f));
        const int slices = 8;
        // Draws seven of the eight slices, which leaves the gap.
        for (var i = 0; i < slices - 1; i++)
        {
            // Trims both ends of the slice, so that a thin line of the board shows between
            // neighbours.
            var from = i * MathF.Tau / slices + 0.05f;
            var to = (i + 1) * MathF.Tau / slices - 0.01f;
            Vector3 On(float angle, float radius, float y) => new(MathF.Cos(angle) * radius, y, MathF.Sin(angle) * radius);
            // Three straight pieces per slice follow the curve of the edge closely enough.
            for (var part = 0; part < 3; part++)
            {
                var (a, b) = (float.Lerp(from, to, part / 3f), float.Lerp(from, to, (part + 1) / 3f));
                // The cheese is flat, so each piece is drawn in both windings and has a face on
                // either side.
                s.In(0xF2C14E).Triangle(On(a, 0.02f, 0.03f), On(b, 0.64f, 0.03f), On(a, 0.64f, 0.03f))
                    .Triangle(On(a, 0.64f, 0.03f), On(b, 0.64f, 0.03f), On(a, 0.02f, 0.03f));
                s.In(0xC98A44).Tube(5, 0.06f, 0.06f, On(a, 0.68f, 0.03f), On(b, 0.68f, 0.03f));
            }
            // The angle is a share of the slice, from 0 at its start to 1 at its end, so toppings
            // stay on their slice. They start 5 mm below the cheese to leave no gap.
            foreach (var (angle, radius) in new[] { (0.3f, 0.48f), (0.72f, 0.3f) })
                s.In(0xB23A2C).Lathe(On(float.Lerp(from, to, angle), radius, 0.025f), 8, (0.085f, 0), (0.08f, 0.03f), (0, 0.03f));
            s.In(0x5E9A4E).Lathe(On(float.Lerp(from, to, 0.75f), 0.54f, 0.03f), 5, (0.04f, 0), (0, 0.02f));
        }
        s.Place = outer;
    }

    static void DrawLamps(Shaper s)
    {
        foreach (var (x, height, color) in new[] { (-0.7f, 0.62f, Paints.Teal), (0.72f, 0.5f, Paints.Coral) })
        {
            var foot = new Vector3(x, Sill, Middle);
            s.In(color).Lathe(foot, 12, (0.16f, 0), (0.2f, 0.1f), (0.12f, 0.3f), (0.03f, 0.36f), (0.03f, height));
            // The shade is open below, and the second outline closes its top. Both use the same
            // height as the end of the stand.
            s.With(0xFFE2A6, SurfaceKind.Lamp).Lathe(foot + new Vector3(0, height, 0), 14, (0.34f, 0), (0.2f, 0.36f))
                .Lathe(foot + new Vector3(0, height, 0), 14, (0.2f, 0.36f), (0, 0.36f));
        }
        foreach (var (x, drop) in new[] { (-0.22f, 0.62f), (0.22f, 0.95f) })
        {
            // Hanging lamps are measured down from the ceiling. The cord is 0.2 m shorter than the
            // drop to the shade's lower edge, so it ends inside the shade.
            var top = new Vector3(x, 2.72f, Middle);
            s.In(0x2B2D33).Tube(3, 0.01f, 0.01f, top, top - new Vector3(0, drop - 0.2f, 0));
            s.In(Paints.Marigold).Lathe(top - new Vector3(0, drop, 0), 14, (0.24f, 0), (0.16f, 0.16f), (0.04f, 0.22f));
            // Ball counts from its lowest point, so the bulb shows 6 cm below the shade and the
            // rest is hidden in it.
            s.With(0xFFF0CC, SurfaceKind.Lamp).Ball(x, top.Y - drop - 0.06f, top.Z, 0.1f);
        }
    }

    static void DrawFruit(Shaper s)
    {
        // The last two crates stand half a metre higher, above the gaps between the lower three.
        // The fruit in the lower crates ends below them.
        var crates = new[] { (-0.7f, 0f, Paints.Coral), (0f, 0f, 0x8DB44E), (0.7f, 0f, Paints.Marigold), (-0.35f, 0.5f, 0xF08A4B),
            (0.35f, 0.5f, 0xB0587C) };
        foreach (var (x, y, color) in crates)
        {
            s.In(0xC99A66).Box(new Vector3(x, Sill + y + 0.14f, Middle), new Vector3(0.64f, 0.28f, 0.46f), 0.02f);
            // Eight fruits lie in two rows of four: 0 to 3 nearer to the street, 4 to 7 behind.
            // They start inside the crate and rise about 2 to 3 fingers above its edge.
            for (var i = 0; i < 8; i++)
                s.In(color).Ball(x - 0.21f + i % 4 * 0.14f, Sill + y + 0.22f, Middle + (i < 4 ? 0.1f : -0.1f), 0.085f);
        }
    }

    /// <summary>Draws targets for shooting and a box of clay pigeons.</summary>
    static void DrawTargets(Shaper s)
    {
        // Each ring is a fifth of the full size smaller than the one before and 6 mm nearer to the
        // street, so all five stay visible. Rings 0, 2 and 4 are coral, which includes the centre.
        foreach (var (x, y, size) in new[] { (-0.5f, 0.85f, 0.52f), (0.6f, 1.05f, 0.4f) })
            for (var ring = 0; ring < 5; ring++)
                s.In(ring % 2 == 0 ? Paints.Coral : 0xF4F0E4).Towards(new Vector3(x, Sill + y, Middle + ring * 0.006f),
                    s => s.Lathe(default, 18, (size * (1 - ring * 0.2f), 0), (size * (1 - ring * 0.2f), 0.02f), (0, 0.02f)));
        s.In(0xC99A66).Box(new Vector3(0.55f, Sill + 0.15f, Middle), new Vector3(0.7f, 0.3f, 0.4f), 0.02f);
        for (var i = 0; i < 4; i++)
            s.In(0xE8863C).Lathe(new Vector3(0.3f + i * 0.17f, Sill + 0.3f, Middle), 12, (0.07f, 0), (0.08f, 0.04f), (0, 0.06f));
    }

    static void DrawCar(Shaper s)
    {
        s.In(Paints.Coral).Box(new Vector3(0, Sill + 0.42f, Middle), new Vector3(1.9f, 0.36f, 0.6f), 0.1f)
            .Box(new Vector3(-0.1f, Sill + 0.74f, Middle), new Vector3(1f, 0.36f, 0.52f), 0.12f, new Vector2(0.7f, 0.48f));
        // The windows are boxes right through the cabin. They are 3 cm deeper than it, so the
        // glass shows 1.5 cm on either side.
        s.In(0x9CC7D6).Box(new Vector3(-0.32f, Sill + 0.74f, Middle), new Vector3(0.34f, 0.22f, 0.55f))
            .Box(new Vector3(0.1f, Sill + 0.74f, Middle), new Vector3(0.34f, 0.22f, 0.55f));
        foreach (var x in new[] { -0.58f, 0.58f })
        {
            // Wheels are drawn on the street side alone. The outline leaves a hole of 0.12 m in
            // the middle, which the slightly larger hub cap covers.
            s.In(0x23272E).Towards(new Vector3(x, Sill + 0.24f, Middle + 0.24f),
                s => s.Lathe(default, 14, (0.24f, 0), (0.24f, 0.1f), (0.12f, 0.1f)));
            s.In(0xC9CED3).Towards(new Vector3(x, Sill + 0.24f, Middle + 0.33f), s => s.Lathe(default, 10, (0.13f, 0), (0, 0.02f)));
        }
        s.In(0xFFF0CC).Ball(0.93f, Sill + 0.38f, Middle + 0.2f, 0.07f);
    }

    static void DrawArmchair(Shaper s)
    {
        s.In(Paints.Teal).Box(new Vector3(-0.35f, Sill + 0.34f, Middle), new Vector3(0.9f, 0.3f, 0.5f), 0.08f)
            .Box(new Vector3(-0.35f, Sill + 0.78f, Middle - 0.2f), new Vector3(0.9f, 0.8f, 0.18f), 0.08f);
        // The armrests keep the teal of the seat, so they must be drawn before the cushion changes
        // the paint.
        foreach (var x in new[] { -0.82f, 0.12f })
            s.Box(new Vector3(x, Sill + 0.45f, Middle), new Vector3(0.18f, 0.5f, 0.52f), 0.07f);
        s.In(Paints.Marigold).Box(new Vector3(-0.35f, Sill + 0.62f, Middle), new Vector3(0.36f, 0.32f, 0.12f), 0.05f);
        s.In(0x3A2A22).Lathe(new Vector3(0.72f, Sill, Middle), 8, (0.2f, 0), (0.18f, 0.04f), (0.025f, 0.05f), (0.025f, 1.3f));
        // The shade starts 5 cm below the top of the stand, which hides its end.
        s.With(0xFFE2A6, SurfaceKind.Lamp).Lathe(new Vector3(0.72f, Sill + 1.25f, Middle), 12, (0.32f, 0), (0.2f, 0.34f), (0, 0.34f));
    }

    /// <summary>Draws a barber's pole and bottles.</summary>
    static void DrawPole(Shaper s)
    {
        // Ten rings of 0.12 m in alternating colours make a pole from 0.25 to 1.45 m. The metal
        // foot ends and the cap begins at exactly these heights.
        for (var i = 0; i < 10; i++)
            s.In(i % 2 == 0 ? 0xD0453A : 0xF4F0E4)
                .Lathe(new Vector3(-0.4f, Sill + 0.25f + i * 0.12f, Middle), 12, (0.16f, 0), (0.16f, 0.12f));
        s.In(0xB9BEC4, SurfaceKind.Metal).Lathe(new Vector3(-0.4f, Sill, Middle), 12, (0.2f, 0), (0.2f, 0.25f))
            .Lathe(new Vector3(-0.4f, Sill + 1.45f, Middle), 12, (0.2f, 0), (0.2f, 0.12f), (0, 0.26f));
        foreach (var (x, color) in new[] { (0.2f, Paints.Teal), (0.5f, Paints.Marigold), (0.8f, 0xE88BB0) })
            s.In(color).Lathe(new Vector3(x, Sill, Middle), 10, (0.12f, 0), (0.12f, 0.42f), (0.04f, 0.5f), (0.04f, 0.6f), (0, 0.6f));
    }

    static void DrawTyres(Shaper s)
    {
        // The tyres are 0.22 m thick and stacked every 0.24 m, so each stays distinct.
        foreach (var (x, y) in new[] { (-0.62f, 0f), (-0.62f, 0.24f), (-0.62f, 0.48f), (-0.62f, 0.72f) })
            s.In(0x2B2E34).Lathe(new Vector3(x, Sill + y, Middle), 16, (0.3f, 0), (0.4f, 0.05f), (0.4f, 0.17f), (0.3f, 0.22f),
                (0.2f, 0.2f));
        s.In(0xB9BEC4, SurfaceKind.Metal)
            .Tube(6, 0.06f, 0.06f, new Vector3(0.2f, Sill + 0.2f, Middle), new Vector3(0.8f, Sill + 1.2f, Middle));
        // The spanner's jaws use one set of points for both ends. The sign of turn flips them, so
        // that the upper jaw opens the other way from the lower.
        foreach (var (x, y, turn) in new[] { (0.14f, 0.1f, 1), (0.86f, 1.3f, -1) })
            s.Tube(6, 0.07f, 0.05f, new Vector3(x - 0.16f, Sill + y - turn * 0.02f, Middle),
                new Vector3(x, Sill + y + turn * 0.08f, Middle), new Vector3(x + 0.14f * turn, Sill + y - turn * 0.14f, Middle));
    }

    static void DrawMirrorBall(Shaper s)
    {
        s.In(0x2B2D33).Tube(3, 0.012f, 0.012f, new Vector3(0, 2.72f, Middle), new Vector3(0, 2.3f, Middle));
        // The ball reaches from 1.3 to 2.3 m, where its cord ends. Its centre at 1.8 m is repeated
        // for the tiles below, so move all three together.
        s.In(0xDDE6F2, SurfaceKind.Metal).Ball(0, 1.3f, Middle, 0.5f);
        var random = Seeds.For(13, 3);
        for (var i = 0; i < 40; i++)
        {
            // The z part isn't negative, so the tiles lie on the half towards the street. Making
            // the direction's length 1 puts each tile at the same distance from the centre, almost
            // level with the surface.
            var way = Vector3.Normalize(new Vector3(random.Between(-1, 1), random.Between(-1, 1), random.Between(0, 1)));
            s.With(random.Pick(Paints.Coral, Paints.Marigold, Paints.Teal, 0xF4F0E4), SurfaceKind.Lamp)
                .Box(new Vector3(0, 1.8f, Middle) + way * 0.49f, new Vector3(0.08f, 0.08f, 0.03f));
        }
    }

    static void DrawCross(Shaper s)
    {
        s.In(0xF4F0E4).Box(new Vector3(0, Sill + 0.95f, Middle), new Vector3(1.5f, 1.5f, 0.1f), 0.05f);
        // The two bars share one depth and one colour, so their overlap in the middle doesn't
        // show.
        s.In(0x3F9E6B).Box(new Vector3(0, Sill + 0.95f, Middle + 0.08f), new Vector3(0.36f, 1.1f, 0.08f))
            .Box(new Vector3(0, Sill + 0.95f, Middle + 0.08f), new Vector3(1.1f, 0.36f, 0.08f));
    }

    static void DrawStar(Shaper s)
    {
        s.In(0x2D4F8F).Towards(new Vector3(0, Sill + 0.95f, Middle), s => s.Lathe(default, 24, (0.78f, 0), (0.78f, 0.08f), (0, 0.08f)));
        // Even points are tips at 0.66 m and odd ones notches at 0.27 m, a tenth of a turn apart.
        // Point 10 falls on point 0 and closes the star.
        Vector3 At(int i) => new(MathF.Sin(i * MathF.PI / 5) * (i % 2 == 0 ? 0.66f : 0.27f), Sill + 0.95f
            + MathF.Cos(i * MathF.PI / 5) * (i % 2 == 0 ? 0.66f : 0.27f), Middle + 0.1f);
        // The middle lies 8 cm nearer to the street than the points, which gives the star ridges
        // instead of a flat face.
        var middle = new Vector3(0, Sill + 0.95f, Middle + 0.18f);
        for (var i = 0; i < 10; i++)
            s.In(Paints.Marigold).Triangle(middle, At(i), At(i + 1)).Triangle(middle, At(i + 1), At(i));
    }

    static void DrawWool(Shaper s)
    {
        // The balls form a pile of four, three and two, with each upper row shifted by half a
        // space to lie in the gaps.
        var balls = new[]
        {
            (-0.62f, 0f, Paints.Coral), (-0.2f, 0f, Paints.Marigold), (0.22f, 0f, Paints.Teal), (0.64f, 0f, 0xE88BB0),
            (-0.41f, 0.34f, 0x8DB44E), (0.01f, 0.34f, 0xF4F0E4), (0.43f, 0.34f, 0x3A6079),
            (-0.2f, 0.68f, 0xE88BB0), (0.22f, 0.68f, Paints.Coral),
        };
        foreach (var (x, y, color) in balls)
        {
            // The centre of the ball below, which starts 0.01 m up and has a radius of 0.21 m. The
            // threads circle this point, 2 mm outside the wool.
            var middle = new Vector3(x, Sill + y + 0.22f, Middle);
            s.In(color).Ball(x, Sill + y + 0.01f, Middle, 0.21f);
            if (s.Roundness < 1)
                continue;
            // Threads around the ball, each at another angle.
            s.With(Color32.Rgb(color).Scaled(0.8f), SurfaceKind.Display, glow: Glow);
            // Each thread is a ring of ten pieces, closed by an eleventh point equal to the first.
            // It is laid out level and then leaned around the centre.
            foreach (var lean in new[] { -0.7f, 0.1f, 0.8f })
                s.Tube(3, 0.014f, 0.014f,
                    [.. Enumerable.Range(0, 11)
                        .Select(i => middle + Vector3.Transform(new Vector3(MathF.Cos(i * MathF.Tau / 10), 0, MathF.Sin(i * MathF.Tau / 10))
                            * 0.212f, Matrix4x4.CreateRotationZ(lean)))]);
        }
        foreach (var side in new[] { -1, 1 })
        {
            // Each needle starts on one side of the pile and ends on the other, so the two cross.
            // The knob is centred about 1 cm above the upper end.
            var low = new Vector3(0.01f - side * 0.14f, Sill + 0.86f, Middle + 0.1f);
            var high = new Vector3(0.01f + side * 0.34f, Sill + 1.62f, Middle + 0.04f);
            s.In(Paints.Wood).Tube(5, 0.02f, 0.02f, low, high).Ball(high.X, high.Y - 0.04f, high.Z, 0.05f);
        }
    }
}
