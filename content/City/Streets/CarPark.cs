namespace City.Streets;

/// The open ground of a block with rows of places, two to each lane. One drives in from the street at the lanes' one end
/// and out to that at the other.
sealed class CarPark
{
    internal const float Width = 2.7f, Length = 5.2f, Lane = 6.5f;

    /// From the kerb to the first row.
    const float Edge = 8;

    readonly Vector2 corner, along, inward;

    internal CarPark(Block block)
    {
        Block = block;
        var sides = block.Kerb.Length;
        var longest = Enumerable.Range(0, sides).MaxBy(i => Vector2.Distance(block.Kerb[i], block.Kerb[(i + 1) % sides]));
        EntranceSide = (longest + 1) % sides;
        ExitSide = (longest + sides - 1) % sides;
        corner = block.Kerb[longest];
        along = Vector2.Normalize(block.Kerb[(longest + 1) % sides] - corner);
        inward = new Vector2(-along.Y, along.X);
        for (var lane = 0; lane < 3; lane++)
            AddLane(lane * (2 * Length + Lane) + Edge + Length + Lane / 2);
    }

    internal Block Block { get; }

    /// Sides of the block.
    internal int EntranceSide { get; }

    internal int ExitSide { get; }

    /// The places: where a car stands, where it looks, and from where in the lane it turns in.
    internal List<(Vector2 Place, Vector2 Heading, Vector2 FromLane)> Places { get; } = [];

    /// Where lanes meet the kerb, from entrance to exit.
    internal List<(Vector2 Entrance, Vector2 Exit)> Lanes { get; } = [];

    /// Where cars cross the pavement of a block.
    internal static Vector2[] GatesOf(Block block) =>
        block.Use == BlockUse.CarPark ? [.. new CarPark(block).Lanes.SelectMany(static lane => new[] { lane.Entrance, lane.Exit })] : [];

    void AddLane(float away)
    {
        var start = corner + inward * away;
        var ends = (MeetSide(start, EntranceSide), MeetSide(start, ExitSide));
        var land = Polygon.Inset(Block.Kerb, Edge);
        var found = false;
        for (var i = 0; i < 60; i++)
            foreach (var way in new[] { 1, -1 })
            {
                var fromLane = start + along * ((i + 0.5f) * Width);
                var place = fromLane + inward * (way * (Lane + Length) / 2);
                var side = along * (Width / 2);
                var ahead = inward * (Length / 2);
                if (!Polygon.Contains(land, place + side + ahead) || !Polygon.Contains(land, place + side - ahead)
                    || !Polygon.Contains(land, place - side + ahead) || !Polygon.Contains(land, place - side - ahead))
                    continue;
                Places.Add((place, inward * way, fromLane));
                found = true;
            }
        if (found)
            Lanes.Add(ends);
    }

    Vector2 MeetSide(Vector2 start, int side)
    {
        var from = Block.Kerb[side];
        var to = Block.Kerb[(side + 1) % Block.Kerb.Length];
        return Curves.Meet(start, along, from, to - from);
    }
}
