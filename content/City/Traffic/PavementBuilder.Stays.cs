namespace City.Traffic;

/// Where people go for its own sake.
sealed partial class PavementBuilder
{
    /// Metres from a way within which a bench belongs to it.
    const float Beside = 5;

    /// From the middle of a bench to who sits there, and to where one stands before he sits down.
    const float SeatAside = 0.45f, BeforeSeat = 0.75f;

    /// How much people are drawn to a seat or a window, beside the way on.
    const float ToSeat = 0.03f, ToWindow = 0.08f, ToDoor = 0.03f;

    /// From one group that stands and talks to the next.
    const float BetweenGroups = 9;

    /// From a house's front to where nobody sees who has gone in.
    internal const float Inner = 1;

    /// Between the rings of things on a plaza, and round the pavilion of a park.
    static readonly float[] plazaRings = [10, 18.5f, 29, 39.5f];
    static readonly float[] parkRings = [6];

    const int Spokes = 8;

    /// Before most shops one looks into the window.
    static readonly string[] talkedBefore = ["CAFE", "TEA", "PIZZA"];

    void AddPaths(Block block)
    {
        if (block.Use is not (BlockUse.Park or BlockUse.Plaza))
            return;
        var radii = block.Use == BlockUse.Park ? parkRings : plazaRings;
        var rings = Array.ConvertAll(radii, radius => Ring(block.Middle, radius));
        var outwards = block.Use == BlockUse.Park
            ? ParkPaths.Of(block).Select(path => Vector2.Normalize(path.From - path.To))
            : Enumerable.Range(0, Spokes)
            .Select(static i => new Vector2(MathF.Cos(i * MathF.Tau / Spokes), MathF.Sin(i * MathF.Tau / Spokes)));
        foreach (var outward in outwards)
        {
            for (var i = 1; i < rings.Length; i++)
                AddPath(rings[i - 1], block.Middle + outward * radii[i - 1], rings[i], block.Middle + outward * radii[i]);
            var last = block.Middle + outward * radii[^1];
            if (Meet(rounds[block].Points, last, last + outward * 200) is { } end)
                AddPath(rings[^1], last, rounds[block], end);
        }
    }

    Way Ring(Vector2 middle, float radius)
    {
        var count = Math.Max((int)(radius * MathF.Tau / 8), 6);
        var ring = new Way([.. Enumerable.Range(0, count).Select(i => middle + radius
            * new Vector2(MathF.Cos(i * MathF.Tau / count), MathF.Sin(i * MathF.Tau / count)))], true, []);
        Walk(ring);
        return ring;
    }

    void AddPath(Way first, Vector2 from, Way last, Vector2 to)
    {
        var length = Vector2.Distance(from, to);
        var path = new Way([from, to], false,
        [
            (0, On(first, from)), (length, On(last, to)),
        ]);
        for (var at = Step; at < length - Step / 2; at += Step)
            Add(path, at, Vector2.Lerp(from, to, at / length));
        ways.Add(path);
    }

    /// Seats on benches, and places before shop windows.
    void AddStays()
    {
        foreach (var bench in city.Things.Where(static thing => thing.Model == "Bench"))
        {
            var (sin, cos) = MathF.SinCos(bench.Turn * Angles.ToRadians);
            var place = new Vector2(bench.Place.X, bench.Place.Z);
            foreach (var aside in new[] { -SeatAside, SeatAside })
                AddStay(PedestrianNodeType.Sit, place + new Vector2(cos, -sin) * aside,
                    new Vector2(sin, cos) * BeforeSeat, bench.Turn, ToSeat);
        }
        foreach (var house in city.Houses.Where(static house => house.Sign != ""))
        {
            var right = new Vector2(house.Facing.Y, -house.Facing.X);
            var place = house.Place + house.Facing * 1.1f + right * (house.Design.DoorAside > 0 ? -1.6f : 1.6f);
            if (talkedBefore.Contains(house.Sign))
                AddStay(PedestrianNodeType.TalkArea, place, default, 0, 0, capacity: -1);
            else
                AddStay(PedestrianNodeType.Idle, place, default, house.Turn + 180, ToWindow);
        }
    }

