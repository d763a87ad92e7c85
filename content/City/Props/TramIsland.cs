/*
 * Models a tram stop's platform and the collider of its slab, both measured from TramStop and
 * Furnishing so that they follow changes there. The origin is on the ground in the middle of the
 * slab, and whatever stands on the slab starts at the height of the kerb.
 */
namespace City.Props;

/// <summary>Draws the platform of a tram stop. The rails are at its left, and the traffic drives along z.</summary>
static class TramIsland
{
    /// <summary>Collider of the slab. The sign has none.</summary>
    internal static readonly Solid Solid = new(new Vector3(0, Furnishing.KerbHeight / 2, 0),
        new Vector3(TramStop.Width, Furnishing.KerbHeight, TramStop.Length));

    /// <summary>
    /// Static fields are set in the order of the text, so Solid must stay above this line;
    /// otherwise the prop would get its default value as collider.
    /// </summary>
    internal static readonly Prop Prop = new("TramIsland", Draw, Solid, null, 30, 160);

    static void Draw(Shaper s, Detail detail)
    {
        const float half = TramStop.Width / 2, end = TramStop.Length / 2, height = Furnishing.KerbHeight;
        s.With(Paints.Kerb).Box(new Vector3(0, height / 2, 0), Solid.Size, detail == Detail.Near ? 0.03f : 0, open: true);
        // The paving lies 4 mm above the slab and the yellow strip 6 mm, because faces in the same
        // plane would flicker.
        s.With(Paints.Pavement)
            .Floor(new Vector3(-half + 0.3f, height + 0.004f, -end + 0.2f), new Vector3(-half + 0.3f, height + 0.004f, end - 0.2f),
            new Vector3(half - 0.12f, height + 0.004f, end - 0.2f), new Vector3(half - 0.12f, height + 0.004f, -end + 0.2f));
        s.With(Paints.Marigold)
            .Floor(new Vector3(-half + 0.14f, height + 0.006f, -end + 0.2f), new Vector3(-half + 0.14f, height + 0.006f, end - 0.2f),
            new Vector3(-half + 0.24f, height + 0.006f, end - 0.2f), new Vector3(-half + 0.24f, height + 0.006f, -end + 0.2f));
        var sides = detail == Detail.Near ? 8 : 4;
        foreach (var z in new[] { -end + 0.35f, end - 0.35f })
            s.With(Paints.Metal).Lathe(new Vector3(0, height, z), sides, (0.09f, 0), (0.09f, 0.7f))
                .With(Paints.Marigold, glow: 60)
                .Lathe(new Vector3(0, height, z), sides, (0.09f, 0.7f), (0.09f, 0.9f), (0.05f, 0.96f), (0, 0.97f));
        var pole = new Vector3(half - 0.22f, height, 4.5f);
        s.With(Paints.Metal).Lathe(pole, sides, (0.05f, 0), (0.05f, 2.9f), (0, 2.92f));
        s.With(Paints.Teal).Box(pole + new Vector3(-0.32f, 2.55f, 0), new Vector3(0.6f, 0.6f, 0.06f), detail == Detail.Near ? 0.02f : 0);
        // The panel is 0.06 thick, so letters at 0.034 lie just outside its faces, and the
        // direction of the text turns with the side.
        if (detail == Detail.Near)
            foreach (var way in new[] { -1, 1 })
                s.With(Paints.Trim, glow: 200)
                    .Letters("TRAM", pole + new Vector3(-0.32f, 2.55f, way * 0.034f), new Vector3(-way, 0, 0), Vector3.UnitY, 0.15f);
    }
}
