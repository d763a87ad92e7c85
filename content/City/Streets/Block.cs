namespace City.Streets;

/// Land between streets. The kerb runs counter-clockwise; the road beyond a side is that of the same index.
sealed record Block(int Id, BlockUse Use, Vector2[] Kerb, Road[] Roads)
{
    const float Corner = 4.5f;

    /// The kerb with round corners, moved in. Always as many points.
    internal Vector2[] Inset(float by) => Use == BlockUse.Plaza ? Polygon.Inset(Kerb, by)
        : Polygon.Round(Polygon.Inset(Kerb, by), MathF.Max(Corner - by, 1));

    internal Vector2 Middle { get; } = Polygon.Middle(Kerb);

    /// The direction of the longest side, and that from there into the block.
    internal (Vector2 Along, Vector2 Inward) LongestSide
    {
        get
        {
            var (from, to) = Enumerable.Range(0, Kerb.Length).Select(i => (Kerb[i], Kerb[(i + 1) % Kerb.Length]))
                .MaxBy(static side => Vector2.Distance(side.Item1, side.Item2));
            var along = Vector2.Normalize(to - from);
            return (along, new Vector2(-along.Y, along.X));
        }
    }

    internal bool HasPavement => Use != BlockUse.Green;

    /// From the kerb. It reaches below the houses: their doors stand back, and few blocks have right angles.
    internal float PavementWidth => Use == BlockUse.Plaza ? 3 : Parcels.Pavement + 1.4f;
}