    /// Doors are where one is no longer seen, a step inside.
    void AddDoors()
    {
        // Where one looks into a room, nobody may disappear behind its door.
        foreach (var house in city.Houses.Where(static house => !house.Design.HasRoom))
            AddStay(PedestrianNodeType.House, house.Door - house.Facing * (1.2f + Inner), house.Facing * (1.2f + Inner), house.Turn, ToDoor,
                capacity: -1, chanceToSpawn: 1);
    }

    /// Where people stand together: beside the tables of cafes, and round the pavilions of parks.
    void AddTalkAreas()
    {
        foreach (var place in city.Things.Where(static thing => thing.Model == "Cafe")
            .Select(static cafe => Flat(cafe) + FacingOf(cafe) * 2.2f))
            if (!network.PedestrianNodes.Exists(node => node.Type == PedestrianNodeType.TalkArea
                && Vector3.Distance(node.Position, LaneBuilder.On(place, Furnishing.KerbHeight)) < BetweenGroups))
                AddStay(PedestrianNodeType.TalkArea, place, default, 0, 0, capacity: -1);
        foreach (var block in plan.Blocks.Where(static block => block.Use == BlockUse.Park))
            for (var i = 0; i < 4; i++)
            {
                var (sin, cos) = MathF.SinCos((i + 0.5f) * MathF.PI / 2);
                AddStay(PedestrianNodeType.TalkArea, block.Middle + new Vector2(sin, cos) * 7.5f, default, 0, 0, capacity: -1);
            }
    }

    void AddStay(PedestrianNodeType type, Vector2 place, Vector2 before, float heading,
        float weight, int capacity = 1, float chanceToSpawn = 0)
    {
        var way = ways.Where(way => way.MayPass(place + before))
            .MinBy(way => Vector2.Distance(Nearest(way, place + before), place + before));
        if (way != null && Nearest(way, place + before) is var on && Vector2.Distance(on, place + before) <= Beside)
            AddStay(On(way, on), type, place, heading, weight, capacity, chanceToSpawn);
    }

    void AddStay(PedestrianNode from, PedestrianNodeType type, Vector2 place, float heading,
        float weight, int capacity = 1, float chanceToSpawn = 0,
        int trafficNode = 0)
    {
        var stay = new PedestrianNode(network.NewId(), LaneBuilder.On(place, Furnishing.KerbHeight),
            type, trafficNode, Width: 0, Capacity: capacity,
            Weight: weight, ChanceToSpawn: chanceToSpawn, Heading: heading);
        network.PedestrianNodes.Add(stay);
        Connect(stay, from);
    }

    /// The node there, or a new one.
    PedestrianNode On(Way way, Vector2 place)
    {
        const float same = 1;
        foreach (var (_, node) in way.Nodes)
            if (node.Type == PedestrianNodeType.Default && Vector2.Distance(new Vector2(node.Position.X, node.Position.Z), place) < same)
                return node;
        return Add(way, PlaceOn(way.Points, place), place);
    }

    static Vector2 Nearest(Way way, Vector2 place)
    {
        var nearest = way.Points[0];
        for (var i = way.IsClosed ? 0 : 1; i < way.Points.Length; i++)
        {
            var from = way.Points[(i + way.Points.Length - 1) % way.Points.Length];
            var along = way.Points[i] - from;
            var at = from + along * Math.Clamp(Vector2.Dot(place - from, along) / MathF.Max(along.LengthSquared(), 1e-4f), 0, 1);
            if (Vector2.Distance(at, place) < Vector2.Distance(nearest, place))
                nearest = at;
        }
        return nearest;
    }

    /// Where a line first comes to a closed way.
    static Vector2? Meet(Vector2[] round, Vector2 from, Vector2 to)
    {
        Vector2? first = null;
        for (var i = 0; i < round.Length; i++)
        {
            var (a, b) = (round[i], round[(i + 1) % round.Length]);
            var (way, side) = (to - from, b - a);
            var cross = way.X * side.Y - way.Y * side.X;
            if (MathF.Abs(cross) < 1e-5f)
                continue;
            var along = ((a.X - from.X) * side.Y - (a.Y - from.Y) * side.X) / cross;
            var on = ((a.X - from.X) * way.Y - (a.Y - from.Y) * way.X) / cross;
            if (along is >= 0 and <= 1 && on is >= 0 and <= 1
                && (first == null || along < Vector2.Distance(first.Value, from) / way.Length()))
                first = from + way * along;
        }
        return first;
    }
}
