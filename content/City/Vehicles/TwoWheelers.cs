namespace City.Vehicles;

/// Tubes and lathes. Paint is slot 1.
static class TwoWheelers
{
    const int Trim = 0x23272E, Rims = 0xC9CED6;

    internal static readonly Prop Bicycle = new("Bicycle", DrawBicycle, Solid.Whole, SurfaceTags.Metal, 14, 45);
    internal static readonly Prop Scooter = new("Scooter", DrawScooter, Solid.Whole, SurfaceTags.Metal, 16, 60);
    internal static readonly Prop Motorbike = new("Motorbike", DrawMotorbike, Solid.Whole, SurfaceTags.Metal, 16, 60);

    static void DrawBicycle(Shaper s, Detail detail)
    {
        Wheel(s, detail, 0.34f, 0.52f, 0.022f);
        Wheel(s, detail, 0.34f, -0.52f, 0.022f);
        var crank = new Vector3(0, 0.28f, -0.08f);
        var seat = new Vector3(0, 0.82f, -0.22f);
        var head = new Vector3(0, 0.84f, 0.36f);
        var rear = new Vector3(0, 0.34f, -0.52f);
        var front = new Vector3(0, 0.34f, 0.52f);
        var sides = detail == Detail.Near ? 5 : 3;
        s.With(new Color32(255, 255, 255), SurfaceKind.Paint, slot: 1);
        foreach (var (from, to) in new[] { (crank, seat), (seat, head), (crank, head), (crank, rear), (rear, seat), (head, front) })
            s.Tube(sides, 0.018f, 0.018f, from, to);
        s.With(Rims, SurfaceKind.Metal).Tube(sides, 0.013f, 0.013f, new Vector3(-0.28f, 1, 0.24f), new Vector3(-0.2f, 1, 0.36f),
            new Vector3(0.2f, 1, 0.36f), new Vector3(0.28f, 1, 0.24f)).Tube(sides, 0.014f, 0.014f, head, new Vector3(0, 1, 0.35f));
        s.With(Paints.Wood).Box(seat + new Vector3(0, 0.08f, -0.02f), new Vector3(0.15f, 0.06f, 0.25f), detail == Detail.Near ? 0.02f : 0);
        s.With(0xC98B4A).Box(new Vector3(0, 0.92f, 0.58f), new Vector3(0.32f, 0.2f, 0.24f), detail == Detail.Near ? 0.02f : 0);
    }

    static void DrawScooter(Shaper s, Detail detail)
    {
        var round = detail == Detail.Near ? 0.05f : 0;
        Wheel(s, detail, 0.23f, 0.60f, 0.06f);
        Wheel(s, detail, 0.23f, -0.55f, 0.06f);
        s.With(new Color32(255, 255, 255), SurfaceKind.Paint, slot: 1);
        s.Place = Shaper.SideView;
        s.Slab([new(-0.92f, 0.42f), new(-0.62f, 0.3f), new(-0.1f, 0.26f), new(-0.06f, 0.74f), new(-0.78f, 0.76f)], 0.38f, round * 1.6f);
        s.Place = Matrix4x4.Identity;
        s.Box(new Vector3(0, 0.28f, 0.12f), new Vector3(0.34f, 0.08f, 0.6f), round / 2);
        s.Box(new Vector3(0, 0.66f, 0.43f), new Vector3(0.42f, 0.74f, 0.08f), round / 2, topShift: new Vector3(0, 0, -0.12f));
        s.Box(new Vector3(0, 0.44f, 0.62f), new Vector3(0.16f, 0.12f, 0.42f), round);
        s.With(Paints.Wood).Box(new Vector3(0, 0.79f, -0.42f), new Vector3(0.28f, 0.1f, 0.66f), round / 2);
        s.With(Rims, SurfaceKind.Metal)
            .Tube(4, 0.02f, 0.02f, new Vector3(-0.32f, 1.04f, 0.22f), new Vector3(0, 1.06f, 0.33f), new Vector3(0.32f, 1.04f, 0.22f));
        s.With(Paints.LampLight, glow: 90).Box(new Vector3(0, 1, 0.4f), new Vector3(0.16f, 0.16f, 0.1f), round / 2);
    }

    static void DrawMotorbike(Shaper s, Detail detail)
    {
        var round = detail == Detail.Near ? 0.05f : 0;
        Wheel(s, detail, 0.31f, 0.72f, 0.07f);
        Wheel(s, detail, 0.31f, -0.68f, 0.08f);
        s.With(new Color32(255, 255, 255), SurfaceKind.Paint, slot: 1);
        s.Box(new Vector3(0, 0.80f, 0.18f), new Vector3(0.32f, 0.28f, 0.56f), round * 1.5f, new Vector2(0.8f, 0.8f));
        s.Box(new Vector3(0, 0.79f, -0.66f), new Vector3(0.2f, 0.12f, 0.44f), round, topShift: new Vector3(0, 0, -0.06f));
        s.Box(new Vector3(0, 0.66f, 0.72f), new Vector3(0.16f, 0.05f, 0.4f), round / 3);
        s.With(Trim).Box(new Vector3(0, 0.78f, -0.32f), new Vector3(0.26f, 0.1f, 0.56f), round / 2);
        s.Box(new Vector3(0, 0.47f, 0), new Vector3(0.32f, 0.38f, 0.52f), round / 2);
        s.With(Rims, SurfaceKind.Metal).Tube(5, 0.05f, 0.06f, new Vector3(0.2f, 0.36f, 0.1f), new Vector3(0.21f, 0.34f, -0.75f));
        foreach (var x in new[] { -0.1f, 0.1f })
            s.With(Paints.Marigold, SurfaceKind.Metal).Tube(4, 0.025f, 0.025f, new Vector3(x, 0.31f, 0.72f), new Vector3(x, 0.95f, 0.46f));
        s.With(Trim).Tube(4, 0.018f, 0.018f, new Vector3(-0.36f, 1.0f, 0.30f), new Vector3(0, 1.02f, 0.44f), new Vector3(0.36f, 1, 0.30f));
        s.With(Paints.LampLight, glow: 90).Box(new Vector3(0, 0.9f, 0.58f), new Vector3(0.18f, 0.16f, 0.08f), round / 2);
    }

    static void Wheel(Shaper s, Detail detail, float radius, float z, float half)
    {
        var sides = detail == Detail.Near ? 16 : 8;
        s.Place = Matrix4x4.CreateRotationZ(MathF.PI / 2) * Matrix4x4.CreateTranslation(0, radius, z);
        // A ring: outside, rim on both sides, and inside.
        var inner = radius * (half > 0.04f ? 0.62f : 0.9f);
        s.With(Trim).Lathe(default, sides, (inner, -half), (radius * 0.96f, -half), (radius, 0), (radius * 0.96f, half), (inner, half),
            (inner, -half));
        if (half > 0.04f)
            s.With(Rims, SurfaceKind.Metal).Lathe(default, sides, (0, -half * 0.8f), (inner, -half * 0.6f))
                .Lathe(default, sides, (inner, half * 0.6f), (0, half * 0.8f));
        else if (detail == Detail.Near)
            for (var i = 0; i < 6; i++)
            {
                var (sin, cos) = MathF.SinCos(MathF.PI * i / 6);
                s.With(Rims, SurfaceKind.Metal).Sheet(new Vector3(sin * inner, 0, cos * inner), new Vector3(sin * inner, 0.004f,
                    cos * inner), new Vector3(-sin * inner, 0.004f, -cos * inner), new Vector3(-sin * inner, 0, -cos * inner));
            }
        s.Place = Matrix4x4.Identity;
    }
}
