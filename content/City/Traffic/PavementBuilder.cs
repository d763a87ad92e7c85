namespace City.Traffic;

/// <summary>
/// Makes the paths of pedestrians: around each block and the whole city, over the crosswalks, to parked cars and stops, through parks and
/// plazas, and to places where they stay for a while.
/// </summary>
sealed partial class PavementBuilder(CityPlan city, RoadNetwork network, LaneBuilder lanes)
{
    /// <summary>Distance in metres from the corner of the kerbs to the middle of a crosswalk.</summary>
    internal const float ToCrosswalk = 2.6f;

    /// <summary>Distance in metres from the kerb to the middle of the pavement.</summary>
    const float Inside = 2.6f;

    const float Step = 26;

    /// <summary>Probability weight of choosing a car or a stop; walking on has 1.</summary>
    const float AtKerb = 0.05f;

    readonly StreetPlan plan = city.Streets;
    readonly Dictionary<Block, Way> rounds = [];
    readonly List<Thing> shelters = SheltersOf(city);
    readonly Way outside = new(Bypass(Polygon.Inset(city.Streets.Outline, Inside), SheltersOf(city)), true, []);
    readonly List<Way> ways = [];

    /// <summary>A path. Each of its nodes is stored with its distance from the start of the path.</summary>
    sealed record Way(Vector2[] Points, bool IsClosed, List<(float At, PedestrianNode Node)> Nodes)
    {
        readonly Vector2 least = Points.Aggregate(Vector2.Min), most = Points.Aggregate(Vector2.Max);

        /// <summary>A fast test: returns false for most places that are not near the path.</summary>
        internal bool MayPass(Vector2 place) =>
            place.X > least.X - Beside && place.Y > least.Y - Beside && place.X < most.X + Beside && place.Y < most.Y + Beside;
    }

    internal void Build()
    {
        Walk(outside);
        foreach (var block in plan.Blocks)
            Walk(rounds[block] = new Way(Bypass(block.Inset(Inside), shelters), true, []));
        foreach (var block in plan.Blocks)
            AddPaths(block);
        AddPromenade();
        foreach (var arm in plan.Junctions.SelectMany(junction => junction.Arms).Where(arm => arm.HasCrosswalk))
            AddCrosswalk(arm);
        var trams = TramStop.Of(plan).ToDictionary(static stop => LaneBuilder.On(stop.Track));
        foreach (var node in network.Nodes.Where(node => node.Type is TrafficNodeType.Parking or TrafficNodeType.TrafficPublicStop))
            if (trams.TryGetValue(node.Position, out var tram))
                AddTramStop(tram, node);
            else if (node.Type == TrafficNodeType.Parking)
                AddAtKerb(node);
            else
                AddStop(node);
        AddStays();
        AddDoors();
        AddTalkAreas();
        foreach (var (_, isClosed, nodes) in ways)
        {
            nodes.Sort((a, b) => a.At.CompareTo(b.At));
            // Nodes at cars and stops are connected to the path from the side, so that nobody walks through them.
            var way = nodes.FindAll(static entry => entry.Node.Type == PedestrianNodeType.Default);
            for (var i = isClosed ? 0 : 1; i < way.Count; i++)
                Connect(way[i].Node, way[(i + way.Count - 1) % way.Count].Node);
            foreach (var (at, node) in nodes)
                if (node.Type != PedestrianNodeType.Default)
                    Connect(node, way.MinBy(entry => MathF.Abs(entry.At - at)).Node);
        }
    }

    void Walk(Way round)
    {
        // The points of a round corner are too close together to need a node each.
        const float least = 3;
        ways.Add(round);
        var walk = round.Points;
        var (at, last) = (0f, float.NegativeInfinity);
        for (var i = 0; i < walk.Length; i++)
        {
            var from = walk[i];
            var to = walk[(i + 1) % walk.Length];
            var length = Vector2.Distance(from, to);
            var steps = Math.Max((int)MathF.Round(length / Step), 1);
            if (length > least || at - last > least)
                for (var step = 0; step < steps; step++)
                    Add(round, last = at + length * step / steps, Vector2.Lerp(from, to, (float)step / steps));
            at += length;
        }
    }

