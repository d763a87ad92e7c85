/*
 * Lays out and draws a garage for a given number of vehicles, and collects the boxes that block
 * movement. Its width follows from the number of places, and the doors, the arrival point and the
 * vehicle places are derived from that width. Draw runs the drawing methods, which add to the
 * shared list solids through Solid, and then returns that list. The properties give scene
 * coordinates, while Wall, Solid, DrawDoor and DrawTyres take positions relative to middle and add
 * it themselves. The gates and doors are drawn on unbroken walls, so there are no openings to pass
 * through.
 */
using Engine.Drawing;

namespace City.Rooms;

/// <summary>
/// The garage of a home. Its vehicles stand side by side and face the gates, with an aisle along the wall of the home. It lies in the scene
/// of the home, beside the rooms.
/// </summary>
sealed class HomeGarage(int places, int accent)
{
    /// <summary>
    /// A gate with its trim is 3.14 wide, so PlaceWidth leaves 0.26 between the frames of two
    /// neighbours. Aisle is added once to the width, on the side of +x.
    /// </summary>
    const float PlaceWidth = 3.4f, Aisle = 1.9f, Depth = 7.6f, Height = 3.1f, Thickness = 0.25f, GateWidth = 2.9f, GateHeight = 2.45f;

    /// <summary>
    /// Floor point at the centre of the garage. The shift of -20 along x is what keeps it apart
    /// from the rooms in the same scene.
    /// </summary>
    static readonly Vector3 middle = new(-20, 0, 0);

    /// <summary>Solids that stop players and the camera.</summary>
    readonly List<(Vector3 Center, Vector3 Size)> solids = [];

    /// <summary>
    /// Half of the inner width. Two places give (2 * 3.4 + 1.9) / 2 = 4.35.
    /// </summary>
    float Half => (places * PlaceWidth + Aisle) / 2;

    /// <summary>Place inside the door to the home.</summary>
    internal Vector3 HomeDoor => middle + new Vector3(Half - 0.5f, 0, -2.4f);

    /// <summary>Place inside the door to the street.</summary>
    internal Vector3 StreetDoor => middle + new Vector3(Half - Aisle / 2 + 0.05f, 0, Depth / 2 - 0.5f);

    /// <summary>Place where players arrive. They look along the aisle, so that the camera behind them has room.</summary>
    internal Vector3 Arrival => middle + new Vector3(Half - 1, 0, 0);

    /// <summary>
    /// Inner measures, without the thickness of walls and ceiling.
    /// </summary>
    internal Vector3 Size => new(2 * Half, Height, Depth);

    /// <summary>
    /// Halfway up the room and not on the floor, as Bounds.Around and Size describe a box about its
    /// centre.
    /// </summary>
    internal Vector3 Center => middle + Vector3.UnitY * Height / 2;

    internal Bounds Inside => Bounds.Around(Center, Size);

    /// <summary>
    /// One floor point for each vehicle in scene coordinates, worked out anew on each enumeration.
    /// </summary>
    internal IEnumerable<Vector3> Places => Enumerable.Range(0, places).Select(i => middle + new Vector3(XOf(i), 0, 0.35f));

    /// <summary>
    /// Gives the middle of a place relative to middle, counted from 0 at the wall opposite the
    /// aisle. With two places it gives -2.55 and 0.85. The 0.1 keeps the first line off the wall
    /// and leaves 1.8 of the aisle, which is why StreetDoor adds 0.05 to stay in its centre.
    /// </summary>
    float XOf(int place) => -Half + 0.1f + PlaceWidth * (place + 0.5f);

    /// <summary>
    /// Returns the field itself, and each call adds the solids again, so call it once for an
    /// instance.
    /// </summary>
    internal IReadOnlyList<(Vector3 Center, Vector3 Size)> Draw(Shaper s)
    {
        DrawFloor(s);
        DrawWalls(s);
        for (var i = 0; i < places; i++)
        {
            DrawGate(s, XOf(i));
            DrawLamp(s, XOf(i));
        }
        // The thin axis of the size tells DrawDoor which wall the door is on: thin in x for the
        // side wall, thin in z for the front.
        DrawDoor(s, new Vector3(Half, 0, HomeDoor.Z - middle.Z), new Vector3(0.06f, 2.1f, 1), Paints.Teal);
        DrawDoor(s, new Vector3(StreetDoor.X - middle.X, 0, Depth / 2), new Vector3(1, 2.1f, 0.06f), accent);
        DrawBench(s, XOf(0));
        DrawTyres(s, new Vector3(Half - 0.35f, 0, 0.9f));
        // With a single place, XOf(1) is 2.55 and the side wall stands at 2.65, so a shelf 2.2
        // wide would run through it.
        if (places > 1)
            DrawShelf(s, XOf(1));
        return solids;
    }

