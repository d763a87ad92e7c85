/*
 * Lays out a yard from tables of offsets around its middle and draws the props that stand in it.
 * Furnish and Posts send those offsets through At, which adds them to the point that MiddleOf
 * derives from the street plan, so the whole yard moves with the plan. Furnish yields things that
 * refer to their prop by name, and Posts yields plain objects for the guards. The Draw methods are
 * handed to the props as delegates; each builds its shape around the prop's own origin, standing
 * on height 0, and simplifies it at coarser detail.
 */
namespace City.Props;

/// <summary>
/// The yard at the western end of the quay, which a gang guards. It has many things to take cover behind, and boxes with loot.
/// </summary>
static class Yard
{
    /// <summary>Distance in metres from the middle of the yard to its edges.</summary>
    static readonly Vector2 half = new(13, 15);

    /// <summary>
    /// Length, height and width in metres. DrawFreight builds the container from it and Furnish
    /// lifts the stacked ones by its Y, so a new height keeps both in step.
    /// </summary>
    internal static readonly Vector3 FreightSize = new(6, 2.5f, 2.4f);

    internal static readonly Prop Freight = new("Freight", DrawFreight, Solid.Whole, SurfaceTags.Metal, 30, 110, 400);
    internal static readonly Prop Crates = new("Crates", DrawCrates, Solid.Whole, SurfaceTags.Wood, 25, 90);
    internal static readonly Prop Barrier = new("Barrier", DrawBarrier, Solid.Whole, null, 25, 90);
    internal static readonly Prop Barrels = new("Barrels", DrawBarrels, Solid.Whole, SurfaceTags.Metal, 25, 90);

    /// <summary>Bare ground, on which no grass grows.</summary>
    static readonly Prop floor = new("YardFloor", static (s, _) => Slab(Slab(Slab(s.With(0xBFB09A), 0, 0, half.X, half.Y, 0.03f)
        .With(0xB3A48E), -1, 1, 8, 6, 0.045f).With(0xC8BAA5), 6, -9, 5, 4, 0.045f), null, null, 110, 500);

    /// <summary>
    /// Static fields are initialised from top to bottom, so the props must stay above this array
    /// and above the table of places; a prop moved below would be stored as null.
    /// </summary>
    internal static readonly Prop[] All = [floor, Freight, Crates, Barrier, Barrels];

    /// <summary>Places of the things relative to the middle of the yard: x leads to the city, z away from the sea.</summary>
    static readonly (Prop Prop, float X, float Z, float Turn, int Color)[] places =
    [
        (Freight, -6, 9, 0, Paints.Coral), (Freight, 3.5f, 11, 6, Paints.Teal), (Freight, -10.5f, -1, 90, Paints.Marigold),
        (Freight, 2.5f, -9.5f, 4, Paints.Teal), (Freight, -10.3f, 6.2f, 88, 0x2F6F8F), (Freight, -5.5f, 12.6f, -2, 0xF3EFE4),
        (Freight, 10.9f, 12, 90, Paints.Coral),
        (Crates, -2.5f, 3, 10, Paints.Wood), (Crates, 5.5f, 4.5f, -8, Paints.Wood),
        (Crates, -5, -6, 0, Paints.Wood), (Crates, 8.5f, -3.5f, 15, Paints.Wood), (Barrier, 9.5f, 7.5f, 90, Paints.Kerb),
        (Barrier, 2, -2.5f, 80, Paints.Kerb), (Barrier, -2, -12, 0, Paints.Kerb), (Barrels, -7, 3.5f, 0, Paints.Teal),
        (Barrels, 9.5f, 1.5f, 40, Paints.Coral),
    ];

    /// <summary>Containers that stand on others.</summary>
    static readonly (float X, float Z, float Turn, int Color)[] stacked = [(-6, 11, 3, Paints.Marigold), (-10.6f, 2, 93, Paints.Coral),
        (3.8f, 11.2f, 2, 0xF3EFE4)];

    /// <summary>Places and directions of the five guards, who look towards the city and the promenade, and their weapons.</summary>
    static readonly (string Name, float X, float Z, float Turn, int Weapon)[] posts =
        [("Guard", 7.3f, 5.2f, 90, 10001), ("Sentry", 3.4f, -1.8f, 90, 50001), ("Bouncer", -1.2f, 4.6f, 110, 20001),
            ("Lookout", -4.6f, -7.6f, 180, 10001),
            ("Crook", 6.8f, -5, 130, 10001)];

