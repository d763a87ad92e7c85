/*
 * Draws the fixed bodies of the store's furniture and, in methods of their own, the parts that can
 * be placed apart from them: a lid, two doors and a lever. Bodies stand on y = 0 with their front
 * at +z, while the separate parts have their origin at or near an edge or end, so that they can
 * turn there. Each method sets a paint on the Shaper, and it holds for the shapes that follow
 * until the next With. Measures are repeated between a body and its part, and between Compartments
 * and DrawLocker, so they must change together.
 */
namespace City.Interaction;

/// <summary>Draws the things of the department store: glass cases and strongboxes, the lockers of players, and the fuse boxes.</summary>
static class StoreThings
{
    /// <summary>
    /// Both are colours; a pane also needs SurfaceKind.Glass in its call to With.
    /// </summary>
    const int Glass = 0x9FC3C9, Oak = 0x8A5F3C;

    /// <summary>Places of the compartments of a locker: four side by side, in three rows.</summary>
    internal static readonly Vector3[] Compartments =
        [.. Enumerable.Range(0, 12).Select(static i => new Vector3(0.93f - i % 4 * 0.62f, 1.43f - i / 4 * 0.62f, 0.02f))];

    /// <summary>
    /// The top stays open here, because DrawCounterLid draws the cover. Only the front at +z gets a
    /// pane.
    /// </summary>
    internal static void DrawCounter(Shaper s)
    {
        const float half = 0.9f, deep = 0.32f;
        s.With(Oak).Box(new Vector3(0, 0.25f, 0), new Vector3(half * 2, 0.5f, deep * 2), 0.015f);
        s.With(Paints.Marigold, SurfaceKind.Metal);
        // The corner posts go from y 0.5, the top of the oak base, to 0.96. They are set in by
        // half their thickness of 0.03, so that their outer faces are flush with the base.
        foreach (var x in new[] { -1, 1 })
            foreach (var z in new[] { -1, 1 })
                s.Box(new Vector3(x * (half - 0.015f), 0.73f, z * (deep - 0.015f)), new Vector3(0.03f, 0.46f, 0.03f));
        s.With(Glass, SurfaceKind.Glass).Box(new Vector3(0, 0.7f, deep - 0.012f), new Vector3(half * 2 - 0.06f, 0.38f, 0.012f));
        s.With(0x7C2F3A).Box(new Vector3(0, 0.53f, 0), new Vector3(half * 2 - 0.1f, 0.05f, deep * 2 - 0.08f), 0.02f);
        foreach (var (x, color) in new[] { (-0.6f, Paints.Marigold), (-0.2f, Paints.Teal), (0.2f, Paints.Cream), (0.6f, Paints.Coral) })
            s.With(color).Box(new Vector3(x, 0.6f, 0.02f), new Vector3(0.16f, 0.1f, 0.14f), 0.02f);
    }

    /// <summary>
    /// Reaches from z -0.03 to 0.63, so the origin is near the back edge and a turn about the x
    /// axis lifts the front. It is 1.82 wide, a little more than the counter's 1.8.
    /// </summary>
    internal static void DrawCounterLid(Shaper s) =>
        s.With(0xD9B36A, SurfaceKind.Metal).Box(new Vector3(0, 0.015f, 0.3f), new Vector3(1.82f, 0.035f, 0.66f), 0.01f);

