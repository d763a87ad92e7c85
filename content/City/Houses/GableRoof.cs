/*
 * Builds the roof in the coordinates of the house: x runs along the street, the front wall lies at
 * z = 0 and the back wall at -depth. Draw adds the gables, both slopes, the chimney and the
 * dormers to the shared shaper, and leaves out parts as the detail gets coarser. The random
 * numbers are taken in a fixed order, outside the checks for finer detail, so that equally seeded
 * generators give the same colours and places at each level.
 */
namespace City.Houses;

/// <summary>Draws a roof of two slopes with dormers and a chimney. Its ridge runs along the street.</summary>
sealed class GableRoof(Shaper shaper, Detail detail, HouseDesign design, Random random)
{
    internal void Draw(float top)
    {
        const float overhang = 0.4f, thickness = 0.22f;
        var half = design.Width / 2;
        var depth = design.Style.Depth;
        var rise = depth * 0.36f;
        var slope = rise / (depth / 2);
        // One colour is listed twice, which doubles its share in an even pick.
        var tiles = random.Pick(0xC96A4A, 0xB5543E, 0x6A6F7C, 0xC96A4A);
        // Carries the slope on past the wall: with a depth of 10 m the slope is 0.72, so the eave
        // lies 0.288 m lower, plus the 0.05 m by which the tiles clear the gables.
        var eave = top - overhang * slope + 0.05f;
        var ridge = top + rise + 0.05f;
        var overLeft = design.LeftIsOpen ? 0.25f : 0;
        var overRight = design.RightIsOpen ? 0.25f : 0;

        shaper.With(new Color32(255, 255, 255), slot: 1);
        // The two gables list their corners in opposite order, so that each faces outwards.
        shaper.Triangle(new Vector3(half, top, 0), new Vector3(half, top, -depth), new Vector3(half, top + rise, -depth / 2));
        shaper.Triangle(new Vector3(-half, top, -depth), new Vector3(-half, top, 0), new Vector3(-half, top + rise, -depth / 2));

        foreach (var (x, isOpen) in new[] { (half, design.LeftIsOpen), (-half, design.RightIsOpen) })
            if (isOpen && detail <= Detail.Middle)
                DrawAtticWindow(Side.At(new Vector3(x, top + 0.5f, -depth / 2), new Vector3(MathF.Sign(x), 0, 0), 1.1f));

        var front = Side.At(default, Vector3.UnitZ, design.Width);
        var back = Side.At(new Vector3(0, 0, -depth), -Vector3.UnitZ, design.Width);
        // Seen from behind, left and right change places, so the back slope swaps the two
        // overhangs.
        foreach (var (side, u0, u1) in new[] { (front, -overLeft, design.Width + overRight), (back, -overRight, design.Width + overLeft) })
        {
            var (a, b, c, d) = (side[u0, eave, overhang], side[u0, ridge, -depth / 2], side[u1, ridge, -depth / 2],
                side[u1, eave, overhang]);
            var down = new Vector3(0, -thickness, 0);
            shaper.With(tiles).Quad(a, b, c, d, 0.9f);
            shaper.With(Paints.Trim).Quad(a + down, a, d, d + down);
            if (detail <= Detail.Middle)
                shaper.Quad(b + down, b, a, a + down).Quad(d + down, d, c, c + down).With(0xC9B79C)
                    .Quad(d + down, c + down, b + down, a + down);
        }
        if (detail > Detail.Far)
            return;
        var chimney = new Vector3(half * random.Pick(-0.6f, 0.6f), ridge, -depth / 2 - 0.8f);
        shaper.With(0xB9674E).Box(chimney, new Vector3(0.8f, 2.4f, 0.7f), open: true);
        if (detail <= Detail.Middle)
            shaper.With(Paints.Trim).Box(chimney + new Vector3(0, 1.25f, 0), new Vector3(0.95f, 0.16f, 0.85f));
        DrawDormers(top, slope, tiles);
    }

    void DrawAtticWindow(in Side side)
    {
        const float height = 1.5f, frame = 0.1f;
        shaper.With(Paints.Trim).Ledge(side, 0, 0, side.Width, height, 0, 0.05f);
        // The glow comes from the variant, not from random: these windows are skipped at coarse
        // detail, and a number taken here would shift the later ones.
        shaper.With(Paints.Glass, SurfaceKind.Glass, glow: (byte)(60 + design.Variant * 70))
            .Rect(side, frame, frame, side.Width - frame, height - frame, 0.06f);
        shaper.With(Paints.Trim).Rect(side, side.Width / 2 - 0.03f, frame, side.Width / 2 + 0.03f, height - frame, 0.075f);
    }

    void DrawDormers(float top, float slope, int tiles)
    {
        var count = design.Width > 10 ? 2 : 1;
        for (var i = 0; i < count; i++)
        {
            const float width = 1.5f, height = 1.5f, back = 1.3f;
            // Spreads the dormers evenly: on 12 m they stand at -3 and 3. Height and setback both
            // use half of back, which puts the foot of the face right on the slope.
            var face = Side.At(new Vector3((i + 0.5f) / count * design.Width - design.Width / 2, top + back * slope * 0.5f, -back * 0.5f),
                Vector3.UnitZ, width);
            // The distance back at which the main slope has risen 1.7 m above the foot, so the
            // dormer's roof, ending at 1.6 m, runs into the tiles without a gap. At a slope of
            // 0.72 that is about 2.36 m.
            var reach = -(height + 0.2f) / slope;
            shaper.With(new Color32(255, 255, 255), slot: 1).Rect(face, 0, 0, width, height);
            shaper.Triangle(face[0, 0], face[0, height, reach], face[0, height])
                .Triangle(face[width, 0], face[width, height], face[width, height, reach]);
            shaper.With(tiles).Quad(face[-0.15f, height, 0.2f], face[-0.15f, height + 0.1f, reach],
                face[width + 0.15f, height + 0.1f, reach], face[width + 0.15f, height, 0.2f]);
            shaper.With(Paints.Trim).Rect(face, -0.15f, height - 0.16f, width + 0.15f, height, 0.2f);
            if (detail <= Detail.Middle)
                shaper.Rect(face, 0.25f, 0.25f, width - 0.25f, height - 0.2f, 0.02f);
            shaper.With(Paints.Glass, SurfaceKind.Glass, glow: (byte)random.Next(20, 255))
                .Rect(face, 0.35f, 0.35f, width - 0.35f, height - 0.3f, 0.04f);
        }
    }
}
