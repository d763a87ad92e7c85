using CitySim.Core;

namespace CitySim.Roads.Streaming;

/// On the entity that has the graph, when its roads come and go with the player.
public struct RoadSections : IComponent, ISaved
{
    public RoadSectionData[] All;

    /// The file of a section.
    public static string PathOf(int section) => $"City/Roads/{section}.entities";

    /// Null when there is no such file. It is read while the game goes on.
    internal static async Task<RoadSection?> Load(int section) =>
        await EntityLoaderManager.Load<EntityScene>(PathOf(section)) is { } scene ? await Task.Run(() => Read(scene)) : null;

    /// From a file that has nothing else in it.
    public static RoadSection Read(EntityScene scene)
    {
        using var file = new EntityWorld();
        file.Load(scene);
        return file.Single<RoadSection>();
    }

    public readonly void Write(BinaryWriter writer) => writer.WriteAll(All);

    public void Read(BinaryReader reader) => All = reader.ReadAll<RoadSectionData>();
}
