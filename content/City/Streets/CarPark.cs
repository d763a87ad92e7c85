namespace City.Streets;

/// <summary>A car park in a block: rows of places, two to each lane. Cars enter at one end of a lane and leave at the other.</summary>
sealed class CarPark
{
    internal const float Width = 2.7f, Length = 5.2f, Lane = 6.5f;

    /// <summary>Distance in metres from the kerb to the first row.</summary>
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

    /// <summary>Index of the block's side at which cars enter the lanes. They leave at <see cref="ExitSide"/>.</summary>
    internal int EntranceSide { get; }

    internal int ExitSide { get; }

    /// <summary>Parking places: position and direction of the car, and the point of the lane at which it turns in.</summary>
    internal List<(Vector2 Place, Vector2 Heading, Vector2 FromLane)> Places { get; } = [];

    /// <summary>Ends of the lanes at the kerb.</summary>
    internal List<(Vector2 Entrance, Vector2 Exit)> Lanes { get; } = [];

    /// <summary>Returns the places where cars cross the pavement of a block.</summary>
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
