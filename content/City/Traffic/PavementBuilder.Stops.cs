namespace City.Traffic;

/// <summary>The places where people wait for the bus.</summary>
sealed partial class PavementBuilder
{
    /// <summary>Distance in metres from the middle of a shelter to the path behind it.</summary>
    const float Behind = 1.3f;

    /// <summary>Distance in metres from the middle of a shelter to each of its sides, where the path is narrow.</summary>
    const float BesideShelter = 4.8f;

    /// <summary>Distance in metres from the middle of a shelter to the points at which the path begins to bend.</summary>
    const float BeforeBend = 6;

    /// <summary>Probability weight of choosing the stop; walking on has 1.</summary>
    const float ToStop = 0.1f;

    /// <summary>Probability weight of choosing one of the places at a stop.</summary>
    const float ToPlace = 0.5f;

    /// <summary>Places relative to a shelter: distance to its right, distance towards the road, and direction in degrees.</summary>
    static readonly (float Right, float Ahead, float Turn)[] seats = [(-1.2f, -0.4f, 0), (-0.4f, -0.4f, 0), (0.4f, -0.4f, 0)],
        standing = [(-2.8f, -0.4f, 20), (-3.5f, 0.2f, -25), (-4.2f, -0.3f, 15), (-1.8f, 0.7f, -50), (1, 0.7f, -30)];

    internal static List<Thing> SheltersOf(CityPlan city) => city.Things.FindAll(static thing => thing.Model == "Shelter");

    /// <summary>Returns a path around a block that leads behind the shelters on it.</summary>
    internal static Vector2[] Bypass(Vector2[] round, List<Thing> things)
    {
        var points = new List<Vector2>();
        for (var i = 0; i < round.Length; i++)
        {
            var (from, to) = (round[i], round[(i + 1) % round.Length]);
            points.Add(from);
            foreach (var shelter in things.Where(thing => thing.Model == "Shelter" && Polygon.DistanceTo(from, to, Flat(thing)) < 1)
                .OrderBy(thing => Vector2.Distance(from, Flat(thing))))
                points.AddRange(BendsAt(shelter, Vector2.Normalize(to - from)));
        }
        return [.. points];
    }

    static IEnumerable<Vector2> BendsAt(Thing shelter, Vector2 along)
    {
        var back = -FacingOf(shelter);
        yield return Flat(shelter) - along * BeforeBend + back * 0.35f;
        yield return Flat(shelter) - along * BesideShelter + back * Behind;
        yield return Flat(shelter) + along * BesideShelter + back * Behind;
        yield return Flat(shelter) + along * BeforeBend + back * 0.35f;
    }

    /// <summary>Adds the places of a stop. People reach them from the side, since the shelter's back is made of glass.</summary>
    void AddStop(TrafficNode node)
    {
        var shelter = shelters.MinBy(thing => Vector3.DistanceSquared(thing.Place, node.Position));
        var ahead = FacingOf(shelter);
        var right = new Vector2(ahead.Y, -ahead.X);
        var way = ways.MinBy(way => Vector2.Distance(Nearest(way, Flat(shelter) - ahead * Behind), Flat(shelter) - ahead * Behind))!;
        foreach (var bend in BendsAt(shelter, right))
            On(way, Nearest(way, bend));
        var side = Flat(shelter) - right * 4.9f + ahead * 0.5f;
        var entry = new PedestrianNode(network.NewId(), LaneBuilder.On(side, Furnishing.KerbHeight),
            PedestrianNodeType.Default, Width: 0.3f,
            Weight: ToStop);
        network.PedestrianNodes.Add(entry);
        Connect(entry, On(way, Nearest(way, Flat(shelter) - right * BeforeBend)));
        foreach (var (type, places) in new[] { (PedestrianNodeType.PublicStop, standing), (PedestrianNodeType.Sit, seats) })
            foreach (var place in places)
                AddStay(entry, type, Flat(shelter) + right * place.Right + ahead * place.Ahead, shelter.Turn + place.Turn, ToPlace,
                    trafficNode: node.Id);
    }

    /// <summary>Returns the width in metres of the path at a place. Behind a shelter people walk one after the other.</summary>
    float WidthAt(Vector2 place) =>
        shelters.Exists(thing => Vector2.Distance(Flat(thing), place) < BesideShelter + 0.5f) ? 0.3f : 1.5f;

    static Vector2 Flat(Thing thing) => new(thing.Place.X, thing.Place.Z);

    static Vector2 FacingOf(Thing thing)
    {
        var (sin, cos) = MathF.SinCos(thing.Turn * Angles.ToRadians);
        return new Vector2(sin, cos);
    }
}
