/*
 * Builds forceable containers, and the parachute that carries one, from coloured boxes, tubes and
 * lathed surfaces. Each method adds its geometry to the caller's Shaper and keeps no state of its
 * own. Bodies stand on y = 0, centred in x and z, while lids and doors are drawn in their own
 * frame so that a caller can turn them about the hinge. A colour set by With stays in force until
 * the next With, so the order of calls decides what is painted how. A body and its lid repeat
 * their sizes in two methods without shared constants, so change them together.
 */
namespace City.Interaction;

/// <summary>Draws the containers that players force open. The origin of lids and doors is at their hinges.</summary>
static class Containers
{
    const int Board = 0xB98455, Dark = 0x8A5F3C, Steel = 0x6A737E;

    internal static void DrawCrate(Shaper s)
    {
        // Boxes take a centre and a full size. With deep = 0.27 the long walls are centred at
        // 0.255 and 0.03 thick, so their outer faces lie exactly at 0.27.
        const float half = 0.42f, deep = 0.27f, height = 0.5f;
        // Four walls and a floor, so that the inside is visible.
        for (var row = 0; row < 3; row++)
        {
            // Rows are centred at 0.085, 0.25 and 0.415. The step of 0.165 is 0.01 more than the
            // height of a board, which leaves a narrow gap between rows.
            var y = 0.085f + row * 0.165f;
            s.With(row % 2 == 0 ? Board : 0xAD7A4E);
            foreach (var side in new[] { -1, 1 })
                s.Box(new Vector3(0, y, side * (deep - 0.015f)), new Vector3(half * 2, 0.155f, 0.03f), 0.006f)
                    .Box(new Vector3(side * (half - 0.015f), y, 0), new Vector3(0.03f, 0.155f, deep * 2 - 0.06f), 0.006f);
        }
        s.With(Dark).Box(new Vector3(0, 0.03f, 0), new Vector3(half * 2 - 0.06f, 0.03f, deep * 2 - 0.06f));
        // The corner posts stand 0.008 further out than the walls, so they cover the ends of the
        // boards from both sides.
        foreach (var x in new[] { -1, 1 })
            foreach (var z in new[] { -1, 1 })
                s.Box(new Vector3(x * (half + 0.008f), height / 2, z * (deep + 0.008f)), new Vector3(0.06f, height, 0.06f), 0.008f);
        // The filling reaches from 0.04 to 0.14 and so starts just below the top of the floor at
        // 0.045, which leaves no gap under it.
        s.With(0xD9C08A).Box(new Vector3(0, 0.09f, 0), new Vector3(half * 2 - 0.1f, 0.1f, deep * 2 - 0.1f), 0.03f);
    }

    internal static void DrawCrateLid(Shaper s)
    {
        // The three boards cover z from 0.005 to 0.531, all in front of the hinge, and nearly
        // match the crate's depth of 0.54.
        for (var row = 0; row < 3; row++)
            s.With(row % 2 == 0 ? 0xC08D5E : Board)
                .Box(new Vector3(0, 0.022f, 0.09f + row * 0.178f), new Vector3(0.88f, 0.035f, 0.17f), 0.006f);
        foreach (var x in new[] { -0.3f, 0.3f })
            s.With(Dark).Box(new Vector3(x, 0.047f, 0.268f), new Vector3(0.07f, 0.02f, 0.5f), 0.004f);
        // The latch reaches from 0.045 down to -0.065, below the hinge line, so that it overlaps
        // the front of the crate when the lid is shut.
        s.With(Paints.Metal, SurfaceKind.Metal).Box(new Vector3(0, -0.01f, 0.545f), new Vector3(0.09f, 0.11f, 0.02f), 0.006f);
    }

    /// <summary>Draws the open box for guns and dropped supplies, with a bright band. Its lid is a separate part.</summary>
    internal static void DrawGunBox(Shaper s)
    {
        const float half = 0.54f, deep = 0.24f, height = 0.4f;
        s.With(0xC9CDD2);
        foreach (var side in new[] { -1, 1 })
            s.Box(new Vector3(0, height / 2, side * (deep - 0.015f)), new Vector3(half * 2, height, 0.03f), 0.008f)
                .Box(new Vector3(side * (half - 0.015f), height / 2, 0), new Vector3(0.03f, height, deep * 2 - 0.06f), 0.006f);
        s.With(0x3A414A).Box(new Vector3(0, 0.12f, 0), new Vector3(half * 2 - 0.06f, 0.04f, deep * 2 - 0.06f));
        // The band is 0.006 larger than the body in both directions, so it stands out 0.003 on
        // each side instead of sharing a plane with the walls.
        s.With(Paints.Marigold).Box(new Vector3(0, 0.2f, 0), new Vector3(half * 2 + 0.006f, 0.06f, deep * 2 + 0.006f), 0.008f);
    }

