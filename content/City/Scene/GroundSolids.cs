namespace City.Scene;

/// The ground and the sea as boxes, a few for each tile: they cost less than triangles.
static class GroundSolids
{
    const float Thickness = 1, SeaDepth = 8;

    /// For a tile with its least x and z.
    internal static IEnumerable<(Bounds Box, bool IsWater)> Of(StreetPlan plan, Vector2 from)
    {
        var to = from + new Vector2(SceneFolder.TileSize);
        var (least, most) = (plan.Outline.Aggregate(Vector2.Min), plan.Outline.Aggregate(Vector2.Max));
        // Roads lie in the middle; the pavements and greens round them are as high as a kerb.
        (Vector2 From, Vector2 To, float Top, bool IsWater)[] areas =
        [
            (least, most, 0, false),
            (new(-1e6f, plan.Shore), new(1e6f, least.Y), Furnishing.KerbHeight, false),
            (new(-1e6f, most.Y), new(1e6f, 1e6f), Furnishing.KerbHeight, false),
            (new(-1e6f, least.Y), new(least.X, most.Y), Furnishing.KerbHeight, false),
            (new(most.X, least.Y), new(1e6f, most.Y), Furnishing.KerbHeight, false),
            (new(-1e6f, -1e6f), new(1e6f, plan.Shore), Landscape.SeaLevel, true),
            (new(-1e6f, -1e6f), new(1e6f, plan.Shore), Landscape.SeaLevel - SeaDepth, false),
        ];
        foreach (var area in areas)
        {
            var (low, high) = (Vector2.Max(from, area.From), Vector2.Min(to, area.To));
            if (low.X < high.X && low.Y < high.Y)
                yield return (new Bounds(new Vector3(low.X, area.Top - (area.IsWater ? SeaDepth : Thickness), low.Y), new Vector3(high.X, area.Top, high.Y)), area.IsWater);
        }
    }
}
