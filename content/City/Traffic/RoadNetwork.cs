namespace City.Traffic;

/// All that traffic and pedestrians need to know of the streets, as it is written to the game's files. Ids are unique
/// among all records; metres, seconds, km/h, degrees.
sealed class RoadNetwork
{
    public List<Crossroad> Crossroads { get; } = [];

    public List<TrafficNode> Nodes { get; } = [];

    public List<LanePath> Paths { get; } = [];

    public List<PedestrianNode> PedestrianNodes { get; } = [];

    public List<Route> Routes { get; } = [];

    int lastId;

    internal int NewId() => ++lastId;

    internal static RoadNetwork Make(StreetPlan plan, KerbPlan kerbs)
    {
        var network = new RoadNetwork();
        var lanes = new LaneBuilder(plan, network);
        lanes.Build();
        new KerbBuilder(kerbs, network, lanes).Build();
        var parks = new CarParkBuilder(network, lanes);
        foreach (var block in plan.Blocks.Where(block => block.Use == BlockUse.CarPark))
            parks.Build(new CarPark(block));
        new RouteBuilder(plan, network, lanes).Build();
        new PavementBuilder(plan, network, lanes).Build();
        CrossingFinder.Find(network.Paths);
        return network;
    }
}
