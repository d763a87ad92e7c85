namespace City.Traffic;

/// The lines of bus and tram. The bus drives in the lanes of all; the tram has rails of its own in the innermost ones.
sealed class RouteBuilder(StreetPlan plan, RoadNetwork network, LaneBuilder lanes)
{
    internal void Build()
    {
        AddBus(Loops.Bus(plan));
        AddTram(Loops.Tram(plan));
    }

    void AddBus(List<Arm> loop)
    {
        var paths = new List<int>();
        var stops = new List<int>();
        for (var i = 0; i < loop.Count; i++)
        {
            var arm = loop[i];
            var next = loop[(i + 1) % loop.Count];
            var lane = arm.Road.Lanes - 1;
            var wayIn = network.Paths.Find(path => path.SourceNode == lanes.NodeOf(arm).Id && path.Groups == TrafficGroupType.PublicTransport);
            if (wayIn == null)
                paths.Add(lanes.Along(arm, lane).Id);
            else
            {
                stops.Add(wayIn.TargetNode);
                paths.AddRange([wayIn.Id, network.Paths.Find(path => path.SourceNode == wayIn.TargetNode)!.Id]);
            }
            paths.Add(Through(arm.Other, lane, next, next.Road.Lanes - 1).Id);
        }
        network.Routes.Add(new Route(network.NewId(), "Line 1", RouteType.Bus, paths, stops));
    }

    /// Where no lane leads as the bus wants to go, it has a way of its own.
    LanePath Through(Arm from, int lane, Arm to, int targetLane)
    {
        var source = lanes.NodeOf(from).Id;
        var target = lanes.NodeOf(to).Id;
        var known = network.Paths.Find(path => path.SourceNode == source && path.SourceLane == lane && path.TargetNode == target
            && path.TargetLane == targetLane);
        if (known != null)
            return known;
        var own = new LanePath(network.NewId(), source, LaneSide.Right, lane, target, targetLane,
            LaneBuilder.Curve(from, lane, to, targetLane), IsTurn: true, Groups: TrafficGroupType.PublicTransport);
        network.Paths.Add(own);
        return own;
    }

    void AddTram(List<Arm> loop)
    {
        var paths = new List<int>();
        for (var i = 0; i < loop.Count; i++)
        {
            var arm = loop[i];
            var next = loop[(i + 1) % loop.Count];
            paths.Add(AddRail(arm, LaneSide.Left, arm.Other, LaneBuilder.PointsAlong(arm, 0)));
            paths.Add(AddRail(arm.Other, LaneSide.Right, next, LaneBuilder.Curve(arm.Other, 0, next, 0)));
        }
        network.Routes.Add(new Route(network.NewId(), "Tram 1", RouteType.Tram, paths, [], Spacing: 20));
    }

    int AddRail(Arm from, LaneSide side, Arm to, List<Waypoint> points)
    {
        var rail = new LanePath(network.NewId(), lanes.NodeOf(from).Id, side, 0, lanes.NodeOf(to).Id, 0, points, Priority: 3,
            Groups: TrafficGroupType.Tram, IsRail: true);
        network.Paths.Add(rail);
        return rail.Id;
    }
}
