namespace City.Vehicles;

/// What swims and flies: lofts with a few boxes and tubes.
static class Craft
{
    const int Trim = 0x23272E, Glass = 0x2F4858;

    internal static readonly Prop Boat = new("Boat", DrawBoat, Solid.Whole, SurfaceTags.Wood, 35, 250);
    internal static readonly Prop Plane = new("Plane", DrawPlane, Solid.Whole, SurfaceTags.Metal, 40, 300);
    internal static readonly Prop Helicopter = new("Helicopter", DrawHelicopter, Solid.Whole, SurfaceTags.Metal, 40, 300);

    /// Its water line lies at 0. Slot 1 is the stripe round the hull.
    static void DrawBoat(Shaper s, Detail detail)
    {
        (float Z, float Half, float Keel, float Top)[] sections = [(-2.9f, 1, -.3f, .62f), (-1.5f, 1.1f, -.35f, .62f),
            (0, 1.1f, -.35f, .66f), (1.4f, .92f, -.3f, .74f), (2.4f, .5f, -.1f, .84f), (3, .04f, .5f, .92f)];
        // From the right edge down to the keel and up to the left one.
        Vector3[][] rings = [.. sections.Select(at => new Vector3[]
        {
            new(-at.Half, at.Top, at.Z), new(-at.Half * .97f, at.Top - .3f, at.Z), new(-at.Half * .8f, .05f, at.Z), new(0, at.Keel, at.Z),
            new(at.Half * .8f, .05f, at.Z), new(at.Half * .97f, at.Top - .3f, at.Z), new(at.Half, at.Top, at.Z),
        })];
        // Moored, it rocks.
        s.Sway = static _ => 0.07f;
        s.Loft(rings, closed: false, (_, at) => (at is 0 or 5 ? Color32.Rgb(Paints.Trim) : at is 1 or 4 ? new Color32(255, 255, 255)
            : Color32.Rgb(Paints.Cream), new Surface(SurfaceKind.Paint, at is 1 or 4 ? (byte)1 : (byte)0)));
        s.With(Paints.Cream).Quad(rings[0][6], rings[0][4], rings[0][2], rings[0][0]);
        for (var i = 1; i < sections.Length; i++)
        {
            var isDeck = i >= 4;
            s.With(isDeck ? 0xC98B4A : Paints.Wood);
            var (a, b) = (sections[i - 1], sections[i]);
            var low = isDeck ? a.Top - .02f : .22f;
            var high = isDeck ? b.Top - .02f : .22f;
            s.Floor(new Vector3(-a.Half * .8f, low, a.Z), new Vector3(-b.Half * .8f, high, b.Z), new Vector3(b.Half * .8f, high, b.Z),
                new Vector3(a.Half * .8f, low, a.Z));
        }
        var round = detail == Detail.Near ? 0.05f : 0;
        s.With(Paints.Cream).Box(new Vector3(0, .45f, -2.1f), new Vector3(1.7f, .4f, .6f), round);
        foreach (var x in new[] { -.45f, .45f })
            s.Box(new Vector3(x, .5f, .1f), new Vector3(.5f, .5f, .45f), round)
                .Box(new Vector3(x, .85f, -.1f), new Vector3(.5f, .5f, .1f), round / 2);
        s.With(Trim).Box(new Vector3(0, .65f, .95f), new Vector3(1.5f, .5f, .3f), round)
            .Box(new Vector3(0, .75f, -3.1f), new Vector3(.36f, .6f, .4f), round);
        s.With(0x7FA3B0, SurfaceKind.Glass).Sheet(new Vector3(-.75f, .88f, 1.1f), new Vector3(-.65f, 1.3f, .85f),
            new Vector3(.65f, 1.3f, .85f), new Vector3(.75f, .88f, 1.1f));
    }

