namespace City.Traffic;

/// <summary>Makes paths from the street to each free place of a car park, and on to the street behind it.</summary>
sealed class CarParkBuilder(RoadNetwork network, LaneBuilder lanes, IReadOnlyList<Thing> things)
{
    /// <summary>Radius in metres of the bends at the gates.</summary>
    const float GateRadius = 6;

    /// <summary>Radius in metres of the bends into parking places.</summary>
    const float PlaceRadius = 4.8f;

    /// <summary>A parking place counts as occupied if a thing stands within this distance in metres.</summary>
    const float Taken = 1.3f;

    /// <summary>Probability weight of choosing the whole car park; driving on has 1.</summary>
    const float Weight = 0.3f;

    internal void Build(CarPark park)
    {
        var wayIn = MainPath(park, park.EntranceSide);
        var wayOut = MainPath(park, park.ExitSide);
        var free = park.Places.FindAll(place => !things.Any(thing => Vector2.Distance(new(thing.Place.X, thing.Place.Z),
            place.Place) < Taken));
        foreach (var aisle in free.GroupBy(place => park.Lanes.MinBy(lane => Polygon.DistanceTo(lane.Entrance, lane.Exit, place.FromLane))))
        {
            var (entrance, exit) = aisle.Key;
            var (onto, off) = (Beside(wayIn, entrance), Beside(wayOut, exit));
            if (!HasRoom(wayIn, onto) || !HasRoom(wayOut, off))
                continue;
            // Each aisle is a crossroad of its own, so that only one car drives through it at a time.
            var crossroad = new Crossroad(network.NewId(), LaneBuilder.On((entrance + exit) / 2), [], []);
            network.Crossroads.Add(crossroad);
            foreach (var (place, heading, fromLane) in aisle)
            {
                var node = new TrafficNode(network.NewId(), LaneBuilder.On(place, Furnishing.KerbHeight),
                    Thing.TurnTo(-heading), crossroad.Id,
                    TrafficNodeType.Parking, 1, 0, Road.LaneWidth, ChanceToSpawn: 0, Weight: Weight / free.Count);
                network.Nodes.Add(node);
                crossroad.Nodes.Add(node.Id);
                AddWays(park, node, place, fromLane, Vector2.Normalize(exit - entrance), (wayIn, onto), (wayOut, off));
            }
        }
    }

    /// <summary>Adds the paths of one place. Cars drive in forwards, and back out along the same bend until they face the exit.</summary>
    void AddWays(CarPark park, TrafficNode node, Vector2 place, Vector2 fromLane, Vector2 ahead, (LanePath Lane, Vector2 Gate) wayIn,
        (LanePath Lane, Vector2 Gate) wayOut)
    {
        var start = wayIn.Lane.Waypoints[0];
        var bend = Curves.Round((fromLane - ahead * (PlaceRadius + 1), 0), (fromLane, PlaceRadius), (place, 0));
        List<Waypoint> points = [start];
        foreach (var point in Curves.Round((Flat(start), 0), (wayIn.Gate, GateRadius), (bend[0], 0)).Skip(1).SkipLast(1))
            points.Add(At(park, point, 15));
        points.AddRange(bend.Select(point => At(park, point, 10)));
        network.Paths.Add(new LanePath(network.NewId(), wayIn.Lane.SourceNode, LaneSide.Left, wayIn.Lane.SourceLane, node.Id, 0, points,
            IsTurn: true, Priority: -1, Groups: TrafficGroupType.Default));

        bend.Reverse();
        points = [.. bend.SkipLast(1).Select(point => At(park, point, 6, isBackwards: true)), At(park, bend[^1], 15)];
        foreach (var point in Curves.Round((bend[^1], 0), (wayOut.Gate, GateRadius), (wayOut.Gate + AlongOf(wayOut.Lane) * 9, 0))
            .Skip(1).SkipLast(1))
            points.Add(At(park, point, 15));
        network.Paths.Add(new LanePath(network.NewId(), node.Id, LaneSide.Right, 0, 0,
            wayOut.Lane.SourceLane, points, IsTurn: true, Priority: -2,
            Groups: TrafficGroupType.Default, TargetPath: wayOut.Lane.Id));
    }

    /// <summary>Returns the outermost lane at a side of the block.</summary>
    LanePath MainPath(CarPark park, int side)
    {
        var road = park.Block.Roads[side];
        var along = park.Block.Kerb[(side + 1) % park.Block.Kerb.Length] - park.Block.Kerb[side];
        return lanes.Along(Vector2.Dot(road.Start.Direction, along) < 0 ? road.Start : road.End, road.Lanes - 1);
    }

    /// <summary>Returns a waypoint at the height of the ground: the ground of the block is as high as its pavements.</summary>
    static Waypoint At(CarPark park, Vector2 place, float limit, bool isBackwards = false) =>
        new(LaneBuilder.On(place, Polygon.Contains(park.Block.Kerb, place) ? Furnishing.KerbHeight : 0), limit, IsBackwards: isBackwards);

    /// <summary>Returns the point of a lane that is nearest to a gate.</summary>
    static Vector2 Beside(LanePath path, Vector2 gate) =>
        Flat(path.Waypoints[0]) + AlongOf(path) * Vector2.Dot(gate - Flat(path.Waypoints[0]), AlongOf(path));

    static bool HasRoom(LanePath path, Vector2 place) =>
        Vector2.Dot(place - Flat(path.Waypoints[0]), AlongOf(path)) > GateRadius + 1
        && Vector2.Dot(Flat(path.Waypoints[^1]) - place, AlongOf(path)) > GateRadius + 2;

    static Vector2 AlongOf(LanePath path) => Vector2.Normalize(Flat(path.Waypoints[^1]) - Flat(path.Waypoints[0]));

    static Vector2 Flat(Waypoint point) => new(point.Position.X, point.Position.Z);
}
