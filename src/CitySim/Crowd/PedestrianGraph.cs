using System.Runtime.InteropServices;
using CitySim.Roads;

namespace CitySim.Crowd;

/// All ways of a city for those on foot. A node is named by its number.
public sealed partial class PedestrianGraph(PedestrianNodeData[] nodes, int[] related)
{
    readonly List<int> all = [.. Enumerable.Range(0, nodes.Length).Where(node => nodes[node].Capacity != 0)];

    public int Count => nodes.Length;

    /// The numbers of those that are there.
    public ReadOnlySpan<int> All => CollectionsMarshal.AsSpan(all);

    /// Goes up whenever some come or go.
    public int Changes { get; private set; }

    public ref readonly PedestrianNodeData this[int node] => ref nodes[node];

    public ReadOnlySpan<int> GetConnected(int node) => nodes[node].Connected.Of(related);

    /// The paths of cars over which the crosswalk at this node leads.
    public ReadOnlySpan<int> GetCrossedPaths(int node) => nodes[node].CrossedPaths.Of(related);

    public bool IsCrossing(int from, int to) => nodes[from].Crosswalk >= 0 && nodes[from].Crosswalk == nodes[to].Crosswalk;

    /// The place that is nearest to somebody who comes out of nowhere.
    public int Nearest(Vector3 place)
    {
        var (nearest, found) = (float.MaxValue, 0);
        foreach (var node in all)
            if (nodes[node].Type == Roads.Records.PedestrianNodeType.Default
                && Vector3.DistanceSquared(nodes[node].Position, place) is var distance
                && distance < nearest)
                (nearest, found) = (distance, node);
        return found;
    }

    internal void Write(BinaryWriter writer)
    {
        // Those that are to come are only counted.
        writer.Write(all.Count == 0 ? nodes.Length : 0);
        writer.WriteAll(all.Count == 0 ? [] : nodes);
        writer.WriteAll(related);
    }

    internal static PedestrianGraph Read(BinaryReader reader) =>
        new([.. new PedestrianNodeData[reader.ReadInt32()], .. reader.ReadAll<PedestrianNodeData>()], reader.ReadAll<int>());
}