    internal static void DrawGunBoxLid(Shaper s)
    {
        // The lid starts 0.01 behind the hinge and ends at z = 0.49, a little more than the box's
        // depth of 0.48.
        s.With(0xDDE1E5).Box(new Vector3(0, 0.03f, 0.24f), new Vector3(1.1f, 0.06f, 0.5f), 0.014f);
        foreach (var x in new[] { -0.34f, 0.34f })
            s.With(Paints.Metal, SurfaceKind.Metal).Box(new Vector3(x, 0.005f, 0.485f), new Vector3(0.08f, 0.09f, 0.02f), 0.006f);
    }

    /// <summary>Draws the parachute above a box, with a line to each of its corners.</summary>
    internal static void DrawParachute(Shaper s)
    {
        // The canopy's profile points are radius and height above rim. The cream lining runs from
        // the middle outwards, the reverse of the coral shell, and lies 0.04 below it until both
        // meet at the rim.
        const float rim = 3.4f, wide = 1.5f;
        s.With(Paints.Coral).Lathe(new Vector3(0, rim, 0), 12, (wide, 0), (wide * 0.86f, 0.42f), (wide * 0.5f, 0.72f), (0, 0.82f))
            .With(Paints.Cream).Lathe(new Vector3(0, rim, 0), 12, (0, 0.78f), (wide * 0.5f, 0.68f), (wide * 0.86f, 0.38f), (wide, 0));
        // The lines start near the corners of the gun box, whose half sizes are 0.54 and 0.24.
        // Each ends at 1.05 in x and z, which is 1.485 from the axis and thus just within the
        // canopy's radius of 1.5.
        foreach (var x in new[] { -1, 1 })
            foreach (var z in new[] { -1, 1 })
                s.With(Paints.Cream).Tube(4, 0.008f, 0.008f, new Vector3(x * 0.5f, 0.44f, z * 0.22f),
                    new Vector3(x * wide * 0.7f, rim, z * wide * 0.7f));
    }

    internal static void DrawToolBox(Shaper s)
    {
        const float half = 0.32f, deep = 0.17f, height = 0.3f;
        s.With(Paints.Coral);
        foreach (var side in new[] { -1, 1 })
            s.Box(new Vector3(0, height / 2, side * (deep - 0.01f)), new Vector3(half * 2, height, 0.02f), 0.006f)
                .Box(new Vector3(side * (half - 0.01f), height / 2, 0), new Vector3(0.02f, height, deep * 2 - 0.04f));
        // The inner floor is raised, with its top at 0.11. The tools lie at 0.13 with radii up to
        // 0.02, so they rest on it without sinking in.
        s.With(0x4A1D16).Box(new Vector3(0, 0.1f, 0), new Vector3(half * 2 - 0.04f, 0.02f, deep * 2 - 0.04f));
        s.With(Steel, SurfaceKind.Metal).Tube(6, 0.016f, 0.016f, new Vector3(-0.22f, 0.13f, 0.02f), new Vector3(0.2f, 0.13f, -0.05f))
            .Tube(6, 0.012f, 0.02f, new Vector3(-0.18f, 0.13f, -0.08f), new Vector3(0.16f, 0.13f, 0.08f));
    }

    internal static void DrawToolBoxLid(Shaper s)
    {
        s.With(Paints.Coral).Box(new Vector3(0, 0.035f, 0.17f), new Vector3(0.66f, 0.07f, 0.36f), 0.02f);
        s.With(Paints.Metal, SurfaceKind.Metal).Tube(6, 0.012f, 0.012f, new Vector3(-0.12f, 0.06f, 0.17f), new Vector3(-0.1f, 0.12f, 0.17f),
            new Vector3(0.1f, 0.12f, 0.17f), new Vector3(0.12f, 0.06f, 0.17f));
        // The clasps have no With of their own and take the metal of the handle above. They reach
        // down to -0.03, over the front of the box.
        foreach (var x in new[] { -0.2f, 0.2f })
            s.Box(new Vector3(x, 0.01f, 0.355f), new Vector3(0.05f, 0.08f, 0.015f), 0.004f);
    }

