/*
 * Places and draws a petrol station made of separate props. At turns a middle and a heading into
 * things that refer to Parts by name, and the draw methods model each part around its own origin,
 * with the front at +z. The roof and the pumps are drawn apart but share measures, such as the 2.6
 * m from the middle to an island, which must change together.
 */
namespace City.Props;

/// <summary>
/// Draws a petrol station: a roof above two islands of pumps, and a shop behind it. Its parts are things of their own, so that cars can
/// drive through.
/// </summary>
static class PetrolStation
{
    /// <summary>Radius in metres around the middle of the roof that must be free.</summary>
    internal const float Reach = 11;

    /// <summary>
    /// The names are repeated as plain strings in At, so rename them in both places. The roof has
    /// no collider, because a single box around it would also block the lanes below.
    /// </summary>
    internal static readonly Prop[] Parts =
    [
        new("StationRoof", DrawRoof, null, null, 60, 140, 400),
        new("Pump", DrawPump, Solid.Whole, SurfaceTags.Metal, 25, 90),
        new("StationShop", DrawShop, Solid.Whole, null, 45, 120, 400),
        new("StationSign", DrawSign, Solid.Whole, SurfaceTags.Metal, 40, 250),
    ];

    internal static IEnumerable<Thing> At(Vector3 middle, Vector2 heading)
    {
        var turn = Thing.TurnTo(heading);
        yield return new Thing("StationRoof", middle, turn);
        yield return new Thing("Pump", Place(-2.6f, 0), turn);
        yield return new Thing("Pump", Place(2.6f, 0), turn);
        yield return new Thing("StationShop", Place(0, -8.2f), turn);
        yield return new Thing("StationSign", Place(7, 6), turn);

        // Heading must have length 1, or the distances stretch with it. Its X and Y stand for the
        // world's x and z. For (0, 1) the sign at (7, 6) lands at x + 7, z + 6; for (1, 0) it
        // lands at x + 6, z - 7, which matches the turn from TurnTo.
        Vector3 Place(float right, float ahead) =>
            middle + new Vector3(heading.Y * right + heading.X * ahead, 0, -heading.X * right + heading.Y * ahead);
    }

    static void DrawRoof(Shaper s, Detail detail)
    {
        var round = detail == Detail.Near ? 0.12f : 0;
        s.With(Paints.Trim).Box(new Vector3(0, 4.75f, 0), new Vector3(11, 0.5f, 8), round);
        s.With(Paints.Coral, glow: 90).Box(new Vector3(0, 4.75f, 0), new Vector3(11.2f, 0.22f, 8.2f));
        s.With(Paints.LampLight, SurfaceKind.Lamp);
        // The lamps hang above the pumps, which At puts at the same 2.6 to each side. The posts
        // below stand at z = 2.2, beyond the ends of the islands at 1.7.
        foreach (var x in new[] { -2.6f, 2.6f })
            s.Box(new Vector3(x, 4.48f, 0), new Vector3(0.5f, 0.06f, 5));
        s.With(Paints.Metal);
        foreach (var x in new[] { -2.6f, 2.6f })
            foreach (var z in new[] { -2.2f, 2.2f })
                s.Box(new Vector3(x, 2.25f, z), new Vector3(0.22f, 4.5f, 0.22f), open: true);
        // The letters sit 0.02 in front of the coloured band, whose face is at 4.1. Their line
        // runs towards -x, which is to the right for a reader who looks at the front from +z.
        if (detail == Detail.Near)
            s.With(Paints.Trim, glow: 220).Letters("FUEL", new Vector3(0, 4.75f, 4.12f), -Vector3.UnitX, Vector3.UnitY, 0.12f);
    }

    /// <summary>Draws the price sign, which is legible from both sides.</summary>
    static void DrawSign(Shaper s, Detail detail)
    {
        s.With(Paints.Metal).Box(new Vector3(0, 1, 0), new Vector3(0.3f, 2, 0.2f), open: true);
        s.With(Paints.Coral, glow: 90).Box(new Vector3(0, 3.9f, 0), new Vector3(2, 3.8f, 0.3f), detail == Detail.Near ? 0.06f : 0);
        foreach (var way in new[] { -1, 1 })
        {
            // Text direction and offset change sign together, so the back reads correctly too
            // instead of in mirror writing. The offset of 0.16 clears the panel's face at 0.15.
            var right = -Vector3.UnitX * way;
            var away = 0.16f * way;
            s.With(Paints.Trim, glow: 220).Letters("FUEL", new Vector3(0, 5.2f, away), right, Vector3.UnitY, 0.5f);
            s.Letters("1.49", new Vector3(0, 4.1f, away), right, Vector3.UnitY, 0.36f)
                .Letters("1.62", new Vector3(0, 3.3f, away), right, Vector3.UnitY, 0.36f);
        }
    }

    static void DrawPump(Shaper s, Detail detail)
    {
        var round = detail == Detail.Near ? 0.06f : 0;
        s.With(0xCDBBA0).Box(new Vector3(0, 0.08f, 0), new Vector3(1, 0.16f, 3.4f), round, open: true);
        foreach (var z in new[] { -0.9f, 0.9f })
        {
            s.With(Paints.Coral).Box(new Vector3(0, 0.95f, z), new Vector3(0.55f, 1.6f, 0.8f), round);
            // The screen is 0.03 wider than the pump's body, so one box shows on both of its
            // sides.
            s.With(0x2C3038).Box(new Vector3(0, 1.3f, z), new Vector3(0.58f, 0.4f, 0.55f));
            if (detail == Detail.Near)
                s.With(Paints.Metal).Tube(5, 0.03f, 0.03f, new Vector3(0.28f, 1, z + 0.45f), new Vector3(0.42f, 0.45f, z + 0.5f),
                    new Vector3(0.3f, 0.9f, z + 0.3f));
        }
    }

    static void DrawShop(Shaper s, Detail detail)
    {
        var round = detail == Detail.Near ? 0.08f : 0;
        s.With(Paints.Trim).Box(new Vector3(0, 1.7f, 0), new Vector3(8, 3.4f, 4), round, open: true);
        s.With(Paints.Coral).Box(new Vector3(0, 3.55f, 0), new Vector3(8.4f, 0.35f, 4.4f), round);
        s.With(0xFFE2A8, SurfaceKind.Glass, glow: 120).Box(new Vector3(-1.1f, 1.55f, 2), new Vector3(4.8f, 1.7f, 0.06f));
        s.With(Paints.Teal).Box(new Vector3(2.7f, 1.15f, 2), new Vector3(1.2f, 2.3f, 0.08f));
        if (detail == Detail.Near)
            s.With(Paints.Trim, SurfaceKind.Sign, glow: 220)
                .Letters("SHOP", new Vector3(0, 3.55f, 2.22f), -Vector3.UnitX, Vector3.UnitY, 0.045f);
    }
}
