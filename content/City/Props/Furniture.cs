/*
 * Builds the models of street furniture from simple solids, in metres, with the ground at y = 0.
 * Each Prop pairs a name, by which Furnishing places it, with a method that draws it at a given
 * level of detail; lower levels use fewer sides and square edges. A Shaper keeps the current paint
 * until the next With, so pieces drawn in a row share it. Lit signal lamps are a separate mesh
 * that has to fit the dark lenses drawn here, which is why both use DrawLens.
 */
namespace City.Props;

/// <summary>Draws the things on pavements and in parks. Their back is at -z; their front faces z.</summary>
static class Furniture
{
    internal static readonly Prop Lamp = new("Lamp", DrawLamp, Solid.Post(0.12f, 3.4f), SurfaceTags.Metal, 30, 90, 280);
    internal static readonly Prop Bench = new("Bench", DrawBench, Solid.Whole, SurfaceTags.Wood, 22, 70);
    internal static readonly Prop Bin = new("Bin", DrawBin, Solid.Whole, SurfaceTags.Metal, 18, 60);
    internal static readonly Prop Hydrant = new("Hydrant", DrawHydrant, Solid.Whole, SurfaceTags.Metal, 18, 50);
    internal static readonly Prop Planter = new("Planter", DrawPlanter, Solid.Whole, null, 22, 90);
    internal static readonly Prop Shelter = new("Shelter", DrawShelter, Solid.Whole, SurfaceTags.Metal, 30, 110);

    /// <summary>The transparent back wall of a bus shelter.</summary>
    internal static readonly Prop ShelterPane = new("ShelterPane",
        static (s, _) => s.With(0x9FBFC6, SurfaceKind.Glass).Box(new Vector3(0, 1.35f, -0.66f), new Vector3(3.7f, 1.7f, 0.03f)),
        null, null, 110);
    internal static readonly Prop TrafficLight = new("TrafficLight", DrawTrafficLight, Solid.Post(0.12f, 3.4f), SurfaceTags.Metal, 30, 120);
    internal static readonly Prop WalkLight = new("WalkLight", DrawWalkLight, Solid.Post(0.08f, 2.7f), SurfaceTags.Metal, 25, 70);
    internal static readonly Prop Cafe = new("Cafe", DrawCafe, Solid.Whole, SurfaceTags.Metal, 25, 80);
    internal static readonly Prop Bollard = new("Bollard", DrawBollard, Solid.Post(0.12f, 3.4f), SurfaceTags.Metal, 15, 45);
    internal static readonly Prop Marker = new("Marker", DrawMarker, null, null, 8, 60, 160);

    /// <summary>
    /// Must stay below the props it lists: static fields are set in the order of the text, so
    /// further up it would collect nulls. ShelterPane isn't in it.
    /// </summary>
    internal static readonly Prop[] All = [Lamp, Bench, Bin, Hydrant, Planter, Shelter, TrafficLight, WalkLight, Cafe, Bollard, Marker];

    /// <summary>Places of the yellow lamps of a traffic light: one on the post, one above the lane.</summary>
    internal static readonly Vector3[] SignalHeads = [new(0, 3.1f, 0), new(4.6f, 5.5f, 0)];

    /// <summary>Distance in metres from the yellow lamp to the red one above it and the green one below it.</summary>
    internal const float SignalStep = 0.4f;

    /// <summary>Place of the red lamp for pedestrians.</summary>
    internal static readonly Vector3 WalkerLamp = new(0, 2.5f, 0);

    /// <summary>Distance in metres from the red lamp for pedestrians to the green one below it.</summary>
    internal const float WalkerStep = 0.28f;

    /// <summary>Size of the lamps for pedestrians relative to those for cars.</summary>
    internal const float WalkerSize = 0.75f;

    /// <summary>
    /// Edges are rounded only near the camera; a radius of 0 leaves plain boxes.
    /// </summary>
    static float Round(Detail detail, float radius) => detail == Detail.Near ? radius : 0;

    /// <summary>
    /// Gives the place of the light in the world. The offsets follow the head in DrawLamp, 1.25 m
    /// out and 5.2 m up, so both must change together. A turn of 0 points along z and one of 90
    /// degrees along x.
    /// </summary>
    internal static Vector3 LampHead(Thing lamp)
    {
        var (sin, cos) = MathF.SinCos(lamp.Turn * Angles.ToRadians);
        return lamp.Place + new Vector3(sin * 1.25f, 5.15f, cos * 1.25f);
    }

