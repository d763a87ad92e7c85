namespace City.Streets;

/// <summary>
/// The streets of a square world around the origin, and the blocks between them. The sea is at low z. Streets follow a slightly bent grid.
/// Each district of eight by eight cells has a plaza with a ring road, and a park.
/// </summary>
sealed class StreetPlan
{
    const float Spacing = 105;
    const float RingRadius = 58;

    /// <summary>Distance in metres between the world's edge and the nearest roads on the three other sides.</summary>
    const float Margin = 40;

    /// <summary>Distance in metres between the world's edge and the nearest roads on the side of the sea.</summary>
    const float SeaMargin = 150;

    readonly Dictionary<(int, int), Junction> grid = [];
    readonly Dictionary<(int, int), Junction[]> rings = [];
    readonly int seed;

    StreetPlan(int size, int seed)
    {
        Size = size;
        this.seed = seed;
        Columns = (int)MathF.Round((size - 2 * Margin) / Spacing);
        Rows = (int)MathF.Round((size - Margin - SeaMargin) / Spacing);
    }

    internal int Size { get; }

    internal List<Junction> Junctions { get; } = [];

    internal List<Road> Roads { get; } = [];

    internal List<Block> Blocks { get; } = [];

    /// <summary>The outline around all streets, clockwise.</summary>
    internal Vector2[] Outline { get; private set; } = [];

    internal List<Vector2> Plazas { get; } = [];

    /// <summary>Number of cells from one side to the other.</summary>
    internal int Columns { get; }

    internal int Rows { get; }

    internal Junction JunctionAt((int X, int Z) cell) => grid[cell];

    /// <summary>Z coordinate at which the land ends.</summary>
    internal float Shore => -Size / 2f + SeaMargin - 30;

    internal static StreetPlan Make(int size, int seed = 7)
    {
        var plan = new StreetPlan(size, seed);
        plan.PlaceJunctions();
        plan.ConnectGrid();
        plan.SortArms();
        plan.FindBlocks();
        return plan;
    }

    bool IsRing(int x, int z) => x % 8 == 5 && z % 8 == 4 && x < Columns && z < Rows;

    bool IsPark(int x, int z) => x % 8 == 3 && z % 8 == 6 && x < Columns && z < Rows;

    /// <summary>Returns true for the road that is left out, so that two blocks become one for the airfield.</summary>
    bool IsLanding(int x, int z) => (x, z) == (7, 1);

    void PlaceJunctions()
    {
        for (var z = 0; z <= Rows; z++)
            for (var x = 0; x <= Columns; x++)
                if (IsRing(x, z))
                    Plazas.Add(PlaceOf(x, z));
                else if (!IsPark(x, z))
                    grid[(x, z)] = AddJunction(PlaceOf(x, z));
    }

    Vector2 PlaceOf(int x, int z)
    {
        var place = new Vector2(
            float.Lerp(-Size / 2f + Margin, Size / 2f - Margin, (float)x / Columns),
            float.Lerp(-Size / 2f + SeaMargin, Size / 2f - Margin, (float)z / Rows));
        // The outermost streets stay straight.
        var bend = MathF.Min(MathF.Min(MathF.Min(x, Columns - x), MathF.Min(z, Rows - z)), 2) * 5.5f;
        return place + new Vector2(MathF.Sin(place.Y * 0.0085f + place.X * 0.004f + seed),
            MathF.Sin(place.X * 0.0075f - place.Y * 0.003f + seed * 2)) * bend;
    }

    void ConnectGrid()
    {
        for (var z = 0; z <= Rows; z++)
            for (var x = 0; x <= Columns; x++)
            {
                if (x < Columns)
                    Connect((x, z), (x + 1, z), 1000 + z, z % 4 == 0);
                if (z < Rows && !IsLanding(x, z))
                    Connect((x, z), (x, z + 1), x, x % 4 == 1);
                // A diagonal road leads away from each ring, through two cells of the grid.
                if (IsRing(x, z) || IsRing(x - 1, z - 1))
                    Connect((x, z), (x + 1, z + 1), 2000 + x, false);
            }
        foreach (var (at, gates) in rings)
            CloseRing(PlaceOf(at.Item1, at.Item2), gates);
    }

    void Connect((int X, int Z) from, (int X, int Z) to, int street, bool isAvenue)
    {
        if (IsPark(from.X, from.Z) || IsPark(to.X, to.Z) || to.X > Columns || to.Z > Rows)
            return;
        var start = IsRing(from.X, from.Z) ? AddGate(from, to) : grid[from];
        var end = IsRing(to.X, to.Z) ? AddGate(to, from) : grid[to];
        AddRoad(street, start, end, [start.Place, end.Place], isAvenue);
    }

