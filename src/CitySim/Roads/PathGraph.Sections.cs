using CitySim.Roads.Streaming;

namespace CitySim.Roads;

/// <summary>
/// Loads and unloads parts of the road graph. A path keeps its number; while it isn't loaded, it has no points and no path leads to it.
/// </summary>
public sealed partial class PathGraph
{
    readonly FreeParts freeNodes = new(), freeRelated = new(), freeIntersections = new();

    /// <summary>Creates a graph for this number of paths, none of which is loaded yet.</summary>
    internal static PathGraph Of(int paths, LightCycle[] lights, ParkingPlace[] places)
    {
        var all = new PathData[paths];
        Array.Fill(all, PathData.Missing);
        return new PathGraph(all, [], [], [], lights, places);
    }

    public bool IsLoaded(int path) => paths[path].NodeCount > 0;

    /// <summary>
    /// Loads a section whose paths have the numbers from <paramref name="first"/> on. Call <see cref="Link(in RoadSection, int)"/>
    /// afterwards.
    /// </summary>
    internal void Add(in RoadSection section, int first)
    {
        var (node, other, crossing) = (freeNodes.Put(section.Nodes, ref nodes), freeRelated.Put(section.Related, ref related),
            freeIntersections.Put(section.Intersections, ref intersections));
        for (var i = 0; i < section.Paths.Length; i++)
        {
            var path = section.Paths[i];
            paths[first + i] = path with
            {
                NodeIndex = path.NodeIndex + node,
                Connected = path.Connected.MovedBy(other), Neighbours = path.Neighbours.MovedBy(other),
                Parallels = path.Parallels.MovedBy(other),
                Intersections = path.Intersections.MovedBy(crossing),
            };
        }
    }

    internal void Remove(in RoadSection section, int first)
    {
        // The lists of a section's paths are stored one after the other, starting with those of its first path.
        freeNodes.GiveBack(paths[first].NodeIndex, section.Nodes.Length);
        freeRelated.GiveBack(paths[first].Connected.Start, section.Related.Length);
        freeIntersections.GiveBack(paths[first].Intersections.Start, section.Intersections.Length);
        Array.Fill(paths, PathData.Missing, first, section.Paths.Length);
    }

    /// <summary>Connects the paths of a section with all paths that are loaded now.</summary>
    internal void Link(in RoadSection section, int first)
    {
        var (start, firstCrossing) = (paths[first].Connected.Start, paths[first].Intersections.Start);
        for (var i = 0; i < section.Paths.Length; i++)
        {
            ref var path = ref paths[first + i];
            path.Connected = Link(section.Related, section.Paths[i].Connected, start);
            path.Neighbours = Link(section.Related, section.Paths[i].Neighbours, start);
            path.Parallels = Link(section.Related, section.Paths[i].Parallels, start);
            var count = 0;
            foreach (var crossing in section.Paths[i].Intersections.Of(section.Intersections))
                if (IsLoaded(crossing.IntersectedPathIndex))
                    intersections[firstCrossing + section.Paths[i].Intersections.Start + count++] = crossing;
            path.Intersections = new Slice(firstCrossing + section.Paths[i].Intersections.Start, count);
        }
    }

    Slice Link(int[] all, Slice own, int start)
    {
        var count = 0;
        foreach (var path in own.Of(all))
            if (IsLoaded(path))
                related[start + own.Start + count++] = path;
        return new Slice(start + own.Start, count);
    }
}
