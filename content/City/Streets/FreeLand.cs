namespace City.Streets;

/// <summary>The free land of a block. New things keep a distance from houses, paths and things that were placed before.</summary>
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

    /// <summary>Takes a random free place; returns null if a few attempts find none.</summary>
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