    /// <summary>Draws a street lamp. Its arm reaches over the street, along z.</summary>
    static void DrawLamp(Shaper s, Detail detail)
    {
        var sides = detail == Detail.Near ? 8 : 4;
        s.With(Paints.Metal);
        if (detail == Detail.Near)
            s.Lathe(default, sides, (0.16f, 0), (0.16f, 0.25f), (0.1f, 0.55f), (0.065f, 0.8f), (0.05f, 5.3f));
        else
            s.Lathe(default, detail == Detail.Middle ? 4 : 3, (0.1f, 0), (0.06f, 5.3f));
        // From afar, one box stands for both arm and head, reaching from z = 0.15 to 1.45.
        if (detail == Detail.Far)
        {
            s.With(Paints.Coral).Box(new Vector3(0, 5.35f, 0.8f), new Vector3(0.4f, 0.2f, 1.3f));
            return;
        }
        s.Tube(detail == Detail.Near ? 6 : 3, 0.045f, 0.035f, new Vector3(0, 5.1f, 0), new Vector3(0, 5.42f, 0.25f),
            new Vector3(0, 5.5f, 0.7f), new Vector3(0, 5.45f, 1.25f));
        var head = new Vector3(0, 5.2f, 1.25f);
        s.With(Paints.Coral).Lathe(head, sides, (0.36f, 0), (0.33f, 0.1f), (0.12f, 0.28f), (0, 0.3f));
        // The glass bulges 9 cm below the shade and ends at a radius of 0.33, inside the shade's
        // rim of 0.36.
        s.With(Paints.LampLight, SurfaceKind.Lamp).Lathe(head, sides, (0, -0.09f), (0.2f, -0.06f), (0.33f, 0.01f));
    }

    static void DrawBench(Shaper s, Detail detail)
    {
        s.With(Paints.Wood);
        // The boards lie at z = -0.16, 0.01 and 0.18, each 0.14 deep, which leaves gaps of 3 cm.
        for (var i = 0; i < 3; i++)
            s.Box(new Vector3(0, 0.46f, -0.16f + i * 0.17f), new Vector3(1.9f, 0.05f, 0.14f), Round(detail, 0.015f));
        // The upper board sits 5 cm further back, so the backrest leans.
        for (var i = 0; i < 2; i++)
            s.Box(new Vector3(0, 0.66f + i * 0.19f, -0.29f - i * 0.05f), new Vector3(1.9f, 0.14f, 0.045f), Round(detail, 0.015f));
        s.With(Paints.Metal);
        foreach (var x in new[] { -0.75f, 0.75f })
        {
            s.Box(new Vector3(x, 0.22f, 0.14f), new Vector3(0.07f, 0.44f, 0.07f), open: true);
            // The rear posts are 0.92 high, exactly up to the top edge of the upper board at 0.85
            // + 0.07.
            s.Box(new Vector3(x, 0.46f, -0.33f), new Vector3(0.07f, 0.92f, 0.07f), Round(detail, 0.015f), open: true);
        }
    }

    static void DrawBin(Shaper s, Detail detail)
    {
        var sides = detail == Detail.Near ? 14 : 7;
        s.With(Paints.Teal).Lathe(default, sides, (0, 0), (0.27f, 0), (0.31f, 0.06f), (0.31f, 0.82f));
        // The lid starts 2 cm below the top of the body and is 4 cm wider, so no gap shows between
        // them.
        s.With(Paints.Metal).Lathe(default, sides, (0.35f, 0.8f), (0.35f, 0.9f), (0.24f, 0.97f), (0, 0.98f));
    }

    static void DrawHydrant(Shaper s, Detail detail)
    {
        var sides = detail == Detail.Near ? 10 : 6;
        s.With(Paints.Coral).Lathe(default, sides, (0, 0), (0.18f, 0), (0.18f, 0.08f), (0.12f, 0.1f), (0.12f, 0.52f), (0.16f, 0.54f),
            (0.15f, 0.62f), (0.05f, 0.74f), (0, 0.76f));
        // The cross-piece with the side outlets keeps the paint set above.
        s.Box(new Vector3(0, 0.42f, 0), new Vector3(0.42f, 0.12f, 0.12f), Round(detail, 0.03f));
    }

    static void DrawPlanter(Shaper s, Detail detail)
    {
        s.With(0xCDBBA0).Box(new Vector3(0, 0.28f, 0), new Vector3(1.5f, 0.56f, 0.7f), Round(detail, 0.05f), open: true);
        var fineness = detail == Detail.Near ? 1 : 0;
        // Each pair is a centre and its radii. The leaves reach below the rim of the box at 0.56,
        // so they seem to grow out of it.
        s.Crown([(new(-.4f, .68f, 0), new(.36f, .3f, .3f)), (new(.1f, .72f, 0), new(.38f, .34f, .32f)),
            (new(.5f, .66f, 0), new(.28f, .26f, .28f))], fineness, 0x5C8A48, 0xB2D870);
        // The blossoms are small balls, set higher and further forward than the leaves so that
        // they stick out.
        s.Crown([(new(-.1f, .92f, .12f), new(.16f)), (new(.4f, .86f, .1f), new(.14f))], fineness, 0xD5624C, 0xF78F74);
    }

