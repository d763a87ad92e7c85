using CitySim.Roads.Streaming;

namespace CitySim.Crowd;

/// <summary>
/// Loads and unloads parts of the pavements. A node keeps its number; while it isn't loaded, it has no capacity and no way leads to it.
/// </summary>
public sealed partial class PedestrianGraph
{
    readonly FreeParts freeRelated = new();

    /// <summary>Creates a graph for this number of nodes, none of which is loaded yet.</summary>
    internal static PedestrianGraph Of(int places) => new(new PedestrianNodeData[places], []);

    public bool IsLoaded(int node) => nodes[node].Capacity != 0;

    /// <summary>
    /// Loads a section whose nodes have the numbers from <paramref name="first"/> on. Call <see cref="Link"/> afterwards.
    /// </summary>
    internal void Add(in RoadSection section, int first)
    {
        var start = freeRelated.Put(section.Ways, ref related);
        for (var i = 0; i < section.Pavements.Length; i++)
        {
            var place = section.Pavements[i];
            nodes[first + i] = place with { Connected = place.Connected.MovedBy(start), CrossedPaths = place.CrossedPaths.MovedBy(start) };
            all.Add(first + i);
        }
        Changes++;
    }

    internal void Remove(in RoadSection section, int first)
    {
        if (section.Pavements.Length == 0)
            return;
        // The connections of a section's nodes are stored one after the other, starting with those of its first node.
        freeRelated.GiveBack(nodes[first].Connected.Start, section.Ways.Length);
        Array.Clear(nodes, first, section.Pavements.Length);
        all.RemoveRange(all.IndexOf(first), section.Pavements.Length);
        Changes++;
    }

    /// <summary>Connects the nodes of a section with all nodes that are loaded now.</summary>
    internal void Link(in RoadSection section, int first)
    {
        for (var i = 0; i < section.Pavements.Length; i++)
        {
            ref var place = ref nodes[first + i];
            var count = 0;
            foreach (var next in section.Pavements[i].Connected.Of(section.Ways))
                if (IsLoaded(next))
                    related[place.Connected.Start + count++] = next;
            place.Connected = place.Connected with { Count = count };
        }
    }
}
