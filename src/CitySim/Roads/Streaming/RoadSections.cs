namespace CitySim.Roads.Streaming;

/// On the entity that has the graph, when its roads come and go with the player.
public struct RoadSections : IComponent, ISaved
{
    public RoadSectionData[] All;

    /// The file of a section.
    public static string PathOf(int section) => $"City/Roads/{section}.entities";

    public readonly void Write(BinaryWriter writer) => writer.WriteAll(All);

    public void Read(BinaryReader reader) => All = reader.ReadAll<RoadSectionData>();
}
