namespace City.Streets;

/// Land between streets. The kerb runs counter-clockwise; the road beyond a side is that of the same index.
sealed record Block(int Id, BlockUse Use, Vector2[] Kerb, Vector2[] Round, Road[] Roads)
{
    internal Vector2 Middle { get; } = Polygon.Middle(Kerb);
}
