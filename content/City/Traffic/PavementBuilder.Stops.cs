namespace City.Traffic;

/// Where people wait for the bus.
sealed partial class PavementBuilder
{
    /// Metres from the middle of a shelter: to its back, behind which the way leads past, and to both sides of it.
    const float Behind = 1.3f, BesideShelter = 4.8f, BeforeBend = 6;

    /// How much people are drawn to the stop, beside the way on, and to each of its places.
    const float ToStop = 0.1f, ToPlace = 0.5f;

    /// In a shelter's own space: to its right, towards the road, and how one looks.
    static readonly (float Right, float Ahead, float Turn)[] seats = [(-1.2f, -0.4f, 0), (-0.4f, -0.4f, 0), (0.4f, -0.4f, 0)],
        standing = [(-2.8f, -0.4f, 20), (-3.5f, 0.2f, -25), (-4.2f, -0.3f, 15), (-1.8f, 0.7f, -50), (1, 0.7f, -30)];

    internal static List<Thing> SheltersOf(CityPlan city) => city.Things.FindAll(static thing => thing.Model == "Shelter");

    /// The way of a round leads behind each shelter at its side.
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

    /// One comes to its places from the side, so that nobody walks through the glass.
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

    /// Behind a shelter people go one after the other.
    float WidthAt(Vector2 place) =>
        shelters.Exists(thing => Vector2.Distance(Flat(thing), place) < BesideShelter + 0.5f) ? 0.3f : 1.5f;

    static Vector2 Flat(Thing thing) => new(thing.Place.X, thing.Place.Z);

    static Vector2 FacingOf(Thing thing)
    {
        var (sin, cos) = MathF.SinCos(thing.Turn * Angles.ToRadians);
        return new Vector2(sin, cos);
    }
}
