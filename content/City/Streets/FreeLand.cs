namespace City.Streets;

/// What of a block is free: all that is put there keeps away from houses, paths and what was put there before.
sealed class FreeLand(Block block, float edge, IEnumerable<House> houses)
{
    readonly Vector2[] land = Polygon.Inset(block.Kerb, edge);
    readonly House[] houses = [.. houses];
    readonly List<(Vector2 Place, float Radius)> taken = [];

    internal float Area => Polygon.Area(land);

    internal void Keep(Vector2 place, float radius) => taken.Add((place, radius));

    internal bool TryTake(Vector2 place, float radius)
    {
        if (!Polygon.Contains(land, place) || taken.Exists(other => Vector2.Distance(other.Place, place) < other.Radius + radius)
            || ParkPaths.IsOnPath(block, place, radius) || Array.Exists(houses, house => house.IsNear(place, radius + 1)))
            return false;
        Keep(place, radius);
        return true;
    }

    /// Anywhere; null when a few tries find no room.
    internal Vector2? Take(float radius, Random random)
    {
        var least = land.Aggregate(Vector2.Min);
        var most = land.Aggregate(Vector2.Max);
        for (var i = 0; i < 12; i++)
            if (new Vector2(random.Between(least.X, most.X), random.Between(least.Y, most.Y)) is var place && TryTake(place, radius))
                return place;
        return null;
    }
}
