namespace City.Scene;

/// <summary>
/// Makes the colliders of the ground and the sea. They are boxes, which cost less than triangles and are loaded before everything else.
/// </summary>
static class GroundSolids
{
    internal const float SeaDepth = 8;

    const float Thickness = 1;

    /// <summary>Metres of land that are drawn beyond the city's edge.</summary>
    const float Margin = 900;

    /// <summary>Largest side of a box in metres. Bodies don't come to rest properly on larger boxes.</summary>
    const float BoxSize = 256;

    internal static float EdgeOf(StreetPlan plan) => plan.Size / 2 + Margin;

    internal static IEnumerable<(Bounds Box, bool IsWater, bool IsField)> Of(StreetPlan plan)
    {
        var least = plan.Outline.Aggregate(Vector2.Min);
        var most = plan.Outline.Aggregate(Vector2.Max);
        var edge = EdgeOf(plan);
        var (from, to) = (least - new Vector2(Landscape.PavementWidth), most + new Vector2(Landscape.PavementWidth));
        var quay = plan.Shore + Landscape.PromenadeWidth;
        // Roads lie in the middle; the pavements and fields around them are as high as a kerb.
        (Vector2 From, Vector2 To, float Top, float Depth, bool IsWater, bool IsField)[] areas =
        [
            (least, most, 0, Thickness, false, false),
            .. Around(least, most, from, to).Select(static side => (side.From, side.To, Furnishing.KerbHeight, Thickness, false, false)),
            .. Around(from, to, new(-edge, quay), new(edge))
            .Select(static side => (side.From, side.To, Furnishing.KerbHeight, Thickness, false, true)),
            (new(-edge, plan.Shore), new(edge, quay), Furnishing.KerbHeight, Thickness, false, false),
            (new(-edge, -edge), new(edge, plan.Shore), Landscape.SeaLevel, SeaDepth, true, false),
            (new(-edge, -edge), new(edge, plan.Shore), Landscape.SeaLevel - SeaDepth, Thickness, false, false),
            // This wall along the shore keeps players from swimming below the land.
            (new(-edge, plan.Shore), new(edge, plan.Shore + 1), Furnishing.KerbHeight, SeaDepth + 2, false, false),
        ];
        foreach (var stone in Quay.Walls(plan).Concat(Quay.Solids(plan)))
            yield return (stone, false, false);
        foreach (var area in areas)
            for (var z = area.From.Y; z < area.To.Y; z += BoxSize)
                for (var x = area.From.X; x < area.To.X; x += BoxSize)
                {
                    var low = new Vector2(x, z);
                    var high = Vector2.Min(new Vector2(x, z) + new Vector2(BoxSize), area.To);
                    yield return (new Bounds(new Vector3(low.X, area.Top - area.Depth, low.Y), new Vector3(high.X, area.Top, high.Y)),
                        area.IsWater, area.IsField);
                }
    }

    /// <summary>Returns the invisible walls at the ends of the world: in the hills, and equally far out on the sea.</summary>
    internal static IEnumerable<Bounds> EndsOf(StreetPlan plan)
    {
        const float inside = 40, height = 600;
        var edge = EdgeOf(plan) - inside;
        foreach (var side in new[] { -1, 1 })
        {
            yield return Bounds.Around(new Vector3(side * edge, 0, 0), new Vector3(2, height, 2 * edge));
            yield return Bounds.Around(new Vector3(0, 0, side * edge), new Vector3(2 * edge, height, 2));
        }
    }

    /// <summary>Returns the four rectangles between an area and a larger one around it.</summary>
    static (Vector2 From, Vector2 To)[] Around(Vector2 least, Vector2 most, Vector2 from, Vector2 to) =>
        [(from, new(to.X, least.Y)), (new(from.X, most.Y), to), (new(from.X, least.Y), new(least.X, most.Y)),
            (new(most.X, least.Y), new(to.X, most.Y))];
}
