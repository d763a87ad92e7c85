namespace City.Streets;

/// Land between streets. The kerb runs counter-clockwise; the road beyond a side is that of the same index.
sealed record Block(int Id, BlockUse Use, Vector2[] Kerb, Road[] Roads)
{
    const float Corner = 4.5f;

    /// The kerb with round corners, moved in. Always as many points.
    internal Vector2[] Inset(float by) => Use == BlockUse.Plaza ? Polygon.Inset(Kerb, by) : Polygon.Round(Polygon.Inset(Kerb, by), MathF.Max(Corner - by, 1));

    internal Vector2 Middle { get; } = Polygon.Middle(Kerb);

    internal bool HasPavement => Use != BlockUse.Green;

    /// From the kerb. It reaches below the houses: their doors stand back, and few blocks have right angles.
    internal float PavementWidth => Use == BlockUse.Plaza ? 3 : Parcels.Pavement + 1.4f;
}
