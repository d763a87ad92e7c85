/*
 * Builds the meshes of street decorations and offers them as props with their colliders and level
 * distances. The Shaper carries state from call to call: With sets the paint, and Sway gives the
 * shapes added while it is set an amount of movement by place. A method must therefore set Sway
 * before the cloth and clear it before anything that stands still.
 */
namespace City.Props;

/// <summary>Draws decorations: flags above streets, the fountain of the plaza and its market stalls.</summary>
static class Ornaments
{
    /// <summary>
    /// Flags have a single distance, so DrawFlags ignores the detail. The other two get a box
    /// around their Middle mesh as collider, which for the stall includes the awning.
    /// </summary>
    internal static readonly Prop Flags = new("Flags", DrawFlags, null, null, 150);
    internal static readonly Prop Fountain = new("Fountain", DrawFountain, Solid.Whole, null, 50, 250);
    internal static readonly Prop Stall = new("Stall", DrawStall, Solid.Whole, SurfaceTags.Wood, 25, 70, 200);

    /// <summary>Distance in metres from the middle of a street to the walls between which flags hang.</summary>
    internal const float FlagReach = Road.LaneWidth + 2.4f + Parcels.Pavement;

    internal const float FlagHeight = 7.2f;

    /// <summary>Draws a string of flags between the houses of a narrow street, across z.</summary>
    static void DrawFlags(Shaper s, Detail detail)
    {
        const int count = 16;
        const float sag = 1.3f;
        // The string is a parabola in t from 0 to 1: at both ends it is at FlagHeight, and at t =
        // 0.5 it hangs 1.3 lower, at 5.9.
        Vector3 At(float t) => new((t * 2 - 1) * FlagReach, FlagHeight - sag * (1 - (t * 2 - 1) * (t * 2 - 1)), 0);
        for (var i = 0; i < count; i++)
        {
            var (a, b) = (At((i + 0.12f) / count), At((i + 0.88f) / count));
            var tip = (a + b) / 2 - new Vector3(0, 0.85f, 0);
            // The sway grows with the distance below corner a, so the flag stays fixed to the
            // string while its tip moves most. It is cleared before the string is drawn, which has
            // to stay still.
            s.Sway = place => (a.Y - place.Y) * 0.2f;
            s.With(Paints.Flags[i % 4], glow: 60).Triangle(a, b, tip).Triangle(b, a, tip);
            s.Sway = null;
            var from = At((float)i / count);
            var to = At((i + 1f) / count);
            var thick = new Vector3(0, 0.025f, 0);
            s.With(Paints.Metal).Sheet(from - thick, from + thick, to + thick, to - thick);
        }
    }

    static void DrawFountain(Shaper s, Detail detail)
    {
        var sides = detail == Detail.Near ? 24 : 12;
        s.With(0xE4D8C4).Lathe(default, sides, (5, 0), (5, 0.5f), (4.6f, 0.55f), (4.5f, 0.3f));
        // The water reaches slightly into the basin's wall, whose inner side has a radius of about
        // 4.53 at this height, so no gap shows at the edge.
        s.With(0x7FB9C4, SurfaceKind.Water).Lathe(default, sides, (4.55f, 0.38f), (0, 0.38f));
        s.With(0xE4D8C4).Lathe(default, sides / 2, (0.7f, 0.3f), (0.45f, 0.9f), (0.4f, 1.7f), (1.9f, 2.0f), (2, 2.15f), (0.2f, 2.05f));
        s.With(Paints.Coral).Lathe(default, sides / 2, (0.2f, 2), (0.25f, 2.8f), (0.5f, 3.1f), (0.3f, 3.5f), (0, 3.7f));
    }

    /// <summary>
    /// Draws a market stall with fruit and flowers under an awning. Customers stand at +z. Slot 1 is the colour of the awning's stripes.
    /// </summary>
    static void DrawStall(Shaper s, Detail detail)
    {
        const float half = 1.5f, front = 0.95f, back = -0.75f;
        var round = detail == Detail.Near ? 0.03f : 0;
        s.With(Paints.Wood).Box(new Vector3(0, 0.42f, 0.25f), new Vector3(half * 2 - 0.2f, 0.84f, 0.9f), round, open: true);
        if (detail < Detail.Far)
            foreach (var x in new[] { -half, half })
                s.Box(new Vector3(x, 1.15f, front), new Vector3(0.08f, 2.3f, 0.08f), open: true)
                    .Box(new Vector3(x, 1.3f, back), new Vector3(0.08f, 2.6f, 0.08f), open: true);
        const int stripes = 7;
        // Cloth above 2.3 stays still. The front edge at 2.2 gets 0.008 in both the roof and the
        // hanging strip, so they move together and don't tear apart; the strip's lower edge gets
        // 0.024.
        s.Sway = static place => Math.Max(2.3f - place.Y, 0) * 0.08f;
        for (var i = 0; i < stripes; i++)
        {
            var from = -half - 0.15f + (half * 2 + 0.3f) * i / stripes;
            var to = -half - 0.15f + (half * 2 + 0.3f) * (i + 1) / stripes;
            if (i % 2 == 0)
                s.With(new Color32(255, 255, 255), slot: 1);
            else
                s.With(Paints.Trim);
            s.Sheet(new Vector3(from, 2.2f, front + 0.3f), new Vector3(to, 2.2f, front + 0.3f), new Vector3(to, 2.7f, back),
                new Vector3(from, 2.7f, back));
            s.Sheet(new Vector3(from, 2.0f, front + 0.3f), new Vector3(to, 2.0f, front + 0.3f), new Vector3(to, 2.2f, front + 0.3f),
                new Vector3(from, 2.2f, front + 0.3f));
        }
        s.Sway = null;
        if (detail == Detail.Far)
            return;
        int[] goods = [Paints.Coral, Paints.Marigold, 0x8DB44E, 0xF08A4B, 0xB0587C];
        for (var i = 0; i < goods.Length; i++)
        {
            // Subtracting 2 centres five crates, from -1.08 to 1.08. It must change with the
            // number of goods.
            var x = (i - 2) * 0.54f;
            s.With(0xC99A66).Box(new Vector3(x, 0.92f, 0.28f), new Vector3(0.48f, 0.16f, 0.7f), open: true);
            s.With(goods[i]);
            if (detail == Detail.Middle)
                s.Box(new Vector3(x, 1.02f, 0.28f), new Vector3(0.42f, 0.1f, 0.62f), open: true);
            else
                foreach (var (dx, dz) in new[]
                    { (-0.11f, -0.2f), (0.11f, -0.2f), (-0.11f, 0.02f), (0.11f, 0.02f), (-0.11f, 0.23f), (0.11f, 0.23f) })
                    s.Lathe(new Vector3(x + dx, 0.98f, 0.28f + dz), 6, (0.1f, 0), (0.1f, 0.07f), (0, 0.14f));
        }
    }
}
