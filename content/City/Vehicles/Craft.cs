/*
 * Draws each craft as a fixed hull plus moving parts. The parts are drawn around their own pivots,
 * and the places declared at the top say where they belong. DrawBoat, DrawPlane and DrawHelicopter
 * put hull and parts into one mesh. With isOpen set, the aircraft hulls get holes and an interior
 * instead, and the glass methods make the panes from the same hull table; Skin and Panes both ask
 * IsPane, so hole and pane agree. The Shaper carries state between calls: a colour holds until the
 * next With, and code that moves Place puts it back.
 */
namespace City.Vehicles;

/// <summary>Draws boats and aircraft. Drivable ones have transparent panes and moving parts as meshes of their own.</summary>
static class Craft
{
    const int Trim = 0x23272E, Glass = 0x2F4858, Lining = 0x6E5F50, Blue = 0x2F6F8F;

    internal static readonly Prop Boat = new("Boat", DrawBoat, Solid.Whole, SurfaceTags.Wood, 35, 250);
    internal static readonly Prop Plane = new("Plane", DrawPlane, Solid.Whole, SurfaceTags.Metal, 40, 300);
    internal static readonly Prop Helicopter = new("Helicopter", DrawHelicopter, Solid.Whole, SurfaceTags.Metal, 40, 300);

    /// <summary>Height in metres of the boat's floor above the water line.</summary>
    internal const float Deck = 0.10f;
    /// <summary>Place of the boat's motor, around which it turns.</summary>
    internal static readonly Vector3 Motor = new(0, 0.60f, -2.98f);

    /// <summary>Place of the boat's steering wheel.</summary>
    internal static readonly Vector3 BoatWheel = new(-0.45f, 0.69f, 0.40f);

    /// <summary>Places of the moving parts of aircraft.</summary>
    internal static readonly Vector3 Propeller = new(0, 1.12f, 2.76f), Mast = new(0, 2.44f, -.1f), Tail = new(.1f, 1.72f, -4.7f),
        Elevator = new(0, 1.4f, -4.55f), Rudder = new(0, 2, -4.62f), Aileron = new(3.7f, 2.05f, -.42f);

    /// <summary>
    /// Cross-sections from nose to tail: position along z, half the width, lowest and highest
    /// point. Strip n joins sections n and n + 1, so glass strips 2 and 3 run from z = 1.5 to -0.6.
    /// A section added ahead of them shifts the numbers that DrawPlaneHull and DrawPlaneGlass pass
    /// on.
    /// </summary>
    static readonly (float Z, float Half, float Low, float High)[] planeHull = [(2.7f, .18f, .95f, 1.3f), (2.5f, .42f, .8f, 1.5f),
        (1.5f, .55f, .72f, 1.62f), (1, .58f, .7f, 1.95f), (-.6f, .56f, .72f, 1.98f), (-1.6f, .42f, .85f, 1.7f), (-4.6f, .1f, 1.2f, 1.45f)];

    /// <summary>
    /// Glass strips are 1 and 2 here, from z = 1.8 to 0. In both tables strip 5 is the thin tail,
    /// which Skin leaves without lining.
    /// </summary>
    static readonly (float Z, float Half, float Low, float High)[] helicopterHull = [(2.1f, .12f, .95f, 1.15f), (1.8f, .5f, .65f, 1.5f),
        (1, .78f, .5f, 1.95f), (0, .82f, .5f, 2.1f), (-.9f, .55f, .75f, 2), (-1.6f, .2f, 1.35f, 1.85f), (-4.7f, .09f, 1.6f, 1.82f)];

    static Shaper Paint(this Shaper s) => s.With(new Color32(255, 255, 255), SurfaceKind.Paint, slot: 1);

    /// <summary>Draws a moored boat. Its water line is at height 0; slot 1 is the stripe around the hull.</summary>
    static void DrawBoat(Shaper s, Detail detail)
    {
        // The wind shader rocks the whole boat.
        s.Sway = static _ => 0.07f;
        DrawHull(s, detail);
        var place = s.Place;
        s.Place = Matrix4x4.CreateTranslation(Motor) * place;
        DrawMotor(s, detail);
        s.Place = place;
    }