    /// <summary>Draws the concrete floor, with a line between two places and a number before each.</summary>
    void DrawFloor(Shaper s)
    {
        s.With(0xB9B4A8).Box(middle - Vector3.UnitY * 0.05f, new Vector3(2 * Half, 0.1f, Depth));
        // The solid is 1 thick with its top at floor level, and reaches 0.5 beyond the inner walls
        // on each side.
        Solid(new Vector3(0, -0.5f, 0), new Vector3(2 * Half + 1, 1, Depth + 1));
        // The loop runs to places inclusive, as n places need n + 1 lines. For two places they lie
        // at -4.25, -0.85 and 2.55.
        for (var i = 0; i <= places; i++)
            s.With(Paints.Marigold).Box(middle + new Vector3(XOf(i) - PlaceWidth / 2, 0.004f, 0.4f), new Vector3(0.09f, 0.008f, 5.6f));
        for (var i = 0; i < places; i++)
        {
            // The flat layers end at different heights, the panel at 0.006 and the lines at 0.008,
            // with the number at 0.012. At equal heights they would flicker where they overlap.
            s.With(0xA8A296).Box(middle + new Vector3(XOf(i), 0.003f, 0.3f), new Vector3(PlaceWidth - 0.5f, 0.006f, 5.3f));
            s.With(Paints.Cream).Letters($"{i + 1}", middle + new Vector3(XOf(i), 0.012f, -3f), Vector3.UnitX, Vector3.UnitZ, 0.6f);
        }
    }

    void DrawWalls(Shaper s)
    {
        const float stripe = 1.05f;
        // Each centre is moved out by half the thickness, so the inner faces lie exactly at Half,
        // Depth / 2 and Height, as Size promises.
        Wall(s, Paints.Trim, new Vector3(0, Height + Thickness / 2, 0),
            new Vector3(2 * (Half + Thickness), Thickness, Depth + 2 * Thickness));
        Wall(s, 0xEFE6D4, new Vector3(0, Height / 2, -(Depth + Thickness) / 2), new Vector3(2 * (Half + Thickness), Height, Thickness));
        Wall(s, 0xE4DAC6, new Vector3(0, Height / 2, (Depth + Thickness) / 2), new Vector3(2 * (Half + Thickness), Height, Thickness));
        foreach (var side in new[] { -1, 1 })
            Wall(s, 0xEAE0CD, new Vector3(side * (Half + Thickness / 2), Height / 2, 0),
                new Vector3(Thickness, Height, Depth + 2 * Thickness));
        // The lower part of the walls is painted, up to the height of a door handle.
        s.With(accent).Box(middle + new Vector3(0, stripe / 2, 0.01f - Depth / 2), new Vector3(2 * Half, stripe, 0.02f));
        // These boxes still use the accent paint set just before, so a With in between would
        // recolour them. The front wall gets no stripe.
        foreach (var side in new[] { -1, 1 })
            s.Box(middle + new Vector3(side * (Half - 0.01f), stripe / 2, 0), new Vector3(0.02f, stripe, Depth));
        // Its front is 0.005 further into the room than the stripe, so the edge stands out.
        s.With(Paints.Marigold).Box(middle + new Vector3(0, stripe + 0.03f, 0.015f - Depth / 2), new Vector3(2 * Half, 0.06f, 0.02f));
        // Beams that carry the ceiling.
        for (var i = 0; i <= places; i++)
            s.With(0x8A5F3C).Box(middle + new Vector3(XOf(i) - PlaceWidth / 2, Height - 0.1f, 0), new Vector3(0.14f, 0.2f, Depth));
    }

    /// <summary>Draws a gate of five boards; one of them has panes with daylight behind them.</summary>
    void DrawGate(Shaper s, float x)
    {
        const int boards = 5;
        // The gate is set just inside the front wall. Smaller z means further into the room, so
        // the boards, panes and handle get negative offsets.
        var foot = middle + new Vector3(x, 0, Depth / 2 - 0.03f);
        s.With(Paints.Trim).Box(foot + new Vector3(0, GateHeight / 2 + 0.05f, 0.015f),
            new Vector3(GateWidth + 0.24f, GateHeight + 0.2f, 0.04f), 0.012f);
        for (var i = 0; i < boards; i++)
        {
            // Boards share the gate's height at 0.49 each, and are drawn 0.025 lower to leave a
            // joint.
            var height = GateHeight / boards;
            var board = foot + new Vector3(0, (i + 0.5f) * height, -0.02f);
            s.With(i % 2 == 0 ? 0xF4ECDD : 0xEBE1CF).Box(board, new Vector3(GateWidth, height - 0.025f, 0.06f), 0.015f);
            // The test on i lets the loop run only for the fourth board from below, whose middle
            // is at 1.715, about eye height.
            for (var pane = 0; pane < 4 && i == 3; pane++)
                s.With(0xD9ECEF, SurfaceKind.Lamp)
                    .Box(board + new Vector3((pane - 1.5f) * 0.68f, 0, -0.03f), new Vector3(0.54f, 0.26f, 0.02f), 0.01f);
        }
        s.With(Paints.Metal, SurfaceKind.Metal).Box(foot + new Vector3(0, 0.62f, -0.08f), new Vector3(0.36f, 0.05f, 0.05f), 0.015f);
        // Each rail rises beside the gate and then bends back under the ceiling, through the three
        // points given.
        foreach (var side in new[] { -1, 1 })
            s.Tube(6, 0.025f, 0.025f, foot + new Vector3(side * (GateWidth / 2 + 0.06f), 0, -0.07f),
                foot + new Vector3(side * (GateWidth / 2 + 0.06f), GateHeight + 0.1f, -0.07f),
                foot + new Vector3(side * (GateWidth / 2 + 0.06f), GateHeight + 0.25f, -2.2f));
    }

