namespace CitySim.Roads.Records;

/// <summary>
/// Everything that traffic and pedestrians need to know about the streets, as written by the makers of a city. Ids are unique among all
/// records. Units are metres, seconds, km/h and degrees.
/// </summary>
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