    static void DrawShelter(Shaper s, Detail detail)
    {
        s.With(Paints.Coral).Box(new Vector3(0, 2.5f, 0), new Vector3(4.2f, 0.2f, 1.7f), Round(detail, 0.06f));
        s.With(Paints.Metal);
        foreach (var x in new[] { -1.9f, 1.9f })
            s.Box(new Vector3(x, 1.2f, -0.65f), new Vector3(0.1f, 2.4f, 0.1f), open: true);
        // The rails hold ShelterPane: it spans y = 0.5 to 2.2, and the rails, 6 cm high, end and
        // begin exactly there. Moving one means moving the other.
        foreach (var y in new[] { 0.47f, 2.23f })
            s.Box(new Vector3(0, y, -0.66f), new Vector3(3.7f, 0.06f, 0.05f), open: true);
        // The seat is centred on x = -0.3, and its supports at -1.2 and 0.6 stand 0.9 to either
        // side of that.
        s.With(Paints.Wood).Box(new Vector3(-0.3f, 0.5f, -0.4f), new Vector3(2.6f, 0.08f, 0.42f), Round(detail, 0.02f));
        s.With(Paints.Metal).Box(new Vector3(-1.2f, 0.24f, -0.4f), new Vector3(0.08f, 0.48f, 0.3f))
            .Box(new Vector3(0.6f, 0.24f, -0.4f), new Vector3(0.08f, 0.48f, 0.3f));
        s.With(Paints.Marigold, glow: 170).Box(new Vector3(1.9f, 1.3f, 0.1f), new Vector3(0.14f, 1.9f, 1.2f), Round(detail, 0.03f));
        // The front of the roof is at z = 0.85, so the letters stand 1 cm before it and don't
        // flicker against it.
        if (detail == Detail.Near)
            s.With(Paints.Trim, glow: 220).Letters("BUS", new Vector3(0, 2.5f, 0.86f), -Vector3.UnitX, Vector3.UnitY, 0.13f);
    }

    /// <summary>
    /// Draws a traffic light. It faces the approaching cars along z and reaches over their lane. Its lit lamps change, so they are a model
    /// of their own.
    /// </summary>
    static void DrawTrafficLight(Shaper s, Detail detail)
    {
        var sides = detail == Detail.Near ? 8 : 4;
        // The arm ends above the second head, so it grows with that head's distance from the post.
        var reach = SignalHeads[1].X;
        s.With(Paints.Metal).Lathe(default, sides, (0.14f, 0), (0.08f, 0.35f), (0.06f, 6.1f), (0, 6.12f));
        s.Tube(sides, 0.05f, 0.035f, new Vector3(0, 5.9f, 0), new Vector3(reach, 6.15f, 0));
        foreach (var head in SignalHeads)
        {
            // The housing is 1.3 high. The outer lamps reach 0.4 + 0.155 = 0.555 from the middle,
            // which leaves almost 0.1 above and below.
            s.With(0x23262D).Box(head + new Vector3(0, 0, 0.14f), new Vector3(0.46f, 1.3f, 0.24f), Round(detail, 0.07f));
            // Steps of 1, 0 and -1 give red, yellow and green from top to bottom, in dark shades
            // for lamps that are off.
            foreach (var (step, color) in new[] { (1, 0x5A2A26), (0, 0x5E4C22), (-1, 0x23453A) })
            {
                var lens = head + new Vector3(0, step * SignalStep, 0);
                DrawLens(s.With(color), detail, lens, 0.27f);
                if (detail == Detail.Near)
                    s.With(0x23262D).Box(lens + new Vector3(0, 0.185f, 0.33f), new Vector3(0.36f, 0.03f, 0.16f));
            }
        }
    }

    static void DrawWalkLight(Shaper s, Detail detail)
    {
        s.With(Paints.Metal).Lathe(default, detail == Detail.Near ? 8 : 4, (0.1f, 0), (0.06f, 0.25f), (0.045f, 2.75f), (0, 2.77f));
        // Centred between the two lamps, half a step below the red one.
        s.With(0x23262D).Box(WalkerLamp + new Vector3(0, -WalkerStep / 2, 0.1f), new Vector3(0.32f, 0.62f, 0.18f), Round(detail, 0.05f));
        foreach (var (step, color) in new[] { (0, 0x5A2A26), (-1, 0x23453A) })
            DrawLens(s.With(color), detail, WalkerLamp + new Vector3(0, step * WalkerStep, 0), 0.27f, WalkerSize);
    }

