namespace City.Traffic;

/// <summary>Makes paths between the lanes and the free places at the kerb, and the same for bus stops.</summary>
sealed class KerbBuilder(KerbPlan kerbs, RoadNetwork network, LaneBuilder lanes)
{
    const int MostPlacesPerSide = 3;

    /// <summary>Least distance in metres between a usable place and a parked car, since cars drive in and out forwards.</summary>
    const float Room = 11;

    /// <summary>Probability weight of choosing a place; driving on has 1.</summary>
    const float Weight = 0.03f;

    internal void Build()
    {
        var taken = kerbs.Places.Where(static place => place.Use == KerbUse.Car).ToLookup(static place => place.Arm);
        foreach (var side in kerbs.Places.Where(place => place.Use != KerbUse.Car).GroupBy(place => place.Arm))
        {
            List<KerbPlace> places = [.. side.Where(static place => place.Use == KerbUse.Stop)];
            foreach (var place in side)
                if (place.Use == KerbUse.Free && places.Count < MostPlacesPerSide && HasRoom(place)
                    && !places.Concat(taken[place.Arm]).Any(other => Vector2.Distance(other.Place, place.Place) < Room))
                    places.Add(place);
            if (places.Count == 0)
                continue;
            var crossroad = new Crossroad(network.NewId(), LaneBuilder.On(places[0].Place), [], []);
            network.Crossroads.Add(crossroad);
            foreach (var place in places)
                Connect(place, crossroad);
        }
    }

    /// <summary>Returns true if a vehicle can leave the lane and return to it before the lane ends.</summary>
    bool HasRoom(KerbPlace place)
    {
        var main = lanes.Along(place.Arm, place.Arm.Road.Lanes - 1);
        return MathF.Min(Before(main.Waypoints[0]), Before(main.Waypoints[^1])) > KerbWays.Approach + 1;

        float Before(Waypoint end) => MathF.Abs(Vector2.Dot(new Vector2(end.Position.X, end.Position.Z) - place.Place, place.Heading));
    }

    void Connect(KerbPlace place, Crossroad crossroad)
    {
        var isStop = place.Use == KerbUse.Stop;
        var lane = place.Arm.Road.Lanes - 1;
        var main = lanes.Along(place.Arm, lane);
        // The heading of a node points against the traffic of its right lanes.
        var node = new TrafficNode(network.NewId(), LaneBuilder.On(place.Place), Thing.TurnTo(-place.Heading), crossroad.Id,
            isStop ? TrafficNodeType.TrafficPublicStop : TrafficNodeType.Parking, 1, 0, Road.LaneWidth,
            ChanceToSpawn: isStop ? 1 : 0, Weight: isStop ? 1 : Weight);
        network.Nodes.Add(node);
        crossroad.Nodes.Add(node.Id);

        var start = Flat(main.Waypoints[0]);
        var along = Vector2.Normalize(Flat(main.Waypoints[^1]) - start);
        var beside = start + along * Vector2.Dot(place.Place - start, along);
        var groups = isStop ? TrafficGroupType.PublicTransport : TrafficGroupType.Default | TrafficGroupType.Taxi | TrafficGroupType.Police;
        KerbWays.Add(network, main, node, beside, along, groups, [main.Waypoints[0]], isStop ? main.Waypoints[^1] : null);
    }

    static Vector2 Flat(Waypoint point) => new(point.Position.X, point.Position.Z);
}
