using System.Runtime.InteropServices;
using CitySim.Roads;

namespace CitySim.Crowd;

/// <summary>All pedestrian ways of a city. A node is identified by its number.</summary>
public sealed partial class PedestrianGraph(PedestrianNodeData[] nodes, int[] related)
{
    readonly List<int> all = [.. Enumerable.Range(0, nodes.Length).Where(node => nodes[node].Capacity != 0)];

    public int Count => nodes.Length;

    /// <summary>Numbers of all loaded nodes.</summary>
    public ReadOnlySpan<int> All => CollectionsMarshal.AsSpan(all);

    /// <summary>Increases whenever nodes are loaded or unloaded.</summary>
    public int Changes { get; private set; }

    public ref readonly PedestrianNodeData this[int node] => ref nodes[node];

    public ReadOnlySpan<int> GetConnected(int node) => nodes[node].Connected.Of(related);

    /// <summary>Returns the driving paths that the crosswalk at this node crosses.</summary>
    public ReadOnlySpan<int> GetCrossedPaths(int node) => nodes[node].CrossedPaths.Of(related);

    public bool IsCrossing(int from, int to) => nodes[from].Crosswalk >= 0 && nodes[from].Crosswalk == nodes[to].Crosswalk;

    /// <summary>Returns the plain node nearest to a place, for a person who appears there.</summary>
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
        // For a graph whose nodes are loaded later, only their number is written.
        writer.Write(all.Count == 0 ? nodes.Length : 0);
        writer.WriteAll(all.Count == 0 ? [] : nodes);
        writer.WriteAll(related);
    }

    internal static PedestrianGraph Read(BinaryReader reader) =>
        new([.. new PedestrianNodeData[reader.ReadInt32()], .. reader.ReadAll<PedestrianNodeData>()], reader.ReadAll<int>());
}