    void DrawLamp(Shaper s, float x)
    {
        var lamp = middle + new Vector3(x, Height - 0.32f, 0);
        s.With(Paints.Coral).Box(lamp, new Vector3(0.26f, 0.07f, 2.6f), 0.02f);
        // The light strip is lower than its housing by 0.02; otherwise it would be hidden inside
        // it.
        s.With(Paints.LampLight, SurfaceKind.Lamp).Box(lamp - Vector3.UnitY * 0.04f, new Vector3(0.16f, 0.03f, 2.5f), 0.01f);
        // The wires are 0.32 long from the lamp's middle, the same distance by which the lamp
        // hangs under the ceiling. Change both together.
        foreach (var end in new[] { -1, 1 })
            s.With(Paints.Metal).Tube(5, 0.01f, 0.01f, lamp + new Vector3(0, 0.03f, end * 1), lamp + new Vector3(0, 0.32f, end * 1));
    }

    /// <summary>
    /// Draws a closed door. The foot is relative to middle, and the door must be on a side wall or
    /// on the front wall; for a wide x the room is taken to lie towards -z.
    /// </summary>
    void DrawDoor(Shaper s, Vector3 foot, Vector3 size, int color)
    {
        // Unit vector from the wall into the room: the sign of foot.X decides for a side wall.
        var inward = new Vector3(-MathF.Sign(foot.X) * (size.X < 0.5f ? 1 : 0), 0, size.X < 0.5f ? 0 : -1);
        var place = middle + foot + Vector3.UnitY * size.Y / 2;
        // The frame grows only along the wall and upwards, as the factor is zero in the direction
        // of inward. The side door's 0.06 by 2.1 by 1 becomes 0.06 by 2.18 by 1.16.
        s.With(Paints.Trim).Box(place + inward * 0.02f, size + (Vector3.One - Vector3.Abs(inward)) * new Vector3(0.16f, 0.08f, 0.16f),
            0.01f);
        s.With(color).Box(place + inward * 0.045f, size, 0.012f);
        // The cross product gives the direction along the wall, so the same 0.38 puts the knob
        // near one edge on either wall, at a height of 1.
        s.With(Paints.Marigold, SurfaceKind.Metal)
            .Lathe(place + inward * 0.12f + Vector3.Cross(Vector3.UnitY, inward) * 0.38f - Vector3.UnitY * 0.05f, 8, (0, -0.03f),
                (0.035f, 0), (0, 0.03f));
    }

