using CitySim.Roads;

namespace CitySim.Crowd;

/// All ways of a city for those on foot. A node is named by its number.
public sealed class PedestrianGraph(PedestrianNodeData[] nodes, int[] related)
{
    public int Count => nodes.Length;

    public ref readonly PedestrianNodeData this[int node] => ref nodes[node];

    public ReadOnlySpan<int> GetConnected(int node) => nodes[node].Connected.Of(related);

    /// The paths of cars over which the crosswalk at this node leads.
    public ReadOnlySpan<int> GetCrossedPaths(int node) => nodes[node].CrossedPaths.Of(related);

    public bool IsCrossing(int from, int to) => nodes[from].Crosswalk >= 0 && nodes[from].Crosswalk == nodes[to].Crosswalk;

    /// The place that is nearest to somebody who comes out of nowhere.
    public int Nearest(Vector3 place)
    {
        var (nearest, found) = (float.MaxValue, 0);
        for (var node = 0; node < nodes.Length; node++)
            if (nodes[node].Type == Roads.Records.PedestrianNodeType.Default
                && Vector3.DistanceSquared(nodes[node].Position, place) is var distance
                && distance < nearest)
                (nearest, found) = (distance, node);
        return found;
    }

    internal void Write(BinaryWriter writer)
    {
        writer.WriteAll(nodes);
        writer.WriteAll(related);
    }

    internal static PedestrianGraph Read(BinaryReader reader) => new(reader.ReadAll<PedestrianNodeData>(), reader.ReadAll<int>());
}