    internal static void DrawVitrine(Shaper s)
    {
        s.With(0x2B313C).Box(new Vector3(0, 0.3f, 0), new Vector3(1.08f, 0.6f, 0.56f), 0.015f)
            .Box(new Vector3(0, 1.95f, 0), new Vector3(1.08f, 0.1f, 0.56f), 0.015f)
            .Box(new Vector3(0, 1.27f, -0.26f), new Vector3(1.08f, 1.3f, 0.04f));
        foreach (var side in new[] { -1, 1 })
            s.With(Paints.Metal, SurfaceKind.Metal).Box(new Vector3(side * 0.52f, 1.27f, 0.24f), new Vector3(0.04f, 1.3f, 0.04f));
        s.With(0xC8D6D8);
        foreach (var y in new[] { 0.98f, 1.42f })
            s.Box(new Vector3(0, y, -0.02f), new Vector3(1, 0.015f, 0.44f));
        // Each vase is 0.26 high, and y is its foot. The one at 1 ends at 1.26, below the next
        // board at 1.42. The last ring has radius 0 and closes the mouth.
        foreach (var (x, y, color) in new[] { (-0.28f, 0.62f, Paints.Coral), (0.2f, 0.62f, Paints.Marigold), (-0.1f, 1, Paints.Teal),
            (0.3f, 1, Paints.Cream), (0, 1.44f, Paints.Marigold) })
            s.With(color).Lathe(new Vector3(x, y, 0), 12, (0.05f, 0), (0.09f, 0.1f), (0.04f, 0.2f), (0.05f, 0.26f), (0, 0.26f));
        s.With(Paints.LampLight, SurfaceKind.Lamp, glow: 180).Box(new Vector3(0, 1.89f, 0), new Vector3(0.8f, 0.02f, 0.06f));
    }

    /// <summary>
    /// The door goes from the origin to about x = 1 and is 1.3 high. This fits the opening of
    /// DrawVitrine, which is 1 wide between the posts and goes from y 0.6 to 1.9.
    /// </summary>
    internal static void DrawVitrineDoor(Shaper s)
    {
        s.With(Paints.Metal, SurfaceKind.Metal).Box(new Vector3(0.98f, 0.66f, 0), new Vector3(0.03f, 1.28f, 0.03f))
            .Box(new Vector3(0.5f, 0.02f, 0), new Vector3(1, 0.03f, 0.03f));
        // The pane is just a strip at the top, from y 1.2 to 1.28. The rest of the frame is empty,
        // so the vases are seen without glass before them.
        s.With(Glass, SurfaceKind.Glass).Box(new Vector3(0.5f, 1.24f, 0), new Vector3(0.96f, 0.08f, 0.01f));
    }

    internal static void DrawStrongbox(Shaper s)
    {
        const float half = 0.48f, deep = 0.3f, height = 1.4f, wall = 0.06f;
        s.With(0x4A525E, SurfaceKind.Metal);
        // Each pass draws one side wall and one level wall: -1 gives the side at -x and the floor,
        // 1 gives the side at +x and the ceiling. The front stays open for DrawStrongboxDoor.
        foreach (var side in new[] { -1, 1 })
            s.Box(new Vector3(side * (half - wall / 2), height / 2, 0), new Vector3(wall, height, deep * 2), 0.012f)
                .Box(new Vector3(0, side < 0 ? wall / 2 : height - wall / 2, 0), new Vector3(half * 2, wall, deep * 2), 0.012f);
        s.Box(new Vector3(0, height / 2, -deep + wall / 2), new Vector3(half * 2, height, wall));
        s.With(Paints.Marigold, SurfaceKind.Metal);
        for (var i = 0; i < 5; i++)
            s.Box(new Vector3(-0.24f + i * 0.12f, 0.1f, -0.05f), new Vector3(0.1f, 0.06f, 0.22f), 0.01f);
        s.With(0x7C2F3A).Box(new Vector3(0, 0.72f, 0), new Vector3(half * 2 - 0.12f, 0.03f, deep * 2 - 0.12f));
    }

    internal static void DrawStrongboxDoor(Shaper s)
    {
        // The door is 0.84 wide, as is the space between the side walls (0.96 less two walls of
        // 0.06). It starts at x -0.02, so it swings about its edge when turned at the origin.
        s.With(0x5C6672, SurfaceKind.Metal).Box(new Vector3(0.4f, -0.05f, 0.012f), new Vector3(0.84f, 1.26f, 0.07f), 0.016f);
        s.With(Paints.Marigold, SurfaceKind.Metal);
        for (var i = 0; i < 3; i++)
        {
            // Three bars through one centre make a wheel with six spokes, at 0, 60 and 120
            // degrees. A fourth step would be 180 degrees and cover the first bar again.
            var (sin, cos) = MathF.SinCos(i * MathF.PI / 3);
            s.Tube(6, 0.014f, 0.014f, new Vector3(0.5f - cos * 0.14f, -sin * 0.14f, 0.08f),
                new Vector3(0.5f + cos * 0.14f, sin * 0.14f, 0.08f));
        }
    }