    /// <summary>Adds the two nodes of a crosswalk, one on each side of the road.</summary>
    void AddCrosswalk(Arm arm)
    {
        var right = new Vector2(arm.Direction.Y, -arm.Direction.X) * (arm.Road.HalfWidth + 1);
        var middle = arm.Junction.Place + arm.Direction * (arm.KerbCut + ToCrosswalk);
        var node = lanes.NodeOf(arm);
        var groups = network.Crossroads.Find(crossroad => crossroad.Id == node.Crossroad)!.LightGroups.Count;
        var light = node.LightGroup < 0 ? -1 : (node.LightGroup + 1) % groups;
        var ends = new[] { middle + right, middle - right }.Select(place =>
            AddToRound(place, PedestrianNodeType.Default, node.Id, node.Crossroad, light)).ToArray();
        Connect(ends[0], ends[1]);
    }

    /// <summary>Adds the node of a parking place, on the pavement beside it.</summary>
    void AddAtKerb(TrafficNode node)
    {
        var at = new Vector2(node.Position.X, node.Position.Z);
        // The node's heading points against the traffic. To its left is the kerb or, in a car park, the next car, so the pedestrian's place
        // is between the two.
        var (sin, cos) = MathF.SinCos(node.Heading * Angles.ToRadians);
        var place = at + new Vector2(-cos, sin)
            * (plan.Blocks.Exists(block => Polygon.Contains(block.Kerb, at)) ? CarPark.Width / 2 : 2.6f);
        AddToRound(place, PedestrianNodeType.CarParking, node.Id, 0, -1, Thing.TurnTo(at - place));
    }

    PedestrianNode AddToRound(Vector2 place, PedestrianNodeType type, int trafficNode, int crossroad, int light, float heading = 0)
    {
        var round = plan.Blocks.Find(block => Polygon.Contains(block.Kerb, place)) is { } block ? rounds[block] : outside;
        return Add(round, PlaceOn(round.Points, place), place, type, trafficNode, crossroad, light, heading);
    }

    PedestrianNode Add(Way round, float at, Vector2 place, PedestrianNodeType type = PedestrianNodeType.Default, int trafficNode = 0,
        int crossroad = 0, int light = -1, float heading = 0)
    {
        var node = new PedestrianNode(network.NewId(), LaneBuilder.On(place, Furnishing.KerbHeight), type, trafficNode, crossroad, light,
            Width: WidthAt(place), Weight: type == PedestrianNodeType.Default ? 1 : AtKerb, Heading: heading);
        network.PedestrianNodes.Add(node);
        round.Nodes.Add((at, node));
        return node;
    }

    static void Connect(PedestrianNode a, PedestrianNode b)
    {
        if (a == b || a.Connections.Contains(b.Id))
            return;
        a.Connections.Add(b.Id);
        b.Connections.Add(a.Id);
    }

    /// <summary>Returns the distance along the path of the point that is nearest to a place.</summary>
    static float PlaceOn(Vector2[] walk, Vector2 place)
    {
        var nearest = float.MaxValue;
        var found = 0f;
        var at = 0f;
        for (var i = 0; i < walk.Length; i++)
        {
            var from = walk[i];
            var to = walk[(i + 1) % walk.Length];
            var length = Vector2.Distance(from, to);
            var along = length < 0.01f ? 0 : Math.Clamp(Vector2.Dot(place - from, to - from) / length, 0, length);
            var distance = Vector2.Distance(place, from + (to - from) * (along / MathF.Max(length, 0.01f)));
            if (distance < nearest)
            {
                nearest = distance;
                found = at + along;
            }
            at += length;
        }
        return found;
    }
}