    /// <summary>The boxes with loot.</summary>
    internal static readonly (string Kind, float X, float Z, float Turn)[] Boxes =
        [("GunBox", -6.5f, 7.2f, 180), ("GunBox", -8.6f, -1.5f, 90), ("Safe", 3.2f, 9.1f, 186), ("Crate", 3, -7.7f, 4)];

    /// <summary>
    /// Here wide and deep are half sizes: 13 and 15 give a slab of 26 by 30 metres. The corners run
    /// so that the face looks upwards. The floor's two patches lie 1.5 cm above the base, which
    /// keeps the surfaces from flickering, and they can share one height because they only touch,
    /// at z = -5.
    /// </summary>
    static Shaper Slab(Shaper s, float x, float z, float wide, float deep, float top) =>
        s.Quad(new(x - wide, top, z - deep), new(x - wide, top, z + deep), new(x + wide, top, z + deep), new(x + wide, top, z - deep));

    /// <summary>
    /// Tells whether a place lies in the yard or less than one metre outside it. With a half width
    /// of 13, a point 13.9 metres from the middle along x is covered and one at 14 is not. The Y of
    /// the vector stands for z in the world.
    /// </summary>
    internal static bool Covers(StreetPlan plan, Vector2 place)
    {
        var away = Vector2.Abs(place - MiddleOf(plan));
        return away.X < half.X + 1 && away.Y < half.Y + 1;
    }

    /// <summary>
    /// The stacked containers get the height of one container, 2.5 metres, on top of the ground
    /// height from At. Nothing checks that something is beneath them, so their offsets must follow
    /// those in the table of places: the one at z = 11 spans 9.8 to 12.2 and rests on the two
    /// below, which end near 10.2 and begin near 11.4.
    /// </summary>
    internal static IEnumerable<Thing> Furnish(StreetPlan plan) =>
        [new Thing(floor.Name, At(plan, 0, 0), 0),
            .. places.Select(thing => new Thing(thing.Prop.Name, At(plan, thing.X, thing.Z), thing.Turn, 1, thing.Color)),
            .. stacked.Select(box => new Thing(Freight.Name, At(plan, box.X, box.Z) + new Vector3(0, FreightSize.Y, 0),
                box.Turn, 1, box.Color)),
            new Thing("Lamp", At(plan, 12, 12), 225), new Thing("Lamp", At(plan, -12, -13), 45)];

    /// <summary>Returns the places of the guards for the server.</summary>
    internal static IEnumerable<object> Posts(StreetPlan plan) => posts.Select(post => (post, Place: At(plan, post.X, post.Z)))
        .Select(static at => new { at.post.Name, at.Place.X, at.Place.Y, at.Place.Z, at.post.Turn, at.post.Weapon });

    /// <summary>
    /// Turns an offset from the yard's middle into a point in the world at kerb height. The middle
    /// is a Vector2, so its Y becomes z here.
    /// </summary>
    internal static Vector3 At(StreetPlan plan, float x, float z) =>
        new(MiddleOf(plan).X + x, Furnishing.KerbHeight, MiddleOf(plan).Y + z);

    /// <summary>Returns the x coordinate of the yard's western edge.</summary>
    internal static float EdgeOf(StreetPlan plan) => MiddleOf(plan).X - half.X;

    /// <summary>
    /// Puts the western edge 2 metres inside the plan's edge and the seaward edge 1 metre beyond
    /// the promenade. With a plan of size 200 the middle has x = -100 + 13 + 2 = -85, and EdgeOf
    /// returns -98.
    /// </summary>
    static Vector2 MiddleOf(StreetPlan plan) => new(-plan.Size / 2f + half.X + 2, plan.Shore + Landscape.PromenadeWidth + half.Y + 1);

    /// <summary>
    /// Gives rounded edges to the nearest detail level and sharp ones, radius 0, to the others.
    /// </summary>
    static float Round(Detail detail, float radius) => detail == Detail.Near ? radius : 0;