    static void DrawPlane(Shaper s, Detail detail)
    {
        (float Z, float Half, float Low, float High)[] hull = [(2.7f, .18f, .95f, 1.3f), (2.5f, .42f, .8f, 1.5f), (1.5f, .55f, .72f, 1.62f),
            (1, .58f, .7f, 1.95f), (-.6f, .56f, .72f, 1.98f), (-1.6f, .42f, .85f, 1.7f), (-4.6f, .1f, 1.2f, 1.45f)];
        s.Loft(Tubes(hull, detail == Detail.Near ? 12 : 8), closed: true,
            (ring, at) => Cell(ring is 2 or 3, at, detail == Detail.Near ? 12 : 8, Paints.Coral, Paints.Trim));
        var round = detail == Detail.Near ? 0.05f : 0;
        s.With(Paints.Trim, SurfaceKind.Paint).Box(new Vector3(0, 2.05f, .3f), new Vector3(10.6f, .16f, 1.5f), round);
        s.Box(new Vector3(0, 1.4f, -4.3f), new Vector3(3.4f, .1f, .9f), round / 2);
        Fin(s.With(Paints.Coral, SurfaceKind.Paint), [new(-4.85f, 1.35f), new(-3.7f, 1.4f), new(-4.45f, 2.65f), new(-4.95f, 2.65f)]);
        s.Box(new Vector3(5.2f, 2.05f, .3f), new Vector3(.3f, .17f, 1.52f), round)
            .Box(new Vector3(-5.2f, 2.05f, .3f), new Vector3(.3f, .17f, 1.52f), round);
        s.With(Trim).Box(new Vector3(0, 1.12f, 2.8f), new Vector3(.12f, 2, .05f), round / 3);
        foreach (var (x, z) in new[] { (0, 2f), (-1.1f, .1f), (1.1f, .1f) })
        {
            s.With(0xC9CED6, SurfaceKind.Metal).Tube(4, .04f, .04f, new Vector3(x * .4f, .85f, z), new Vector3(x, .2f, z));
            WheelAt(s, new Vector3(x, .2f, z), .2f);
        }
        foreach (var way in new[] { 1, -1 })
            s.With(Paints.Trim).Tube(4, .03f, .03f, new Vector3(way * .5f, .9f, .4f), new Vector3(way * 2.6f, 1.98f, .4f));
    }

    static void DrawHelicopter(Shaper s, Detail detail)
    {
        (float Z, float Half, float Low, float High)[] hull = [(2.1f, .12f, .95f, 1.15f), (1.8f, .5f, .65f, 1.5f), (1, .78f, .5f, 1.95f),
            (0, .82f, .5f, 2.1f), (-.9f, .55f, .75f, 2), (-1.6f, .2f, 1.35f, 1.85f), (-4.7f, .09f, 1.6f, 1.82f)];
        s.Loft(Tubes(hull, detail == Detail.Near ? 12 : 8), closed: true,
            (ring, at) => Cell(ring is 1 or 2, at, detail == Detail.Near ? 12 : 8, Paints.Trim, 0x2F6F8F));
        s.With(0x2F6F8F, SurfaceKind.Paint).Box(new Vector3(0, 1.7f, -4.2f), new Vector3(1.3f, .07f, .4f));
        Fin(s, [new(-5, 1.3f), new(-4.6f, 1.5f), new(-4.75f, 2.5f), new(-5.05f, 2.5f)]);
        s.With(Trim).Lathe(new Vector3(0, 2, -.1f), 6, (.12f, 0), (.08f, .45f), (0, .48f));
        s.Box(new Vector3(0, 2.44f, -.1f), new Vector3(8.3f, .04f, .22f)).Box(new Vector3(0, 2.44f, -.1f), new Vector3(.22f, .04f, 8.3f))
            .Box(new Vector3(.1f, 1.9f, -4.7f), new Vector3(.03f, 1.2f, .1f));
        foreach (var x in new[] { -.85f, .85f })
        {
            s.Tube(5, .045f, .045f, new Vector3(x, .08f, -1.4f), new Vector3(x, .05f, 1.3f), new Vector3(x, .2f, 1.6f));
            foreach (var z in new[] { -.7f, .8f })
                s.Tube(4, .035f, .035f, new Vector3(x * .6f, .7f, z), new Vector3(x, .08f, z));
        }
    }

    /// Rings run from nose to tail, so they turn clockwise.
    static Vector3[][] Tubes((float Z, float Half, float Low, float High)[] hull, int sides) =>
        [.. hull.Select(at => Enumerable.Range(0, sides).Select(i =>
    {
        var (sin, cos) = MathF.SinCos(MathF.Tau * (i + 0.5f) / sides);
        return new Vector3(-cos * at.Half, (at.Low + at.High) / 2 + sin * (at.High - at.Low) / 2, at.Z);
    }).ToArray())];

    /// Glass in the upper half of some rings; below the belt another colour than above.
    static (Color32, Surface)? Cell(bool hasGlass, int at, int sides, int low, int high)
    {
        var height = MathF.Sin(MathF.Tau * (at + 1f) / sides);
        return hasGlass && height is > 0.05f and < 0.93f ? (Color32.Rgb(Glass), new Surface(SurfaceKind.Glass))
            : (Color32.Rgb(height < 0.05f ? low : high), new Surface(SurfaceKind.Paint));
    }

    static void Fin(Shaper s, ReadOnlySpan<Vector2> outline)
    {
        s.Place = Shaper.SideView;
        s.Slab(outline, .1f, .03f);
        s.Place = Matrix4x4.Identity;
    }

    static void WheelAt(Shaper s, Vector3 place, float radius)
    {
        s.Place = Matrix4x4.CreateRotationZ(MathF.PI / 2) * Matrix4x4.CreateTranslation(place);
        s.With(Trim).Lathe(default, 10, (0, -.07f), (radius, -.06f), (radius, .06f), (0, .07f));
        s.Place = Matrix4x4.Identity;
    }
}