    /// <summary>Makes a lit lamp of a traffic light, which is placed before its dark lens.</summary>
    internal static MeshData MakeSignalLamp(Detail detail)
    {
        // Drawn around the origin, so that one mesh serves for every lamp. Its front at 0.285 lies
        // 1.5 cm before that of the dark lens at 0.27 and hides it.
        var shaper = new Shaper().With(new Color32(255, 255, 255), SurfaceKind.Lamp, slot: 1);
        DrawLens(shaper, detail, default, 0.285f);
        return shaper.ToMesh();
    }

    /// <summary>
    /// Replaces the z of the place: a lens always runs from 0.24 to front, both times size. At
    /// WalkerSize, that is 0.18 to 0.2025, which starts inside the walk light's housing, whose
    /// front is at 0.19.
    /// </summary>
    static void DrawLens(Shaper s, Detail detail, Vector3 place, float front, float size = 1) =>
        s.Tube(detail == Detail.Near ? 12 : 6, 0.155f * size, 0.155f * size, place with { Z = 0.24f * size },
            place with { Z = front * size });

    static void DrawCafe(Shaper s, Detail detail)
    {
        var sides = detail == Detail.Near ? 10 : 6;
        s.With(Paints.Wood).Lathe(default, 5, (0.03f, 0.1f), (0.03f, 2.3f));
        // Applies to everything drawn until it is reset. It is 0 at the tip, 2.62 m up, and grows
        // to 0.57 × 0.05 = 0.0285 at the rim, so the cloth moves most at its edge.
        s.Sway = static place => (2.62f - place.Y) * 0.05f;
        s.With(Paints.Trim, slot: 1).Lathe(default, sides, (1.35f, 2.05f), (1.3f, 2.12f), (0.08f, 2.6f), (0, 2.62f));
        // The underside is a surface of its own, from the axis out to the same rim. It keeps this
        // colour, while the cloth above uses slot 1.
        s.With(0xC9BFAE).Lathe(default, sides, (0, 2.5f), (1.35f, 2.05f));
        // Without this, the table and chairs would sway too.
        s.Sway = null;
        s.With(Paints.Metal).Lathe(default, sides, (0.32f, 0), (0.28f, 0.06f), (0, 0.08f));
        s.With(Paints.Trim).Lathe(default, sides, (0.02f, 0.7f), (0.45f, 0.7f), (0.45f, 0.74f), (0, 0.74f));
        foreach (var x in new[] { -0.85f, 0.85f })
        {
            s.With(Paints.Coral).Box(new Vector3(x, 0.45f, 0), new Vector3(0.42f, 0.05f, 0.42f), Round(detail, 0.02f));
            // Scaling x keeps its sign, so each back ends up on the side away from the table, at
            // about 1.04 m.
            s.Box(new Vector3(x * 1.22f, 0.7f, 0), new Vector3(0.04f, 0.5f, 0.42f), Round(detail, 0.015f));
            s.With(Paints.Metal);
            foreach (var (leg, z) in new[] { (-0.17f, -0.17f), (0.17f, -0.17f), (-0.17f, 0.17f), (0.17f, 0.17f) })
                s.Box(new Vector3(x + leg, 0.22f, z), new Vector3(0.035f, 0.44f, 0.035f), open: true);
        }
    }

    /// <summary>
    /// The coral cap starts at the height and radius where the metal post ends, so the two join
    /// without a step.
    /// </summary>
    static void DrawBollard(Shaper s, Detail detail) =>
        s.With(Paints.Metal).Lathe(default, detail == Detail.Near ? 8 : 4, (0.09f, 0), (0.09f, 0.7f)).With(Paints.Coral)
        .Lathe(default, detail == Detail.Near ? 8 : 4, (0.09f, 0.7f), (0.09f, 0.82f), (0.05f, 0.9f), (0, 0.91f));

    /// <summary>
    /// Draws the marker that floats below the sign of an accessible place. Slot 1 is the colour of the place's kind. Near the camera only a
    /// thin line remains, so that the marker doesn't hide the street.
    /// </summary>
    static void DrawMarker(Shaper s, Detail detail) =>
        s.With(new Color32(255, 255, 255), SurfaceKind.Lamp, slot: 1)
        .Lathe(new Vector3(0, 2.1f, 0), detail == Detail.Middle ? 8 : 4, (0, 0),
            (detail == Detail.Near ? 0.003f : 0.19f, 0.34f), (0, 0.5f));
}
