namespace City.Streets;

/// Rows of places on the open ground of a block, with lanes between them.
static class CarPark
{
    internal const float Width = 2.7f, Length = 5.2f, Lane = 6.5f;

    /// The middle of each place, and where a car that stands there looks.
    internal static IEnumerable<(Vector2 Place, Vector2 Heading)> Places(Block block)
    {
        var land = Polygon.Inset(block.Kerb, 7);
        var along = Vector2.Normalize(land[1] - land[0]);
        var inward = new Vector2(-along.Y, along.X);
        for (var row = 0; row < 6; row++)
            for (var i = 0; i < 40; i++)
            {
                var away = row / 2 * (2 * Length + Lane) + (row % 2 == 0 ? Length / 2 : Length * 1.5f + Lane);
                var place = land[0] + along * ((i + 0.5f) * Width) + inward * away;
                if (IsInside(land, place, along * (Width / 2), inward * (Length / 2)))
                    yield return (place, row % 2 == 0 ? -inward : inward);
            }
    }

    static bool IsInside(Vector2[] land, Vector2 place, Vector2 side, Vector2 ahead) =>
        Polygon.Contains(land, place + side + ahead) && Polygon.Contains(land, place + side - ahead)
        && Polygon.Contains(land, place - side + ahead) && Polygon.Contains(land, place - side - ahead);
}