    internal static void DrawHull(Shaper s, Detail detail)
    {
        (float Z, float Half, float Keel, float Top)[] sections = [(-2.9f, 1, -.3f, .62f), (-1.5f, 1.1f, -.35f, .62f),
            (0, 1.1f, -.35f, .66f), (1.4f, .92f, -.3f, .74f), (2.4f, .5f, -.1f, .84f), (3, .04f, .5f, .92f)];
        // Each ring runs from the right edge down to the keel and up to the left edge.
        Vector3[][] rings = [.. sections.Select(at => new Vector3[]
        {
            new(-at.Half, at.Top, at.Z), new(-at.Half * .97f, at.Top - .3f, at.Z), new(-at.Half * .8f, .05f, at.Z), new(0, at.Keel, at.Z),
            new(at.Half * .8f, .05f, at.Z), new(at.Half * .97f, at.Top - .3f, at.Z), new(at.Half, at.Top, at.Z),
        })];
        // Each strip has six faces from edge to edge: 0 and 5 form the top 0.3 m, 1 and 4 the
        // stripe down to 0.05, 2 and 3 the bottom to the keel.
        s.Loft(rings, closed: false, (_, at) => (at is 0 or 5 ? Color32.Rgb(Paints.Trim) : at is 1 or 4 ? new Color32(255, 255, 255)
            : Color32.Rgb(Paints.Cream), new Surface(SurfaceKind.Paint, at is 1 or 4 ? (byte)1 : (byte)0)));
        s.With(Paints.Cream).Sheet(rings[0][6], rings[0][4], rings[0][2], rings[0][0]);
        for (var i = 1; i < sections.Length; i++)
        {
            // Strips 1 to 3, up to z = 1.4, get the low floor and inner walls; 4 and 5 get the
            // foredeck, 2 cm below the edge. The bulkhead further down takes the same border from
            // sections[3], so both must change together.
            var isDeck = i >= 4;
            var (a, b) = (sections[i - 1], sections[i]);
            var (low, high) = isDeck ? (a.Top - .02f, b.Top - .02f) : (Deck, Deck);
            var share = isDeck ? .97f : .8f;
            s.With(isDeck ? 0xC98B4A : Paints.Wood).Floor(new Vector3(-a.Half * share, low, a.Z), new Vector3(-b.Half * share, high, b.Z),
                new Vector3(b.Half * share, high, b.Z), new Vector3(a.Half * share, low, a.Z));
            // Rail and lining overlap, which covers the space between outer and inner wall: at
            // half width 1.1 the rail spans 1.10 to 1.012, and the lining starts at 1.023.
            foreach (var side in new[] { -1, 1 })
                if (!isDeck)
                    s.With(Paints.Cream).Sheet(new Vector3(side * a.Half * .93f, a.Top, a.Z), new Vector3(side * b.Half * .93f, b.Top, b.Z),
                        new Vector3(side * b.Half * .78f, Deck, b.Z), new Vector3(side * a.Half * .78f, Deck, a.Z))
                        .With(Paints.Wood).Sheet(new Vector3(side * a.Half, a.Top, a.Z), new Vector3(side * b.Half, b.Top, b.Z),
                        new Vector3(side * b.Half * .92f, b.Top, b.Z), new Vector3(side * a.Half * .92f, a.Top, a.Z));
        }
        var fore = sections[3];
        s.With(Paints.Cream).Sheet(new Vector3(-fore.Half * .95f, fore.Top, fore.Z), new Vector3(fore.Half * .95f, fore.Top, fore.Z),
            new Vector3(fore.Half * .8f, Deck, fore.Z), new Vector3(-fore.Half * .8f, Deck, fore.Z));
        var round = detail == Detail.Near ? 0.05f : 0;
        s.With(Paints.Cream).Box(new Vector3(0, .22f, -2.12f), new Vector3(1.6f, .24f, .52f), round)
            .Box(new Vector3(0, .44f, -2.44f), new Vector3(1.6f, .42f, .14f), round);
        foreach (var x in new[] { -.45f, .45f })
            s.Box(new Vector3(x, .20f, 0), new Vector3(.5f, .22f, .48f), round)
                .Box(new Vector3(x, .52f, -.27f), new Vector3(.48f, .5f, .1f), round, topShift: new Vector3(0, 0, -.07f));
        // The tube is the steering column, from the wheel's place forward into the dashboard. The
        // wheel itself isn't drawn here.
        s.With(Trim).Box(new Vector3(0, .72f, .80f), new Vector3(1.62f, .24f, .34f), round)
            .Tube(4, .03f, .03f, BoatWheel, BoatWheel + new Vector3(0, -.03f, .28f));
        s.With(0x7FA3B0, SurfaceKind.Glass).Sheet(new Vector3(-.85f, .84f, .96f), new Vector3(-.72f, 1.2f, .74f),
            new Vector3(.72f, 1.2f, .74f), new Vector3(.85f, .84f, .96f));
    }

