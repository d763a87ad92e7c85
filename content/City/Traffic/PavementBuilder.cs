namespace City.Traffic;

/// Makes the ways of those who walk: once round each block and round the whole city, over the crosswalks, to cars that park
/// and to stops.
sealed class PavementBuilder(StreetPlan plan, RoadNetwork network, LaneBuilder lanes)
{
    /// From the kerb to the middle of the pavement.
    const float Inside = 2.6f;

    const float Step = 26;

    readonly Dictionary<Block, Round> rounds = [];
    readonly Round outside = new(Polygon.Inset(plan.Outline, Inside), []);

    /// A closed way, and the nodes on it with their distance from its start.
    sealed record Round(Vector2[] Walk, List<(float At, PedestrianNode Node)> Nodes);

    internal void Build()
    {
        Walk(outside);
        foreach (var block in plan.Blocks)
            Walk(rounds[block] = new Round(block.Inset(Inside), []));
        foreach (var arm in plan.Junctions.SelectMany(junction => junction.Arms).Where(arm => arm.HasCrosswalk))
            AddCrosswalk(arm);
        foreach (var node in network.Nodes.Where(node => node.Type is TrafficNodeType.Parking or TrafficNodeType.PublicStop))
            AddAtKerb(node);
        foreach (var (_, nodes) in rounds.Values.Append(outside))
        {
            nodes.Sort((a, b) => a.At.CompareTo(b.At));
            for (var i = 0; i < nodes.Count; i++)
                Connect(nodes[i].Node, nodes[(i + 1) % nodes.Count].Node);
        }
    }

    void Walk(Round round)
    {
        var (walk, at) = (round.Walk, 0f);
        for (var i = 0; i < walk.Length; i++)
        {
            var (from, to) = (walk[i], walk[(i + 1) % walk.Length]);
            var length = Vector2.Distance(from, to);
            var steps = Math.Max((int)MathF.Round(length / Step), 1);
            // The points of a round corner stand too close together to need a node each.
            if (length > 3)
                for (var step = 0; step < steps; step++)
                    Add(round, at + length * step / steps, Vector2.Lerp(from, to, (float)step / steps));
            at += length;
        }
    }

    /// Two nodes, one on each side of the road.
    void AddCrosswalk(Arm arm)
    {
        var right = new Vector2(arm.Direction.Y, -arm.Direction.X) * (arm.Road.HalfWidth + 1);
        var middle = arm.Junction.Place + arm.Direction * (arm.KerbCut + 2.6f);
        var node = lanes.NodeOf(arm);
        var groups = network.Crossroads.Find(crossroad => crossroad.Id == node.Crossroad)!.LightGroups.Count;
        var light = node.LightGroup < 0 ? -1 : (node.LightGroup + 1) % groups;
        var ends = new[] { middle + right, middle - right }.Select(place =>
            AddToRound(place, PedestrianNodeType.Default, node.Id, node.Crossroad, light)).ToArray();
        Connect(ends[0], ends[1]);
    }

    void AddAtKerb(TrafficNode node)
    {
        var at = new Vector2(node.Position.X, node.Position.Z);
        // The node looks against the traffic, so the kerb lies to its left; in a car park, the next car does.
        var (sin, cos) = MathF.SinCos(node.Heading * Angles.ToRadians);
        var place = at + new Vector2(-cos, sin) * (plan.Blocks.Exists(block => Polygon.Contains(block.Kerb, at)) ? CarPark.Width / 2 : 2.6f);
        AddToRound(place, node.Type == TrafficNodeType.Parking ? PedestrianNodeType.CarParking : PedestrianNodeType.PublicStop, node.Id, 0, -1);
    }

    PedestrianNode AddToRound(Vector2 place, PedestrianNodeType type, int trafficNode, int crossroad, int light)
    {
        var round = plan.Blocks.Find(block => Polygon.Contains(block.Kerb, place)) is { } block ? rounds[block] : outside;
        return Add(round, PlaceOn(round.Walk, place), place, type, trafficNode, crossroad, light);
    }

    PedestrianNode Add(Round round, float at, Vector2 place, PedestrianNodeType type = PedestrianNodeType.Default, int trafficNode = 0, int crossroad = 0, int light = -1)
    {
        var node = new PedestrianNode(network.NewId(), LaneBuilder.On(place, Furnishing.KerbHeight), type, trafficNode, crossroad, light);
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

    /// How far round the walk the nearest point to a place lies.
    static float PlaceOn(Vector2[] walk, Vector2 place)
    {
        var (nearest, found, at) = (float.MaxValue, 0f, 0f);
        for (var i = 0; i < walk.Length; i++)
        {
            var (from, to) = (walk[i], walk[(i + 1) % walk.Length]);
            var length = Vector2.Distance(from, to);
            var along = length < 0.01f ? 0 : Math.Clamp(Vector2.Dot(place - from, to - from) / length, 0, length);
            var distance = Vector2.Distance(place, from + (to - from) * (along / MathF.Max(length, 0.01f)));
            if (distance < nearest)
                (nearest, found) = (distance, at + along);
            at += length;
        }
        return found;
    }
}
