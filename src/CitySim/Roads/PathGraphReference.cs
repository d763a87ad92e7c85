namespace CitySim.Roads;

/// <summary>Holds the road graph of the city. There is one entity with it, loaded with the city's scene.</summary>
public struct PathGraphReference : IComponent, ISaved
{
    public PathGraph Graph;

    public readonly void Write(BinaryWriter writer) => Graph.Write(writer);

    public void Read(BinaryReader reader) => Graph = PathGraph.Read(reader);
}
