using CitySim.Traffic;

namespace CitySim.Roads.Streaming;

/// All paths that begin at the crossroads of one cell, with what was worked out for them. They come and go together.
public struct RoadSection : IComponent, ISaved
{
    internal PathData[] Paths;
    internal RouteNodeData[] Nodes;
    internal int[] Related;
    internal IntersectPathInfo[] Intersections;

    /// For each node, the metres from the start of its path.
    internal float[] Distances;

    /// For each path.
    internal LaneShare[] Shares;
    internal float[] Turns;
    internal int[] MeetingCounts;

    /// Of all paths, one after the other.
    internal Meeting[] Meetings;
    internal SpawnPlace[] Places;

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
    }
}
