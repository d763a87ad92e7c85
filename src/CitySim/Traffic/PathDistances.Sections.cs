/*
 * Keeps the arrays indexed by path and node in step with the loaded sections: Add fills a
 * section's range, Link and Unlink maintain the lists of incoming paths, and Remove resets the
 * range.
 */
using CitySim.Roads.Streaming;

namespace CitySim.Traffic;

/// <summary>Adds and removes the precomputed data of road sections as they are loaded and unloaded.</summary>
public sealed partial class PathDistances
{
    internal void Add(in RoadSection section, int first)
    {
        // Only the points grow here; the arrays indexed by path must already reach past the
        // section's last path.
        if (points.Length < graph.NodeCount)
            Array.Resize(ref points, graph.NodeCount);
        section.Distances.CopyTo(points, graph.GetPathData(first).NodeIndex);
        section.Shares.CopyTo(shares, first);
        section.Turns.CopyTo(turns, first);
        var met = 0;
        for (var i = 0; i < section.Paths.Length; i++)
        {
            // Meetings lie one after another: counts of 2, 0 and 3 give slices starting at 0, 2
            // and 2.
            meetings[first + i] = [.. section.Meetings.AsSpan(met, section.MeetingCounts[i])];
            into[first + i] = [];
            met += section.MeetingCounts[i];
        }
    }

    internal void Remove(int first, int count)
    {
        for (var path = first; path < first + count; path++)
        {
            // Lane -1 means that no lane lies under the path.
            shares[path] = new LaneShare(-1, 0, 0, 0);
            meetings[path] = nobody;
            into[path] = nothing;
        }
    }

    /// <summary>Registers the connections from the paths of this section. <see cref="Unlink"/> undoes it.</summary>
    internal void Link(in RoadSectionData section)
    {
        for (var path = section.FirstPath; path < section.FirstPath + section.PathCount; path++)
            Follow(path);
    }

    internal void Unlink(in RoadSectionData section)
    {
        // Needs the section's connections to be still in the graph, as they lead to the lists that
        // name its paths.
        for (var path = section.FirstPath; path < section.FirstPath + section.PathCount; path++)
            foreach (var next in graph.GetConnectedPaths(path))
                into[next].Remove(path);
    }
}
