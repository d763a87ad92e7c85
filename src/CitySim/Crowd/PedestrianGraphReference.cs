namespace CitySim.Crowd;

/// <summary>Holds the pavement graph. There is one entity with it, loaded with the city's scene.</summary>
public struct PedestrianGraphReference : IComponent, ISaved
{
    public PedestrianGraph Graph;

    public readonly void Write(BinaryWriter writer) => Graph.Write(writer);

    public void Read(BinaryReader reader) => Graph = PedestrianGraph.Read(reader);
}
