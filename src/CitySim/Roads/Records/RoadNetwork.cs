namespace CitySim.Roads.Records;

/// All that traffic and pedestrians need to know of the streets, as the makers of a city write it down. Ids are unique among
/// all records; metres, seconds, km/h, degrees.
public sealed class RoadNetwork
{
    int lastId;

    public List<Crossroad> Crossroads { get; } = [];

    public List<TrafficNode> Nodes { get; } = [];

    public List<LanePath> Paths { get; } = [];

    public List<PedestrianNode> PedestrianNodes { get; } = [];

    public List<Route> Routes { get; } = [];

    public List<TrafficArea> Areas { get; } = [];

    public int NewId() => ++lastId;
}
