using CitySim.Crowd;
using CitySim.Traffic;

namespace CitySim.Roads.Streaming;

/// All paths that begin at the crossroads of one cell, with what was worked out for them, and the pavements there. They come and go
/// together.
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

    /// Where people walk, and how one gets from there to others.
    internal PedestrianNodeData[] Pavements;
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
