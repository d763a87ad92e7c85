namespace City.Scene;

/// The ground and the sea as boxes: they cost less than triangles, and are there before anything else.
static class GroundSolids
{
    internal const float SeaDepth = 8;

    const float Thickness = 1;

    /// Metres beyond the city's edge, as far as its land is drawn.
    const float Margin = 900;

    /// Bodies rest badly on larger ones.
    const float BoxSize = 256;

    internal static float EdgeOf(StreetPlan plan) => plan.Size / 2 + Margin;

    internal static IEnumerable<(Bounds Box, bool IsWater)> Of(StreetPlan plan)
    {
        var least = plan.Outline.Aggregate(Vector2.Min);
        var most = plan.Outline.Aggregate(Vector2.Max);
        var edge = EdgeOf(plan);
        // Roads lie in the middle; the pavements and greens round them are as high as a kerb.
        (Vector2 From, Vector2 To, float Top, float Depth, bool IsWater)[] areas =
        [
            (least, most, 0, Thickness, false),
            (new(-edge, plan.Shore), new(edge, least.Y), Furnishing.KerbHeight, Thickness, false),
            (new(-edge, most.Y), new(edge, edge), Furnishing.KerbHeight, Thickness, false),
            (new(-edge, least.Y), new(least.X, most.Y), Furnishing.KerbHeight, Thickness, false),
            (new(most.X, least.Y), new(edge, most.Y), Furnishing.KerbHeight, Thickness, false),
            (new(-edge, -edge), new(edge, plan.Shore), Landscape.SeaLevel, SeaDepth, true),
            (new(-edge, -edge), new(edge, plan.Shore), Landscape.SeaLevel - SeaDepth, Thickness, false),
            // Nobody swims under the land.
            (new(-edge, plan.Shore), new(edge, plan.Shore + 1), Furnishing.KerbHeight, SeaDepth + 2, false),
        ];
        foreach (var stone in Quay.Walls(plan).Concat(Quay.Solids(plan)))
            yield return (stone, false);
        foreach (var area in areas)
            for (var z = area.From.Y; z < area.To.Y; z += BoxSize)
                for (var x = area.From.X; x < area.To.X; x += BoxSize)
                {
                    var low = new Vector2(x, z);
                    var high = Vector2.Min(new Vector2(x, z) + new Vector2(BoxSize), area.To);
                    yield return (new Bounds(new Vector3(low.X, area.Top - area.Depth, low.Y), new Vector3(high.X, area.Top, high.Y)),
                        area.IsWater);
                }
    }
}
