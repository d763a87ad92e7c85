namespace CitySim.Roads;

/// On one entity, which comes with the streets.
public struct PathGraphReference : IComponent, ISaved
{
    public PathGraph Graph;

    public readonly void Write(BinaryWriter writer) => Graph.Write(writer);

    public void Read(BinaryReader reader) => Graph = PathGraph.Read(reader);
}