    internal static void DrawSafe(Shaper s)
    {
        // No wall is drawn at +z. The opening left there is 0.5 wide and 0.6 high, and
        // DrawSafeDoor covers it with a door of 0.54 by 0.62.
        const float half = 0.3f, deep = 0.27f, height = 0.7f, wall = 0.05f;
        s.With(Steel, SurfaceKind.Metal);
        foreach (var side in new[] { -1, 1 })
            s.Box(new Vector3(side * (half - wall / 2), height / 2, 0), new Vector3(wall, height, deep * 2), 0.012f);
        s.Box(new Vector3(0, wall / 2, 0), new Vector3(half * 2, wall, deep * 2), 0.012f)
            .Box(new Vector3(0, height - wall / 2, 0), new Vector3(half * 2, wall, deep * 2), 0.012f)
            .Box(new Vector3(0, height / 2, -deep + wall / 2), new Vector3(half * 2, height, wall));
        s.With(0x3A414A).Box(new Vector3(0, 0.36f, -0.02f), new Vector3(half * 2 - 0.1f, 0.02f, deep * 2 - 0.1f));
        s.With(Paints.Marigold, SurfaceKind.Metal).Box(new Vector3(-0.08f, 0.09f, 0), new Vector3(0.16f, 0.07f, 0.09f), 0.01f)
            .Box(new Vector3(0.1f, 0.09f, 0.02f), new Vector3(0.16f, 0.07f, 0.09f), 0.01f);
    }

    internal static void DrawSafeDoor(Shaper s)
    {
        // The hinge is the door's left edge at half its height, so the door spans x from 0 to 0.54
        // and y from -0.31 to 0.31. Unlike a lid, it must be placed at the middle of the opening.
        s.With(0x7C8692, SurfaceKind.Metal).Box(new Vector3(0.27f, 0, 0.012f), new Vector3(0.54f, 0.62f, 0.05f), 0.014f);
        s.With(Paints.Metal, SurfaceKind.Metal).Box(new Vector3(0.34f, 0.06f, 0.05f), new Vector3(0.13f, 0.13f, 0.03f), 0.03f)
            .Box(new Vector3(0.34f, -0.14f, 0.06f), new Vector3(0.2f, 0.03f, 0.03f), 0.012f);
        s.With(Paints.Trim).Box(new Vector3(0.34f, 0.1f, 0.068f), new Vector3(0.012f, 0.04f, 0.004f));
    }

    /// <summary>Draws a waste container on wheels, with its lid open.</summary>
    internal static void DrawContainer(Shaper s)
    {
        // The walls begin at foot, and the wheels below are exactly 0.16 high to fill that gap.
        // Only the body is drawn here; DrawContainerLid supplies the lid.
        const float half = 0.72f, deep = 0.46f, foot = 0.16f, height = 1.15f;
        s.With(0x3E7D5A);
        foreach (var side in new[] { -1, 1 })
            s.Box(new Vector3(0, (foot + height) / 2, side * (deep - 0.02f)), new Vector3(half * 2, height - foot, 0.05f), 0.012f)
                .Box(new Vector3(side * (half - 0.02f), (foot + height) / 2, 0),
                    new Vector3(0.05f, height - foot, deep * 2 - 0.06f), 0.012f);
        s.With(0x2F6145).Box(new Vector3(0, foot + 0.03f, 0), new Vector3(half * 2 - 0.06f, 0.05f, deep * 2 - 0.06f));
        s.With(0x4B8F69);
        foreach (var x in new[] { -0.36f, 0, 0.36f })
            s.Box(new Vector3(x, 0.66f, deep + 0.01f), new Vector3(0.07f, 0.8f, 0.03f), 0.008f);
        s.With(Paints.Metal);
        foreach (var x in new[] { -0.55f, 0.55f })
            foreach (var z in new[] { -0.32f, 0.32f })
                s.Box(new Vector3(x, 0.08f, z), new Vector3(0.06f, 0.16f, 0.16f), 0.03f);
    }

    /// <summary>Draws the closed lid, from its hinge on.</summary>
    internal static void DrawContainerLid(Shaper s) =>
        s.With(0x2F6145).Box(new Vector3(0, 0.025f, 0.48f), new Vector3(1.48f, 0.05f, 0.98f), 0.015f);

    internal static void DrawBox(Shaper s)
    {
        // This box is solid and has no separate lid. Tape and label stand out 0.004 from its faces
        // so that they stay visible.
        s.With(0xC99B63).Box(new Vector3(0, 0.22f, 0), new Vector3(0.5f, 0.44f, 0.44f), 0.01f);
        s.With(0xE3C791).Box(new Vector3(0, 0.441f, 0), new Vector3(0.51f, 0.006f, 0.07f))
            .Box(new Vector3(0, 0.36f, 0.221f), new Vector3(0.07f, 0.16f, 0.006f));
        s.With(Paints.Coral).Box(new Vector3(0.14f, 0.13f, 0.221f), new Vector3(0.1f, 0.1f, 0.006f));
    }
}
