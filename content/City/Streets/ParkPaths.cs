namespace City.Streets;

/// <summary>The paths of parks: one from the middle of each longer side to a round place in the middle.</summary>
static class ParkPaths
{
    internal const float HalfWidth = 2;
    internal const float Round = 9;

    internal static IEnumerable<(Vector2 From, Vector2 To)> Of(Block block)
    {
        if (block.Use != BlockUse.Park)
            yield break;
        for (var i = 0; i < block.Kerb.Length; i++)
        {
            var from = block.Kerb[i];
            var to = block.Kerb[(i + 1) % block.Kerb.Length];
            if (Vector2.Distance(from, to) > 60)
                yield return ((from + to) / 2, block.Middle);
        }
    }

    internal static bool IsOnPath(Block block, Vector2 place, float beside) =>
        block.Use == BlockUse.Park && Vector2.Distance(place, block.Middle) < Round + beside
        || Of(block).Any(path => Polygon.DistanceTo(path.From, path.To, place) < HalfWidth + beside);
}
