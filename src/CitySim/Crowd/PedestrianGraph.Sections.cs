using CitySim.Roads.Streaming;

namespace CitySim.Crowd;

/// Where pavements come and go with the player, a place keeps its number. While it is missing, nobody finds room there, and no way leads
/// to it.
public sealed partial class PedestrianGraph
{
    readonly FreeParts freeRelated = new();

    /// Pavements that are to come: so many places in all.
    internal static PedestrianGraph Of(int places) => new(new PedestrianNodeData[places], []);

    public bool IsLoaded(int node) => nodes[node].Capacity != 0;

    /// Whose places are numbered from there on. Link has to follow.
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
        // The list begins with the ways of its first place.
        freeRelated.GiveBack(nodes[first].Connected.Start, section.Ways.Length);
        Array.Clear(nodes, first, section.Pavements.Length);
        all.RemoveRange(all.IndexOf(first), section.Pavements.Length);
        Changes++;
    }

    /// Lets its places lead to those that are there now.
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
