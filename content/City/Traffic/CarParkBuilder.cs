namespace City.Traffic;

/// Ways from the street to each place of a car park, and on to the street behind it.
sealed class CarParkBuilder(RoadNetwork network, LaneBuilder lanes)
{
    internal void Build(CarPark park)
    {
        var wayIn = MainPath(park, park.EntranceSide);
        var wayOut = MainPath(park, park.ExitSide);
        var crossroad = new Crossroad(network.NewId(), LaneBuilder.On(park.Block.Middle), [], []);
        network.Crossroads.Add(crossroad);
        foreach (var (place, heading, fromLane) in park.Places)
        {
            var node = new TrafficNode(network.NewId(), On(place), Thing.TurnTo(-heading), crossroad.Id, TrafficNodeType.Parking, 1, 0,
                Road.LaneWidth, ChanceToSpawn: 0, Weight: 0);
            network.Nodes.Add(node);
            crossroad.Nodes.Add(node.Id);
            var (entrance, exit) = park.Lanes.MinBy(lane => Polygon.DistanceTo(lane.Entrance, lane.Exit, fromLane));
            var ahead = Vector2.Normalize(exit - entrance);
            network.Paths.Add(new LanePath(network.NewId(), wayIn.SourceNode, LaneSide.Left, wayIn.SourceLane, node.Id, 0,
                [wayIn.Waypoints[0], Beside(wayIn, entrance), new(On(entrance + ahead * 3), 15), new(On(fromLane - ahead * 2), 10),
                    new(On(place), 10)],
                IsTurn: true, Priority: -1, Groups: TrafficGroupType.Default));
            network.Paths.Add(new LanePath(network.NewId(), node.Id, LaneSide.Right, 0, 0, wayOut.SourceLane,
                [new(On(place), 10, IsBackwards: true), new(On(fromLane), 10), new(On(exit - ahead * 3), 15), Beside(wayOut, exit)],
                IsTurn: true, Priority: -2, Groups: TrafficGroupType.Default, TargetPath: wayOut.Id));
        }
    }

    /// The outermost lane at a side of the block.
    LanePath MainPath(CarPark park, int side)
    {
        var road = park.Block.Roads[side];
        var along = park.Block.Kerb[(side + 1) % park.Block.Kerb.Length] - park.Block.Kerb[side];
        return lanes.Along(Vector2.Dot(road.Start.Direction, along) < 0 ? road.Start : road.End, road.Lanes - 1);
    }

    static Waypoint Beside(LanePath path, Vector2 gate)
    {
        var start = path.Waypoints[0].Position;
        var end = path.Waypoints[^1].Position;
        var along = Vector3.Normalize(end - start);
        return new Waypoint(start + along * Vector3.Dot(On(gate) - start, along), 20);
    }

    static Vector3 On(Vector2 place) => LaneBuilder.On(place);
}
