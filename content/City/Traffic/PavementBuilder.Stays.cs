namespace City.Traffic;

/// <summary>The places where pedestrians stay for a while, and the paths of parks and plazas.</summary>
sealed partial class PavementBuilder
{
    /// <summary>Greatest distance in metres between a path and a bench that people reach from it.</summary>
    const float Beside = 5;

    /// <summary>Distance in metres from the middle of a bench to a person who sits on it.</summary>
    const float SeatAside = 0.45f;

    /// <summary>Distance in metres from a seat to the place where a person stands before sitting down.</summary>
    const float BeforeSeat = 0.75f;

    /// <summary>Probability weight of choosing a seat; walking on has 1.</summary>
    const float ToSeat = 0.03f;

    /// <summary>Probability weight of choosing a shop window.</summary>
    const float ToWindow = 0.08f;

    /// <summary>Probability weight of choosing a door.</summary>
    const float ToDoor = 0.03f;

    /// <summary>Least distance in metres between two groups of people who stand and talk.</summary>
    const float BetweenGroups = 9;

    /// <summary>Distance in metres behind a house's front at which pedestrians disappear.</summary>
    internal const float Inner = 1;

    /// <summary>Radii in metres of the circular paths on a plaza, between its rings of things.</summary>
    static readonly float[] plazaRings = [10, 18.5f, 29, 39.5f];
    static readonly float[] parkRings = [6];

    const int Spokes = 8;

    /// <summary>
    /// Signs of the shops before which people stand and talk. Before the windows of all other shops they stand and look inside.
    /// </summary>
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

    /// <summary>Adds the seats on benches, and places before shop windows.</summary>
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

    /// <summary>Adds the doors of houses. Pedestrians appear and disappear one step inside.</summary>
    void AddDoors()
    {
        // Accessible shops get no such door, because pedestrians would disappear in full view.
        foreach (var house in city.Houses.Where(static house => !house.Design.HasRoom))
            AddStay(PedestrianNodeType.House, house.Door - house.Facing * (1.2f + Inner), house.Facing * (1.2f + Inner), house.Turn, ToDoor,
                capacity: -1, chanceToSpawn: 1);
    }

    /// <summary>Adds the places where people stand together: beside the tables of cafes, and around the pavilions of parks.</summary>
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

    /// <summary>Returns the node at a place, or adds one.</summary>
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

    /// <summary>Returns the first point at which a line meets a closed path; null if there is none.</summary>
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