    /// <summary>Draws the outboard motor around its own pivot.</summary>
    internal static void DrawMotor(Shaper s, Detail detail)
    {
        var round = detail == Detail.Near ? 0.05f : 0;
        s.With(Trim).Box(new Vector3(0, .22f, -.16f), new Vector3(.36f, .46f, .46f), round, top: new Vector2(.86f, .8f));
        // These hang down to -0.82, which with the pivot at Motor is 0.22 m under the water line.
        s.Box(new Vector3(0, -.30f, -.14f), new Vector3(.1f, .62f, .2f)).Box(new Vector3(0, -.70f, -.14f), new Vector3(.07f, .24f, .26f));
        s.With(Paints.Coral).Box(new Vector3(0, .12f, -.165f), new Vector3(.375f, .06f, .47f), round / 2);
    }

    internal static void DrawScrew(Shaper s)
    {
        for (var i = 0; i < 3; i++)
        {
            // Blades stand 120 degrees apart around z. The 0.6 in side tilts them about 31 degrees
            // out of the disc: the first has way (0, 1, 0) and side (0.05, 0, 0.03).
            var (sin, cos) = MathF.SinCos(MathF.Tau * i / 3);
            var (way, side) = (new Vector3(sin, cos, 0), new Vector3(cos, -sin, .6f) * .05f);
            s.With(0xC9CED6, SurfaceKind.Metal).Sheet(way * .02f - side, way * .15f - side, way * .15f + side, way * .02f + side);
        }
    }

    static void DrawPlane(Shaper s, Detail detail)
    {
        DrawPlaneHull(s, detail, isOpen: false);
        foreach (var (place, draw) in new (Vector3, Action<Shaper>)[] { (Propeller, DrawPropeller), (Elevator, DrawElevator),
            (Rudder, DrawRudder),
            (Aileron, DrawAileron), (Aileron with { X = -Aileron.X }, DrawAileron) })
            At(s, place, draw);
    }

