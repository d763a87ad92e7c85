using CitySim.Core;
using CitySim.Roads;

namespace CitySim.Traffic;

/// <summary>Finds the paths near a place. Ways to and from parking places and stops are left out.</summary>
public sealed class PathSquares(PathGraph graph, PathDistances distances)
{
    /// <summary>Distance in metres between two marks on a path.</summary>
    const float Step = 8;

    readonly GroundSquares<int> squares = new(side: 16);
    bool isSorted;

    /// <summary>Called when roads were loaded or unloaded.</summary>
    internal void Forget() => isSorted = false;

    /// <summary>
    /// Returns the paths within this many metres of the place. The result also contains farther ones, and some paths more than once.
    /// </summary>
    internal GroundSquares<int>.Nearby Around(Vector3 place, float reach)
    {
        if (!isSorted)
            Sort();
        return squares.Around(place, reach + Step / 2);
    }

    void Sort()
    {
        isSorted = true;
        squares.Clear();
        for (var path = 0; path < graph.Count; path++)
        {
            if (!graph.IsLoaded(path) || graph.GetPathData(path).Lane >= 0)
                continue;
            var length = distances.Of(path)[^1];
            for (var at = MathF.Min(Step, length) / 2; at < length; at += Step)
                squares.Add(distances.PlaceOn(path, at), path);
            squares.Add(graph.GetRouteNodes(path)[^1].Position, path);
        }
        squares.Sort();
    }
}