    /// <summary>Draws a freight container with ribs along its sides and doors at one end. Slot 1 is its colour.</summary>
    static void DrawFreight(Shaper s, Detail detail)
    {
        // x and z are half sizes, measured from the middle, but y is the full height, measured
        // from the ground.
        var (x, y, z) = (FreightSize.X / 2, FreightSize.Y, FreightSize.Z / 2);
        var own = new Color32(255, 255, 255);
        // The body is 4 cm smaller on each side than the nominal size, so that the frame and ribs
        // stand out from it. From far away it is all that is drawn.
        s.With(own, slot: 1).Box(new(0, y / 2, 0), new(FreightSize.X - 0.08f, y - 0.04f, FreightSize.Z - 0.08f), open: true);
        if (detail == Detail.Far)
            return;
        // The ribs come before the switch to metal and so keep the container's own colour. They
        // run from -2.65 in steps of 0.44 to 2.63, 13 on each side, and end 5 mm inside the
        // frame's outer face.
        for (var rib = -x + 0.35f; detail == Detail.Near && rib < x - 0.2f; rib += 0.44f)
            foreach (var side in new[] { -1, 1 })
                s.Box(new(rib, y / 2, side * (z - 0.03f)), new(0.2f, y - 0.3f, 0.05f));
        s.With(Paints.Metal);
        foreach (var corner in new[] { -1, 1 })
        {
            // In this inner loop the corner picks an end of the container, but for the long rails
            // after it the same variable picks a side.
            foreach (var side in new[] { -1, 1 })
                s.Box(new(corner * (x - 0.06f), y / 2, side * (z - 0.06f)), new(0.12f, y, 0.12f));
            s.Box(new(0, y - 0.06f, corner * (z - 0.06f)), new(FreightSize.X, 0.12f, 0.12f)).Box(new(0, 0.07f, corner * (z - 0.06f)),
                new(FreightSize.X, 0.14f, 0.12f));
        }
        s.With(Paints.Trim);
        // The door bars stand at the +x end only, so the turn of a container decides where its
        // doors face.
        foreach (var bar in new[] { -0.75f, -0.3f, 0.3f, 0.75f })
            s.Box(new(x - 0.02f, y / 2, bar), new(0.05f, y - 0.4f, 0.04f));
    }

    static void DrawCrates(Shaper s, Detail detail)
    {
        // Each middle is half the crate's size above the ground, so both crates stand on it; a new
        // size needs a new height here too.
        foreach (var (middle, size) in new[] { (new Vector3(-0.42f, 0.5f, 0), 1f), (new Vector3(0.42f, 0.46f, 0.02f), 0.92f) })
        {
            s.With(Paints.Wood).Box(middle, new(0.8f, size, 0.9f), Round(detail, 0.015f), open: true);
            s.With(0xC9925F);
            foreach (var edge in new[] { -1, 1 })
                foreach (var front in new[] { -1, 1 })
                {
                    // The uprights are drawn only near by, while the rails remain at every level.
                    // Here edge means left or right; for the rails it means bottom or top.
                    if (detail == Detail.Near)
                        s.Box(new(middle.X + edge * 0.35f, middle.Y, front * 0.46f), new(0.1f, size, 0.03f));
                    s.Box(new(middle.X, middle.Y + edge * (size / 2 - 0.06f), front * 0.46f), new(0.8f, 0.1f, 0.03f));
                }
        }
    }

    /// <summary>Draws a concrete barrier with a broad foot and a bright stripe.</summary>
    static void DrawBarrier(Shaper s, Detail detail)
    {
        // The upper part begins at 0.23, 3 cm below the top of the foot, so no gap shows along the
        // rounded edges.
        s.With(Paints.Kerb).Box(new(0, 0.13f, 0), new(2.4f, 0.26f, 0.56f), Round(detail, 0.03f), open: true)
            .Box(new(0, 0.58f, 0), new(2.4f, 0.7f, 0.28f), Round(detail, 0.03f), open: true);
        s.With(Paints.Coral);
        foreach (var side in new[] { -1, 1 })
            s.Box(new(0, 0.72f, side * 0.142f), new(2.1f, 0.12f, 0.01f));
    }

    static void DrawBarrels(Shaper s, Detail detail)
    {
        // The outline runs from the ground up the outside and in to the axis, which closes the
        // lid. The near one has ridges 2 cm deep and a lid sunk 3 cm below the rim; the other
        // keeps just wall and lid, with half the sides. The barrels stand at least 0.61 metres
        // apart, so at a radius of 0.3 they don't touch.
        var sides = detail == Detail.Near ? 14 : 7;
        (float, float)[] outline = detail == Detail.Near
            ? [(0.28f, 0), (0.3f, 0.03f), (0.28f, 0.06f), (0.28f, 0.3f), (0.3f, 0.33f), (0.28f, 0.36f), (0.28f, 0.62f), (0.3f, 0.65f),
                (0.28f, 0.68f), (0.28f, 0.92f), (0.3f, 0.95f), (0.26f, 0.95f), (0.26f, 0.92f), (0, 0.92f)]
            : [(0.29f, 0), (0.29f, 0.95f), (0, 0.92f)];
        foreach (var (x, z, color) in new[] { (-0.32f, -0.18f, Paints.Teal), (0.32f, -0.2f, Paints.Coral),
            (0.02f, 0.34f, Paints.Marigold) })
            s.With(color).Lathe(new(x, 0, z), sides, outline);
    }
}