    /// <summary>Draws the hull. An open hull has holes in place of its panes, which are drawn separately.</summary>
    internal static void DrawPlaneHull(Shaper s, Detail detail, bool isOpen)
    {
        // Panes uses 12 sides, so the holes of an open hull match its glass only at Detail.Near.
        var sides = detail == Detail.Near ? 12 : 8;
        Skin(s, planeHull, sides, static ring => ring is 2 or 3, Paints.Coral, Paints.Trim, isOpen);
        var round = detail == Detail.Near ? 0.05f : 0;
        // The outer ends of the wing are narrower. The ailerons fill the gap behind them.
        s.Paint().Box(new Vector3(0, 2.05f, .3f), new Vector3(4.8f, .16f, 1.5f), round);
        // The front edges line up at z = 1.05, and neighbouring parts overlap slightly: the inner
        // wing ends at 2.4, the outer one runs from 2.37 to 5.03, and the tip starts at 5.02.
        foreach (var side in new[] { -1, 1 })
            s.Paint().Box(new Vector3(side * 3.7f, 2.05f, .46f), new Vector3(2.66f, .16f, 1.18f), round)
                .With(Paints.Coral, SurfaceKind.Paint).Box(new Vector3(side * 5.2f, 2.05f, .3f), new Vector3(.36f, .17f, 1.52f), round);
        s.Paint().Box(new Vector3(0, 1.4f, -4.2f), new Vector3(3.4f, .1f, .66f), round / 2);
        // Outline points are z and height. The rear edge at z = -4.62 is where the rudder has its
        // pivot.
        Fin(s.With(Paints.Coral, SurfaceKind.Paint), [new(-4.62f, 1.35f), new(-3.7f, 1.4f), new(-4.35f, 2.65f), new(-4.62f, 2.65f)]);
        foreach (var (x, z) in new[] { (0, 2f), (-1.1f, .1f), (1.1f, .1f) })
        {
            // The nose of the drivable aeroplane is slightly higher, so that the wing lifts it without help.
            var axle = new Vector3(x, z > 1 && isOpen ? .07f : .2f, z);
            s.With(0xC9CED6, SurfaceKind.Metal).Tube(4, .04f, .04f, new Vector3(x * .4f, .85f, z), axle);
            // With its axle at 0.2 a wheel just touches height 0. The open hull's nose wheel, at
            // 0.07, reaches 0.13 below that, which over the 1.9 m to the main wheels raises the
            // nose by about 4 degrees.
            WheelAt(s, axle, .2f);
        }
        foreach (var way in new[] { 1, -1 })
            s.With(Paints.Trim).Tube(4, .03f, .03f, new Vector3(way * .5f, .9f, .4f), new Vector3(way * 2.6f, 1.98f, .4f));
        // The interior shows only through open panes, so the closed hull goes without it.
        if (!isOpen)
            return;
        s.With(Lining).Box(new Vector3(0, .83f, .3f), new Vector3(.5f, .04f, 1.2f));
        DrawChair(s, new Vector3(0, .60f, .05f), .30f);
        s.With(Trim).Box(new Vector3(0, 1.36f, .98f), new Vector3(.9f, .3f, .3f), round).Tube(5, .018f, .018f, new Vector3(0, 1.3f, .86f),
            new Vector3(0, 1.3f, .52f)).Tube(5, .016f, .016f, new Vector3(-.15f, 1.38f, .5f), new Vector3(-.12f, 1.29f, .52f),
            new Vector3(.12f, 1.29f, .52f), new Vector3(.15f, 1.38f, .5f));
    }

    /// <summary>
    /// The strips must be the ones DrawPlaneHull passes to Skin, or glass and holes no longer
    /// match.
    /// </summary>
    internal static void DrawPlaneGlass(Shaper s) => Panes(s, planeHull, static ring => ring is 2 or 3);

    internal static void DrawPropeller(Shaper s)
    {
        s.With(Trim).Box(default, new Vector3(.12f, 2, .05f), .015f);
        var place = s.Place;
        // Turns the lathe's axis from y to z, so that the spinner's tip at 0.2 points forward.
        s.Place = Matrix4x4.CreateRotationX(MathF.PI / 2) * place;
        s.With(Paints.Coral, SurfaceKind.Paint).Lathe(default, 10, (.17f, -.05f), (.12f, .1f), (0, .2f));
        s.Place = place;
    }

    /// <summary>
    /// The box lies almost wholly behind the origin, from 0.01 to -0.29, so a turn about the origin
    /// swings its rear edge as on a hinge. Rudder and aileron keep to the same rule.
    /// </summary>
    internal static void DrawElevator(Shaper s) => s.Paint().Box(new Vector3(0, 0, -.14f), new Vector3(3.3f, .07f, .3f), .02f);

    internal static void DrawRudder(Shaper s) =>
        s.With(Paints.Coral, SurfaceKind.Paint).Box(new Vector3(0, 0, -.14f), new Vector3(.07f, 1.26f, .3f), .02f);

