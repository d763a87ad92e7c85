namespace CitySim.Crowd;

/// On one entity, which comes with the streets.
public struct PedestrianGraphReference : IComponent, ISaved
{
    public PedestrianGraph Graph;

    public readonly void Write(BinaryWriter writer) => Graph.Write(writer);

    public void Read(BinaryReader reader) => Graph = PedestrianGraph.Read(reader);
}
