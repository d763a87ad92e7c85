namespace City.Traffic;

/// <summary>Makes the lines of buses and trams. Both use the lanes of all traffic; trams use the innermost ones.</summary>
sealed class RouteBuilder(StreetPlan plan, RoadNetwork network, LaneBuilder lanes)
{
    /// <summary>Speed limit in km/h in the bends of the rails.</summary>
    const float RailCurve = 20;

    /// <summary>Distance in metres between two vehicles of a line.</summary>
    const float Apart = 250;

    internal void Build()
    {
        foreach (var (i, loop) in Loops.Buses(plan).Index())
            AddBus($"Line {i + 1}", loop);
        foreach (var (i, loop) in Loops.Trams(plan).Index())
            AddTram($"Tram {i + 1}", loop);
    }

    void AddBus(string name, List<Arm> loop)
    {
        var paths = new List<int>();
        var stops = new List<int>();
        for (var i = 0; i < loop.Count; i++)
        {
            var arm = loop[i];
            var next = loop[(i + 1) % loop.Count];
            var lane = arm.Road.Lanes - 1;
            var wayIn = network.Paths.Find(path => path.SourceNode == lanes.NodeOf(arm).Id
                && path.Groups == TrafficGroupType.PublicTransport);
            if (wayIn == null)
                paths.Add(lanes.Along(arm, lane).Id);
            else
            {
                stops.Add(wayIn.TargetNode);
                paths.AddRange([wayIn.Id, network.Paths.Find(path => path.SourceNode == wayIn.TargetNode)!.Id]);
            }
            paths.Add(Through(arm.Other, lane, next, next.Road.Lanes - 1).Id);
        }
        network.Routes.Add(new Route(network.NewId(), name, RouteType.Bus, paths, stops, Spacing: Apart));
    }

    /// <summary>Returns the path of a line through a junction. If no lane leads that way, the line gets a path of its own.</summary>
    LanePath Through(Arm from, int lane, Arm to, int targetLane, bool isRail = false)
    {
        var source = lanes.NodeOf(from).Id;
        var target = lanes.NodeOf(to).Id;
        var known = network.Paths.Find(path => path.SourceNode == source && path.SourceLane == lane && path.TargetNode == target
            && path.TargetLane == targetLane);
        if (known != null)
            return known;
        var points = LaneBuilder.Curve(from, lane, to, targetLane);
        var own = new LanePath(network.NewId(), source, LaneSide.Right, lane, target, targetLane,
            isRail ? points.ConvertAll(static point => point with { SpeedLimit = MathF.Min(point.SpeedLimit, RailCurve) }) : points,
            IsTurn: true, Priority: isRail ? 3 : 0,
            Groups: isRail ? TrafficGroupType.Tram : TrafficGroupType.PublicTransport, IsRail: isRail);
        network.Paths.Add(own);
        return own;
    }

    /// <summary>Adds a tram line. The rails are in the lanes, except where they leave them in junctions.</summary>
    void AddTram(string name, List<Arm> loop)
    {
        var paths = new List<int>();
        for (var i = 0; i < loop.Count; i++)
            paths.AddRange([lanes.Along(loop[i], 0).Id, Through(loop[i].Other, 0, loop[(i + 1) % loop.Count], 0, isRail: true).Id]);
        network.Routes.Add(new Route(network.NewId(), name, RouteType.Tram, paths,
            [.. TramStop.On(loop).Select(AddStop)], Spacing: Apart));
    }

    int AddStop(TramStop stop)
    {
        var node = new TrafficNode(network.NewId(), LaneBuilder.On(stop.Track),
            Thing.TurnTo(stop.End.Direction), lanes.NodeOf(stop.End).Crossroad,
            TrafficNodeType.TrafficPublicStop, 0, 0, Road.LaneWidth);
        network.Nodes.Add(node);
        return node.Id;
    }
}