    internal static void DrawAileron(Shaper s) => s.Paint().Box(new Vector3(0, 0, .14f - .28f), new Vector3(2.6f, .1f, .3f), .03f);

    static void DrawHelicopter(Shaper s, Detail detail)
    {
        DrawCabin(s, detail, isOpen: false);
        At(s, Mast, DrawRotor);
        At(s, Tail, DrawTailRotor);
    }

    internal static void DrawCabin(Shaper s, Detail detail, bool isOpen)
    {
        var round = detail == Detail.Near ? 0.05f : 0;
        Skin(s, helicopterHull, detail == Detail.Near ? 12 : 8, static ring => ring is 1 or 2, Paints.Trim, Blue, isOpen);
        s.With(Blue, SurfaceKind.Paint).Box(new Vector3(0, 1.7f, -4.2f), new Vector3(1.3f, .07f, .4f));
        // Fin sets no colour and takes the blue of the tailplane above, so no other With may come
        // between.
        Fin(s, [new(-5, 1.3f), new(-4.6f, 1.5f), new(-4.75f, 2.5f), new(-5.05f, 2.5f)]);
        // The shaft ends at 2.48, just above Mast at 2.44, so the rotor sits at its tip.
        s.With(Trim).Lathe(new Vector3(0, 2, -.1f), 6, (.12f, 0), (.08f, .45f), (0, .48f));
        foreach (var x in new[] { -.85f, .85f })
        {
            s.Tube(5, .045f, .045f, new Vector3(x, .08f, -1.4f), new Vector3(x, .05f, 1.3f), new Vector3(x, .2f, 1.6f));
            foreach (var z in new[] { -.7f, .8f })
                s.Tube(4, .035f, .035f, new Vector3(x * .6f, .7f, z), new Vector3(x, .08f, z));
        }
        if (!isOpen)
            return;
        s.With(Lining).Box(new Vector3(0, .65f, .5f), new Vector3(.84f, .05f, 1.5f))
            .Box(new Vector3(0, 1.3f, -.40f), new Vector3(1f, 1f, .06f));
        foreach (var x in new[] { -.36f, .36f })
        {
            DrawChair(s, new Vector3(x, .38f, .1f), .46f);
            s.With(Trim).Tube(5, .016f, .016f, new Vector3(x, .62f, .62f), new Vector3(x, 1.12f, .50f));
        }
        s.With(Trim).Box(new Vector3(0, 1.0f, 1.36f), new Vector3(.7f, .34f, .22f), round);
    }

    internal static void DrawCabinGlass(Shaper s) => Panes(s, helicopterHull, static ring => ring is 1 or 2);

    internal static void DrawRotor(Shaper s) =>
        s.With(Trim).Box(default, new Vector3(8.3f, .04f, .22f)).Box(default, new Vector3(.22f, .04f, 8.3f));

    /// <summary>
    /// Thin along x, the axis it turns about, while the main rotor lies flat and turns about y.
    /// </summary>
    internal static void DrawTailRotor(Shaper s) => s.With(Trim).Box(default, new Vector3(.03f, 1.2f, .1f));

    /// <summary>Draws a chair. <paramref name="cushion"/> is its height in metres above the place of the seat.</summary>
    static void DrawChair(Shaper s, Vector3 seat, float cushion) =>
        s.With(0x8A6A52).Box(seat + new Vector3(0, cushion - .07f, .04f), new Vector3(.46f, .14f, .46f), .04f)
            .Box(seat + new Vector3(0, cushion + .26f, -.24f), new Vector3(.44f, .60f, .1f), .04f, topShift: new Vector3(0, 0, -.08f));

    /// <summary>
    /// Restoring the old place keeps one part's move from adding to the next one's.
    /// </summary>
    static void At(Shaper s, Vector3 at, Action<Shaper> draw)
    {
        var place = s.Place;
        s.Place = Matrix4x4.CreateTranslation(at) * place;
        draw(s);
        s.Place = place;
    }

