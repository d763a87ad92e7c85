using CitySim.Crowd;
using CitySim.Traffic;

namespace CitySim.Roads.Streaming;

/// <summary>
/// The roads and pavements of one cell of the city, with all precomputed data. A section is loaded and unloaded as a whole.
/// </summary>
public struct RoadSection : IComponent, ISaved
{
    internal PathData[] Paths;
    internal RouteNodeData[] Nodes;
    internal int[] Related;
    internal IntersectPathInfo[] Intersections;

    /// <summary>For each node, its distance in metres from the start of its path.</summary>
    internal float[] Distances;

    /// <summary>For each path, the part of a lane that it shares on the way to or from a parking place or stop.</summary>
    internal LaneShare[] Shares;
    internal float[] Turns;
    internal int[] MeetingCounts;

    /// <summary>The conflicts of all paths with others on a crossroad, one path after the other.</summary>
    internal Meeting[] Meetings;
    internal SpawnPlace[] Places;

    /// <summary>The places where people walk.</summary>
    internal PedestrianNodeData[] Pavements;
    /// <summary>Connections and crossed paths of the pavement places, to which their slices refer.</summary>
    internal int[] Ways;

    public readonly void Write(BinaryWriter writer)
    {
        writer.WriteAll(Paths);
        writer.WriteAll(Nodes);
        writer.WriteAll(Related);
        writer.WriteAll(Intersections);
        writer.WriteAll(Distances);
        writer.WriteAll(Shares);
        writer.WriteAll(Turns);
        writer.WriteAll(MeetingCounts);
        writer.WriteAll(Meetings);
        writer.WriteAll(Places);
        writer.WriteAll(Pavements);
        writer.WriteAll(Ways);
    }

    public void Read(BinaryReader reader)
    {
        Paths = reader.ReadAll<PathData>();
        Nodes = reader.ReadAll<RouteNodeData>();
        Related = reader.ReadAll<int>();
        Intersections = reader.ReadAll<IntersectPathInfo>();
        Distances = reader.ReadAll<float>();
        Shares = reader.ReadAll<LaneShare>();
        Turns = reader.ReadAll<float>();
        MeetingCounts = reader.ReadAll<int>();
        Meetings = reader.ReadAll<Meeting>();
        Places = reader.ReadAll<SpawnPlace>();
        Pavements = reader.ReadAll<PedestrianNodeData>();
        Ways = reader.ReadAll<int>();
    }
}
