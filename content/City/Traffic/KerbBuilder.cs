namespace City.Traffic;

/// Ways from the lanes to free places at the kerb and back, and the same for stops of the bus.
sealed class KerbBuilder(KerbPlan kerbs, RoadNetwork network, LaneBuilder lanes)
{
    const int MostPlacesPerSide = 2;

    /// Metres before a place where one leaves the lane, and after it where one is back.
    const float Approach = 9;

    internal void Build()
    {
        foreach (var side in kerbs.Places.Where(place => place.Use != KerbUse.Car).GroupBy(place => place.Arm))
        {
            KerbPlace[] places = [.. side.Where(place => place.Use == KerbUse.Stop),
                .. side.Where(place => place.Use == KerbUse.Free && HasRoom(place)).Take(MostPlacesPerSide)];
            if (places.Length == 0)
                continue;
            var crossroad = new Crossroad(network.NewId(), LaneBuilder.On(places[0].Place), [], []);
            network.Crossroads.Add(crossroad);
            foreach (var place in places)
                Connect(place, crossroad);
        }
    }

    /// One must leave the lane and be back before it ends.
    bool HasRoom(KerbPlace place)
    {
        var main = lanes.Along(place.Arm, place.Arm.Road.Lanes - 1);
        return MathF.Min(Before(main.Waypoints[0]), Before(main.Waypoints[^1])) > Approach + 1;

        float Before(Waypoint end) => MathF.Abs(Vector2.Dot(new Vector2(end.Position.X, end.Position.Z) - place.Place, place.Heading));
    }

    void Connect(KerbPlace place, Crossroad crossroad)
    {
        var isStop = place.Use == KerbUse.Stop;
        var lane = place.Arm.Road.Lanes - 1;
        var main = lanes.Along(place.Arm, lane);
        // Nobody parks yet.
        var chance = isStop ? 1 : 0;
        // A node's heading points against the traffic of its right lanes.
        var node = new TrafficNode(network.NewId(), LaneBuilder.On(place.Place), Thing.TurnTo(-place.Heading), crossroad.Id,
            isStop ? TrafficNodeType.TrafficPublicStop : TrafficNodeType.Parking, 1, 0, Road.LaneWidth, ChanceToSpawn: chance,
            Weight: chance);
        network.Nodes.Add(node);
        crossroad.Nodes.Add(node.Id);

        var start = main.Waypoints[0].Position;
        var end = main.Waypoints[^1].Position;
        var along = Vector3.Normalize(end - start);
        var beside = start + along * Vector3.Dot(node.Position - start, along);
        var groups = isStop ? TrafficGroupType.PublicTransport : TrafficGroupType.Default | TrafficGroupType.Taxi | TrafficGroupType.Police;
        var step = new Vector3(place.Heading.X, 0, place.Heading.Y) * 2;
        network.Paths.Add(new LanePath(network.NewId(), main.SourceNode, LaneSide.Left, lane, node.Id, 0,
            [main.Waypoints[0], new(beside - along * Approach, 20), new(node.Position - step, 10), new(node.Position, 10)], IsTurn: true,
            Priority: -1, Groups: groups));
        // Buses go on to the end of the road; others end on the lane's own path.
        List<Waypoint> wayOut = [new(node.Position, 10), new(node.Position + step, 10), new(beside + along * Approach, 20)];
        network.Paths.Add(isStop
            ? new LanePath(network.NewId(), node.Id, LaneSide.Right, 0, main.TargetNode, lane, [.. wayOut, main.Waypoints[^1]], IsTurn: true,
                Priority: -2, Groups: groups, EndsOnOppositeSide: true)
            : new LanePath(network.NewId(), node.Id, LaneSide.Right, 0, 0, lane, wayOut, IsTurn: true, Priority: -2, Groups: groups,
                TargetPath: main.Id));
    }
}
