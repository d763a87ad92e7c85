namespace City.Streets;

/// <summary>Land between streets. The kerb runs counter-clockwise; each of its sides has the road beyond it at the same index.</summary>
sealed record Block(int Id, BlockUse Use, Vector2[] Kerb, Road[] Roads)
{
    const float Corner = 4.5f;

    /// <summary>Returns the kerb with round corners, moved inwards. The number of points is always the same.</summary>
    internal Vector2[] Inset(float by) => Use == BlockUse.Plaza ? Polygon.Inset(Kerb, by)
        : Polygon.Round(Polygon.Inset(Kerb, by), MathF.Max(Corner - by, 1));

    internal Vector2 Middle { get; } = Polygon.Middle(Kerb);

    /// <summary>The direction of the longest side, and the direction from there into the block.</summary>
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

    /// <summary>
    /// Width in metres of the pavement from the kerb. It reaches below the houses, because their doors are set back and few blocks have
    /// right angles.
    /// </summary>
    internal float PavementWidth => Use == BlockUse.Plaza ? 3 : Parcels.Pavement + 1.4f;
}