    /// <summary>Draws a workbench at the back wall, with tools above it.</summary>
    void DrawBench(Shaper s, float x)
    {
        var bench = middle + new Vector3(x, 0, 0.36f - Depth / 2);
        s.With(0xC08D5E).Box(bench + new Vector3(0, 0.88f, 0), new Vector3(2.3f, 0.07f, 0.62f), 0.015f);
        foreach (var side in new[] { -1, 1 })
            s.With(0x4E6470, SurfaceKind.Metal).Box(bench + new Vector3(side * 0.82f, 0.43f, 0), new Vector3(0.56f, 0.84f, 0.54f), 0.015f);
        // The first three drawers belong to the left cabinet and the rest to the other; i % 3
        // stacks each group at 0.2, 0.45 and 0.7.
        for (var i = 0; i < 6; i++)
            s.With(i < 3 ? Paints.Coral : Paints.Marigold)
                .Box(bench + new Vector3(i < 3 ? -0.82f : 0.82f, 0.2f + i % 3 * 0.25f, 0.28f), new Vector3(0.5f, 0.21f, 0.03f), 0.008f);
        s.With(0x4A9C98, SurfaceKind.Metal).Box(bench + new Vector3(0.7f, 0.99f, 0.05f), new Vector3(0.22f, 0.15f, 0.3f), 0.03f);
        s.With(Paints.Coral).Box(bench + new Vector3(-0.5f, 1.02f, 0), new Vector3(0.44f, 0.2f, 0.24f), 0.02f);
        s.With(0x8A5F3C).Box(bench + new Vector3(0, 1.65f, -0.33f), new Vector3(2.3f, 0.95f, 0.03f), 0.01f);
        for (var i = 0; i < 7; i++)
        {
            var tool = bench + new Vector3((i - 3) * 0.3f, 1.72f, -0.29f);
            // Multiples of 5 modulo 7 give 0, 5, 3, 1, 6, 4, 2, so the seven tools get seven
            // different lengths from 0.2 to 0.47 in a mixed order.
            var length = 0.2f + i * 5 % 7 * 0.045f;
            s.With(Paints.Metal, SurfaceKind.Metal).Box(tool, new Vector3(0.035f, length, 0.02f), 0.005f);
            s.With(i % 2 == 0 ? Paints.Coral : Paints.Teal)
                .Box(tool - new Vector3(0, length / 2 + 0.07f, 0), new Vector3(0.05f, 0.15f, 0.035f), 0.012f);
            if (i % 3 == 1)
                s.With(Paints.Metal, SurfaceKind.Metal).Box(tool + new Vector3(0, length / 2, 0), new Vector3(0.14f, 0.05f, 0.03f), 0.008f);
        }
        // Solid adds middle itself, so it has to be taken off here.
        Solid(bench - middle + new Vector3(0, 0.5f, 0), new Vector3(2.3f, 1, 0.62f));
    }

    /// <summary>Draws a pile of four spare tyres by the wall.</summary>
    void DrawTyres(Shaper s, Vector3 foot)
    {
        for (var i = 0; i < 4; i++)
        {
            // Small shifts make the pile look uneven. The largest along x is 0.02, which still
            // leaves 0.005 between the tyre and the wall.
            var tyre = middle + foot + new Vector3(i % 2 * 0.02f, i * 0.2f, i % 3 * 0.015f);
            s.With(0x2E2C33).Lathe(tyre, 20, (0.19f, 0.01f), (0.29f, 0), (0.325f, 0.04f), (0.325f, 0.15f), (0.29f, 0.19f), (0.19f, 0.18f));
            s.With(0xB9CDD2, SurfaceKind.Metal).Lathe(tyre, 14, (0.19f, 0.05f), (0.19f, 0.15f), (0.05f, 0.13f), (0, 0.15f));
        }
        Solid(foot + new Vector3(0, 0.4f, 0), new Vector3(0.66f, 0.8f, 0.66f));
    }

    void DrawShelf(Shaper s, float x)
    {
        var shelf = middle + new Vector3(x, 0, 0.26f - Depth / 2);
        var random = Seeds.For(17, 35);
        foreach (var side in new[] { -1, 1 })
            s.With(0x4E6470, SurfaceKind.Metal).Box(shelf + new Vector3(side * 1.1f, 1, 0), new Vector3(0.05f, 2, 0.42f));
        for (var row = 0; row < 4; row++)
        {
            s.With(0xC08D5E).Box(shelf + new Vector3(0, 0.2f + row * 0.55f, 0), new Vector3(2.2f, 0.04f, 0.44f), 0.008f);
            // Fills a board from one end with boxes of random width. A new box may start only
            // before 0.7, and the position grows by at least 0.27 each time, so the loop ends.
            for (var at = -1f; at < 0.7f;)
            {
                // Width, height, colour and gap are drawn from one sequence in this order; another
                // draw in between would change all boxes that follow.
                var size = new Vector3(random.Between(0.24f, 0.5f), random.Between(0.16f, 0.36f), 0.32f);
                s.With(random.Pick(0xC9A06C, 0xB98F5C, Paints.Coral, Paints.Teal, Paints.Cream, Paints.Marigold))
                    .Box(shelf + new Vector3(at + size.X / 2, 0.22f + row * 0.55f + size.Y / 2, 0), size, 0.012f);
                at += size.X + random.Between(0.03f, 0.16f);
            }
        }
        Solid(shelf - middle + new Vector3(0, 1, 0), new Vector3(2.25f, 2, 0.46f));
    }

    /// <summary>
    /// Draws a box and makes the same box solid, so the visible wall and the barrier can't drift
    /// apart.
    /// </summary>
    void Wall(Shaper s, int color, Vector3 center, Vector3 size)
    {
        s.With(color).Box(middle + center, size);
        Solid(center, size);
    }

    /// <summary>
    /// Takes a centre relative to middle and stores it in scene coordinates.
    /// </summary>
    void Solid(Vector3 center, Vector3 size) => solids.Add((middle + center, size));
}