    /// <summary>Draws a steel locker. Its compartments are open, so that the loot in them is visible.</summary>
    internal static void DrawLocker(Shaper s)
    {
        const float half = 1.3f, deep = 0.26f, bottom = 0.1f, step = 0.62f;
        s.With(0x3C5A66).Box(new Vector3(0, 1.02f, -deep), new Vector3(half * 2, 1.92f, 0.04f))
            .Box(new Vector3(0, 0.05f, 0), new Vector3(half * 2, 0.1f, deep * 2));
        // Five uprights enclose four columns. They stand at x -1.24 to 1.24, so the middles
        // between them are ±0.31 and ±0.93, the x values in Compartments.
        for (var i = 0; i <= 4; i++)
            s.With(0x4F7482).Box(new Vector3((i - 2) * step, 1.02f, 0), new Vector3(0.04f, 1.9f, deep * 2), 0.006f);
        // Four boards enclose three rows and keep the paint of the uprights. Their upper faces are
        // at y 0.14, 0.76, 1.38 and 2; Compartments lie 0.05 above the lower three.
        for (var i = 0; i <= 3; i++)
            s.Box(new Vector3(0, bottom + 0.02f + i * step, 0), new Vector3(half * 2 - 0.06f, 0.04f, deep * 2), 0.006f);
        s.With(0x9FE0FF, SurfaceKind.Lamp, glow: 160).Box(new Vector3(0, 2.03f, deep - 0.02f), new Vector3(half * 2, 0.05f, 0.03f));
    }

    /// <summary>
    /// The back is at z = 0, the plane of the wall, and the pipe goes up from the top of the box at
    /// y 1.7 to 3.9.
    /// </summary>
    internal static void DrawFuseBox(Shaper s)
    {
        s.With(0x7F8894, SurfaceKind.Metal).Box(new Vector3(0, 1.35f, 0.08f), new Vector3(0.5f, 0.7f, 0.16f), 0.015f);
        s.With(Paints.Marigold).Box(new Vector3(0, 1.62f, 0.165f), new Vector3(0.4f, 0.08f, 0.01f));
        s.With(Paints.Metal).Tube(6, 0.02f, 0.02f, new Vector3(0.16f, 1.7f, 0.06f), new Vector3(0.16f, 3.9f, 0.04f));
    }

    /// <summary>Draws a medicine cabinet on a wall, with a cross on its door.</summary>
    internal static void DrawSupplies(Shaper s)
    {
        s.With(Paints.Cream).Box(new Vector3(0, 1.4f, 0.11f), new Vector3(0.7f, 0.8f, 0.22f), 0.02f);
        s.With(Paints.Teal).Box(new Vector3(0, 1.4f, 0.225f), new Vector3(0.62f, 0.72f, 0.02f), 0.008f);
        // The door's front face is at z 0.235. The cross reaches to 0.246 and so stands out from
        // it.
        s.With(0xFFFFFF, SurfaceKind.Lamp, glow: 120).Box(new Vector3(0, 1.42f, 0.24f), new Vector3(0.3f, 0.09f, 0.012f))
            .Box(new Vector3(0, 1.42f, 0.24f), new Vector3(0.09f, 0.3f, 0.012f));
        s.With(Paints.Metal, SurfaceKind.Metal).Tube(6, 0.012f, 0.012f, new Vector3(0.25f, 1.3f, 0.25f), new Vector3(0.25f, 1.5f, 0.25f));
    }

    /// <summary>
    /// The rod starts at the origin and leans towards +z, so a turn about the x axis swings the
    /// grip while the foot stays in place.
    /// </summary>
    internal static void DrawLever(Shaper s)
    {
        s.With(0x2B313C).Tube(8, 0.018f, 0.018f, default, new Vector3(0, 0.16f, 0.06f));
        s.With(Paints.Coral).Box(new Vector3(0, 0.19f, 0.07f), new Vector3(0.16f, 0.06f, 0.06f), 0.02f);
    }
}
