/*
 * Builds the meshes of a hangar and a windsock from simple shapes, and works out the line of the
 * runway. The table All ties each drawing method to its solid and its surface. The drawing methods
 * keep no state of their own: they add shapes to the Shaper they are given, with fewer steps when
 * the detail is low.
 */
namespace City.Props;

/// <summary>Draws the buildings and things of the airfield.</summary>
static class Airfield
{
    internal static readonly Prop[] All =
    [
        new("Hangar", DrawHangar, Solid.Whole, SurfaceTags.Metal, 60, 150, 600),
        new("Windsock", DrawWindsock, Solid.Post(0.12f, 3.4f), SurfaceTags.Metal, 60, 250),
    ];

    /// <summary>Returns both ends of the way over the airfield, which leads from one aeroplane to the other.</summary>
    internal static Vector2[] RunwayOf(Block block)
    {
        var (along, side) = block.LongestSide;
        // The line is shifted by 8 from the middle of the block, against the side vector. With an
        // along vector of length 1, its ends are 144 apart.
        var middle = block.Middle - side * 8;
        return [middle - along * 72, middle + along * 72];
    }

    /// <summary>Draws a hangar with a round roof and wide doors that face z. Slot 1 is the colour of the doors.</summary>
    static void DrawHangar(Shaper s, Detail detail)
    {
        const float half = 9, deep = 7, wall = 3, rise = 4;
        var steps = detail == Detail.Far ? 6 : 12;
        s.With(Paints.Cream);
        foreach (var side in new[] { -half, half })
            s.Box(new Vector3(side, wall / 2, 0), new Vector3(0.4f, wall, deep * 2), open: true);
        // Returns a point on the half ellipse of the roof: i = 0 gives (-9, 3), the top of one
        // wall, half of the steps gives the ridge (0, 7), and the last step (9, 3).
        Vector2 Arch(int i)
        {
            var (sin, cos) = MathF.SinCos(MathF.PI * i / steps);
            return new Vector2(-cos * half, wall + sin * rise);
        }
        for (var i = 0; i < steps; i++)
        {
            var (a, b) = (Arch(i), Arch(i + 1));
            // The factor 1.02 lifts the roof slightly off the gables, and the extra 0.4 lets it
            // overhang at both ends.
            s.With(i % 2 == 0 ? 0xA9B4B8 : 0xB7C1C4).Sheet(new Vector3(a * 1.02f, -deep - 0.4f), new Vector3(b * 1.02f, -deep - 0.4f),
                new Vector3(b * 1.02f, deep + 0.4f), new Vector3(a * 1.02f, deep + 0.4f));
            s.With(Paints.Cream).Triangle(new Vector3(0, wall, deep), new Vector3(b, deep), new Vector3(a, deep))
                .Triangle(new Vector3(0, wall, -deep), new Vector3(a, -deep), new Vector3(b, -deep));
        }
        s.Quad(new Vector3(-half, 0, -deep), new Vector3(-half, wall, -deep), new Vector3(half, wall, -deep), new Vector3(half, 0, -deep),
            0.85f);
        // Six panels, 3 apart and 2.96 wide, fill the front from wall to wall. Every second one
        // stands 0.12 further out, which is the thickness of a panel, as if they slid past each
        // other.
        for (var i = 0; i < 6; i++)
            s.With(new Color32(255, 255, 255), slot: 1)
                .Box(new Vector3((i - 2.5f) * 3, 1.9f, deep - 0.1f + i % 2 * 0.12f), new Vector3(2.96f, 3.8f, 0.12f), open: true);
        if (detail < Detail.Far)
            s.With(Paints.Metal).Letters("AIR TAXI", new Vector3(0, 5, deep + 0.03f), -Vector3.UnitX, Vector3.UnitY, 0.9f);
    }

    static void DrawWindsock(Shaper s, Detail detail)
    {
        var sides = detail == Detail.Near ? 10 : 5;
        s.With(Paints.Trim).Lathe(default, sides, (0.09f, 0), (0.05f, 5.2f), (0, 5.2f));
        // Each ring starts where the one before ends: the first narrows from 0.34 to 0.295 and
        // reaches z = 0.6, where the second begins.
        for (var i = 0; i < 5; i++)
            s.With(i % 2 == 0 ? Paints.Coral : Paints.Trim).Tube(sides, 0.34f - i * 0.045f, 0.295f - i * 0.045f,
                new Vector3(0, 5 - i * 0.05f, 0.1f + i * 0.5f), new Vector3(0, 4.95f - i * 0.05f, 0.6f + i * 0.5f));
    }
}