    static void Skin(Shaper s, (float Z, float Half, float Low, float High)[] hull, int sides, Func<int, bool> hasGlass, int low, int high,
        bool isOpen)
    {
        var rings = Tubes(hull, sides);
        // A null look leaves the face out, which makes the hole.
        s.Loft(rings, closed: true, (ring, at) => isOpen && IsPane(hasGlass(ring), at, sides) ? null
            : Cell(hasGlass(ring), at, sides, low, high));
        // The lining is the hull made 3 cm smaller, with its rings reversed so that the faces look
        // inwards. Strip numbers reverse too: with seven sections, strip 0 here is hull strip 5,
        // the tail, which the test for more than 4 skips, and strip 5 here is hull strip 0.
        if (isOpen)
            s.Loft([.. Tubes([.. hull.Select(static at => (at.Z, at.Half - .03f, at.Low + .03f, at.High - .03f))], sides).Reverse()],
                closed: true, (ring, at) => IsPane(hasGlass(hull.Length - 2 - ring), at, sides) || hull.Length - 2 - ring > 4 ? null
                    : (Color32.Rgb(Lining), default));
    }

    static void Panes(Shaper s, (float Z, float Half, float Low, float High)[] hull, Func<int, bool> hasGlass)
    {
        const int sides = 12;
        s.Loft(Tubes(hull, sides), closed: true, (ring, at) => !IsPane(hasGlass(ring), at, sides) ? null
            : (Color32.Rgb(Glass), new Surface(SurfaceKind.Glass)));
    }

    /// <summary>Returns the rings of a hull, from nose to tail. Their points run clockwise as seen from behind.</summary>
    static Vector3[][] Tubes((float Z, float Half, float Low, float High)[] hull, int sides) =>
        [.. hull.Select(at => Enumerable.Range(0, sides).Select(i =>
    {
        // The half step puts a face, not a corner, at the widest place of each side. With 12
        // sides, point 0 lies at 15 degrees and point 11 at -15, so face 11 between them stands
        // upright.
        var (sin, cos) = MathF.SinCos(MathF.Tau * (i + 0.5f) / sides);
        return new Vector3(-cos * at.Half, (at.Low + at.High) / 2 + sin * (at.High - at.Low) / 2, at.Z);
    }).ToArray())];

    /// <summary>Returns true for the panes: the upper half of some rings, without the roof.</summary>
    static bool IsPane(bool hasGlass, int at, int sides) => hasGlass && HeightOf(at, sides) is > 0.05f and < 0.93f;

    /// <summary>
    /// A face spans two points, so its middle is at + 1 steps round. With 12 sides, faces 0, 1, 3
    /// and 4 give 0.5 or 0.87 and can be panes, face 2 gives 1 and is roof, and face 5 gives about
    /// 0, which the limit of 0.05 counts as lower hull.
    /// </summary>
    static float HeightOf(int at, int sides) => MathF.Sin(MathF.Tau * (at + 1f) / sides);

    /// <summary>
    /// Returns the colour and material of one face of the hull: glass for a pane, otherwise paint in the lower or upper colour.
    /// </summary>
    static (Color32, Surface)? Cell(bool hasGlass, int at, int sides, int low, int high) =>
        IsPane(hasGlass, at, sides) ? (Color32.Rgb(Glass), new Surface(SurfaceKind.Glass))
            : (Color32.Rgb(HeightOf(at, sides) < 0.05f ? low : high), new Surface(SurfaceKind.Paint));

    static void Fin(Shaper s, ReadOnlySpan<Vector2> outline) => s.SideSlab(outline, .1f, .03f);

    static void WheelAt(Shaper s, Vector3 at, float radius)
    {
        var place = s.Place;
        // Lays the axle along x before the move. The profile is the same in both directions, so
        // one turn serves the wheels on either side.
        s.Place = Matrix4x4.CreateRotationZ(MathF.PI / 2) * Matrix4x4.CreateTranslation(at) * place;
        s.With(Trim).Lathe(default, 10, (0, -.07f), (radius, -.06f), (radius, .06f), (0, .07f));
        s.Place = place;
    }
}