    /// <summary>Adds the junction at which a street meets a ring.</summary>
    Junction AddGate((int X, int Z) ring, (int X, int Z) towards)
    {
        var middle = PlaceOf(ring.X, ring.Z);
        var gate = AddJunction(middle + Vector2.Normalize(PlaceOf(towards.X, towards.Z) - middle) * RingRadius);
        rings[ring] = [.. rings.GetValueOrDefault(ring, []), gate];
        return gate;
    }

    void CloseRing(Vector2 middle, Junction[] gates)
    {
        const float step = MathF.Tau / 20;
        var sorted = gates.OrderBy(AngleOf).ToArray();
        for (var i = 0; i < sorted.Length; i++)
        {
            var from = sorted[i];
            var to = sorted[(i + 1) % sorted.Length];
            var start = AngleOf(from);
            var end = AngleOf(to);
            if (end <= start)
                end += MathF.Tau;
            var steps = Math.Max((int)MathF.Round((end - start) / step), 1);
            var points = Enumerable.Range(0, steps + 1).Select(at =>
            {
                var (sin, cos) = MathF.SinCos(float.Lerp(start, end, (float)at / steps));
                return middle + new Vector2(cos, sin) * RingRadius;
            });
            AddRoad(3000, from, to, [.. points], false);
        }

        float AngleOf(Junction gate) => MathF.Atan2(gate.Place.Y - middle.Y, gate.Place.X - middle.X);
    }

    Junction AddJunction(Vector2 place)
    {
        var junction = new Junction(Junctions.Count, place);
        Junctions.Add(junction);
        return junction;
    }

    void AddRoad(int street, Junction from, Junction to, Vector2[] points, bool isAvenue)
    {
        var road = new Road(Roads.Count, street, from, to, points, isAvenue);
        Roads.Add(road);
        from.Arms.Add(road.Start);
        to.Arms.Add(road.End);
    }

    void SortArms()
    {
        foreach (var junction in Junctions)
        {
            junction.Arms.Sort((a, b) => a.Angle.CompareTo(b.Angle));
            for (var i = 0; i < junction.Arms.Count; i++)
            {
                var arm = junction.Arms[i];
                foreach (var other in new[]
                    { junction.Arms[(i + 1) % junction.Arms.Count], junction.Arms[(i + junction.Arms.Count - 1) % junction.Arms.Count] })
                {
                    var (sin, cos) = (MathF.Abs(Polygon.Cross(arm.Direction, other.Direction)),
                        Vector2.Dot(arm.Direction, other.Direction));
                    if (sin > 0.25f)
                        arm.KerbCut = MathF.Max(arm.KerbCut, (other.Road.HalfWidth + arm.Road.HalfWidth * cos) / sin);
                }
            }
        }
    }

    /// <summary>Finds the blocks by following the sides of roads and turning left at each junction, until the start is reached.</summary>
    void FindBlocks()
    {
        var walked = new HashSet<Arm>();
        foreach (var start in Roads.SelectMany(road => new[] { road.Start, road.End }))
        {
            if (walked.Contains(start))
                continue;
            var sides = new List<(Vector2 From, Vector2 To, float By)>();
            var roads = new List<Road>();
            for (var arm = start; walked.Add(arm);)
            {
                var points = arm.IsStart ? arm.Road.Points : [.. arm.Road.Points.Reverse()];
                for (var i = 1; i < points.Length; i++)
                {
                    sides.Add((points[i - 1], points[i], arm.Road.HalfWidth));
                    roads.Add(arm.Road);
                }
                var arms = arm.Other.Junction.Arms;
                arm = arms[(arms.IndexOf(arm.Other) + arms.Count - 1) % arms.Count];
            }
            AddBlock(sides, roads);
        }
    }

    void AddBlock(List<(Vector2 From, Vector2 To, float By)> sides, List<Road> roads)
    {
        if (Polygon.Shrink(sides, out var kept) is not { } kerb)
            return;
        if (Polygon.Area(kerb) < 0)
        {
            Outline = kerb;
            return;
        }
        var use = UseOf(kerb);
        Blocks.Add(new Block(Blocks.Count, use, kerb, [.. kept.Select(i => roads[i])]));
    }

    BlockUse UseOf(Vector2[] kerb)
    {
        if (Plazas.Exists(middle => Polygon.Contains(kerb, middle)))
            return BlockUse.Plaza;
        for (var z = 0; z < Rows; z++)
            for (var x = 0; x < Columns; x++)
                if (IsPark(x, z) && Polygon.Contains(kerb, PlaceOf(x, z)))
                    return BlockUse.Park;
                else if (IsLanding(x, z) && Polygon.Contains(kerb, (PlaceOf(x, z) + PlaceOf(x, z + 1)) / 2))
                    return BlockUse.Landing;
                else if (x % 8 == 7 && z % 8 == 5 && Polygon.Contains(kerb, (PlaceOf(x, z) + PlaceOf(x + 1, z + 1)) / 2))
                    return BlockUse.CarPark;
        return Polygon.Area(kerb) < 900 ? BlockUse.Green : BlockUse.Houses;
    }
}
