using CitySim.Core;

namespace CitySim.Roads.Streaming;

/// <summary>Lists the sections of a city whose roads are loaded around the player. It is on the entity that has the road graph.</summary>
public struct RoadSections : IComponent, ISaved
{
    public RoadSectionData[] All;

    /// <summary>Returns the address of a section's file.</summary>
    public static string PathOf(int section) => $"City/Roads/{section}.entities";

    /// <summary>Loads a section in the background. Returns null if there is no such file.</summary>
    internal static async Task<RoadSection?> Load(int section) =>
        await EntityLoaderManager.Load<EntityScene>(PathOf(section)) is { } scene ? await Task.Run(() => Read(scene)) : null;

    /// <summary>Reads a section from a file that contains nothing else.</summary>
    public static RoadSection Read(EntityScene scene)
    {
        using var file = new EntityWorld();
        file.Load(scene);
        return file.Single<RoadSection>();
    }

    public readonly void Write(BinaryWriter writer) => writer.WriteAll(All);

    public void Read(BinaryReader reader) => All = reader.ReadAll<RoadSectionData>();
}
