namespace City.Streets;

/// A wall between the promenade and the sea, which one can jump over. Slipways lead through it into the water and out again.
static class Quay
{
    /// Metres. The wall's size above the promenade; a slipway's, and how deep it ends: deeper than a swimmer's feet.
    const float WallHeight = 0.45f, WallWidth = 0.6f, Width = 4, Length = 9, Depth = 3.4f;

    /// Boats lie between them.
    internal const float BoatSpacing = 34, FirstBoat = 60;

    const float Spacing = 3 * BoatSpacing;

    /// What bodies stand on there: its place, its pitch in degrees and its size.
    internal static readonly (Vector3 Center, float Pitch, Vector3 Size) Solid = (
        new Vector3(0, (Furnishing.KerbHeight - Depth) / 2, -Length / 2),
        -MathF.Atan2(Furnishing.KerbHeight + Depth, Length) * Angles.ToDegrees,
        new Vector3(Width, 1, MathF.Sqrt(Length * Length + (Furnishing.KerbHeight + Depth) * (Furnishing.KerbHeight + Depth))));

    /// Where they leave the promenade. None under the bridge.
    internal static IEnumerable<Vector3> Slipways(StreetPlan plan)
    {
        for (var x = -plan.Size / 2f + FirstBoat + BoatSpacing / 2; x < plan.Size / 2f - FirstBoat; x += Spacing)
            if (MathF.Abs(x - Landscape.BridgePlace(plan).X) > 20)
                yield return new Vector3(x, 0, plan.Shore);
    }

    internal static IEnumerable<Bounds> Walls(StreetPlan plan, float edge)
    {
        var from = -edge;
        foreach (var x in Slipways(plan).Select(static place => place.X).Append(edge + Width / 2))
        {
            yield return new Bounds(new Vector3(from, Furnishing.KerbHeight - 0.05f, plan.Shore), new Vector3(x - Width / 2, Furnishing.KerbHeight + WallHeight, plan.Shore + WallWidth));
            from = x + Width / 2;
        }
    }

    internal static void Draw(Shaper shaper, StreetPlan plan, float edge)
    {
        foreach (var wall in Walls(plan, edge))
            shaper.With(Paints.Kerb).Box(wall.Center, wall.Size, open: true);
        foreach (var place in Slipways(plan))
        {
            var (left, right) = (place - new Vector3(Width / 2, 0, 0), place + new Vector3(Width / 2, 0, 0));
            var (high, low, end) = (new Vector3(0, Furnishing.KerbHeight, 0), new Vector3(0, -Depth, 0), new Vector3(0, -Depth, -Length));
            shaper.With(0xC9BBA2).Quad(left + end, left + high, right + high, right + end);
            shaper.Quad(left + low, left + high, left + end, left + end).Quad(right + end, right + end, right + high, right + low);
        }
    }
}
