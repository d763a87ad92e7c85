/*
 * Builds the kinds of places where players pass time, and the look of the one that has a drawing
 * here. All makes a new array at each call and passes the caller's furniture value to each kind.
 * The computer alone names a draw method and a solid box; the others set only their number, reach,
 * stand and Guid. DrawComputer works in metres around the chair at the origin, with the desk
 * towards +z.
 */
namespace City.Interaction;

/// <summary>
/// Places where players spend time: a computer, a bar, a table for several, a dance floor and a pool. What people do there is in the table
/// of transitions.
/// </summary>
static class Pastimes
{
    const int Wood = 0xC08D5E, Dark = 0x3A3F4A;

    internal static ThingKind[] All(int furniture) =>
    [
        new(33, "Computer", furniture)
        {
            // The box in Solid has its middle at z 0.95, near the back of the desk, and not at the
            // chair, which is at the origin. Move it together with the desk in DrawComputer.
            Reach = 1.5f, Stand = (default, 0), Guid = "3", Draw = DrawComputer,
            Solid = new(new Vector3(0, 0.6f, 0.95f), new Vector3(1.4f, 1.2f, 0.4f)),
        },
        new(34, "BarPlace", furniture) { Reach = 1.1f, Stand = (default, 0), Guid = "4" },
        new(35, "TablePlace", furniture) { Reach = 1, Stand = (default, 0), Guid = "5" },
        new(36, "DancePlace", furniture) { Reach = 0.9f, Stand = (default, 0), Guid = "6" },
        new(37, "PoolSeat", furniture) { Reach = 1.2f, Stand = (default, 0), Guid = "7" },
    ];

    /// <summary>Draws a chair and, before it, a desk with a computer.</summary>
    static void DrawComputer(Shaper s)
    {
        s.With(Paints.Teal).Box(new Vector3(0, 0.42f, 0), new Vector3(0.46f, 0.07f, 0.44f), 0.02f)
            .Box(new Vector3(0, 0.78f, -0.24f), new Vector3(0.42f, 0.44f, 0.05f), 0.02f);
        s.With(Dark).Tube(8, 0.025f, 0.025f, new Vector3(0, 0.06f, 0), new Vector3(0, 0.4f, 0))
            .Box(new Vector3(0, 0.6f, -0.24f), new Vector3(0.05f, 0.36f, 0.03f));
        foreach (var way in new[] { Vector3.UnitX, Vector3.UnitZ })
            s.Box(new Vector3(0, 0.04f, 0), new Vector3(0.05f, 0.04f, 0.05f) + way * 0.45f);
        // The top's upper face is at y 0.72 (0.7 plus half of 0.04). The keyboard, mouse, screen
        // foot and computer case all start at that height, so a change here must move them too.
        s.With(Wood).Box(new Vector3(0, 0.7f, 0.79f), new Vector3(1.4f, 0.04f, 0.7f), 0.01f);
        foreach (var x in new[] { -0.66f, 0.66f })
            s.Box(new Vector3(x, 0.34f, 0.85f), new Vector3(0.04f, 0.68f, 0.56f));
        s.With(0xE8E2D6).Box(new Vector3(0, 0.728f, 0.6f), new Vector3(0.42f, 0.016f, 0.14f), 0.004f)
            .Box(new Vector3(0.3f, 0.73f, 0.6f), new Vector3(0.06f, 0.02f, 0.1f), 0.008f);
        s.With(Dark).Box(new Vector3(0, 0.73f, 0.95f), new Vector3(0.24f, 0.02f, 0.16f))
            .Box(new Vector3(0, 0.82f, 0.98f), new Vector3(0.04f, 0.18f, 0.03f))
            .Box(new Vector3(0, 1.07f, 0.96f), new Vector3(0.62f, 0.38f, 0.035f), 0.008f)
            .Box(new Vector3(0.52f, 0.92f, 0.9f), new Vector3(0.17f, 0.4f, 0.38f), 0.01f);
        // A page with a picture and some lines on the screen.
        s.With(0x9FD0E8, SurfaceKind.Lamp).Box(new Vector3(0, 1.07f, 0.941f), new Vector3(0.58f, 0.34f, 0.002f));
        // Each layer of the picture is 0.002 nearer to the chair than the one behind it (z 0.941,
        // 0.939, 0.937), so that no two front faces coincide and flicker.
        s.With(0xFFF6E2, SurfaceKind.Lamp).Box(new Vector3(0, 1.06f, 0.939f), new Vector3(0.44f, 0.28f, 0.002f));
        s.With(Paints.Coral, SurfaceKind.Lamp).Box(new Vector3(0.12f, 1.1f, 0.937f), new Vector3(0.16f, 0.14f, 0.002f));
        s.With(Dark);
        // Only i = 2 gives the short line, which makes the text look less even.
        for (var i = 0; i < 5; i++)
            s.Box(new Vector3(-0.1f, 1.15f - i * 0.04f, 0.937f), new Vector3(i % 3 == 2 ? 0.12f : 0.18f, 0.012f, 0.002f));
    }
}
