/*
 * Finds crossings by sorting the segments of all paths into a grid and testing only pairs that
 * share a cell, which spares comparing each segment with all others. Find fills the grid through
 * CellsOf, then Try passes each pair to Meet and records a hit in both paths. The paths are
 * changed in place, so their waypoints must be complete before the call.
 */
using CitySim.Roads.Records;

namespace CitySim.Workshop;

/// <summary>Finds the points where paths cross or join, and adds them to both paths.</summary>
public static class CrossingFinder
{
    const float Cell = 20;

    public static void Find(List<LanePath> paths)
    {
        var segments = new Dictionary<(int, int), List<(LanePath Path, int Index)>>();
        foreach (var path in paths)
            for (var i = 0; i < path.Waypoints.Count - 1; i++)
                foreach (var cell in CellsOf(path.Waypoints[i].Position, path.Waypoints[i + 1].Position))
                {
                    if (!segments.TryGetValue(cell, out var list))
                        segments[cell] = list = [];
                    list.Add((path, i));
                }
        // Two segments can share several cells and two paths can meet more than once; this set
        // limits each pair of paths to one crossing.
        var known = new HashSet<(int, int)>();
        // The first hit of a pair wins, so the cells are visited in sorted order to make the
        // result independent of the dictionary's order.
        foreach (var (_, near) in segments.OrderBy(entry => entry.Key))
            for (var i = 0; i < near.Count; i++)
                for (var j = i + 1; j < near.Count; j++)
                    Try(near[i], near[j], known);
    }

    static void Try((LanePath Path, int Index) a, (LanePath Path, int Index) b, HashSet<(int, int)> known)
    {
        // The smaller id comes first, so 7 with 3 and 3 with 7 give the same key. Add must stay
        // last, or a pair that doesn't meet here would be marked as known.
        if (a.Path == b.Path || Meet(a, b) is not { } point || !known.Add((Math.Min(a.Path.Id, b.Path.Id), Math.Max(a.Path.Id, b.Path.Id))))
            return;
        a.Path.Crossings.Add(new Crossing(b.Path.Id, point, a.Index));
        b.Path.Crossings.Add(new Crossing(a.Path.Id, point, b.Index));
    }

    /// <summary>
    /// Returns the point where two segments cross, or null. Paths that end at the same point cross there; paths that begin at the same
    /// point don't.
    /// </summary>
    static Vector3? Meet((LanePath Path, int Index) a, (LanePath Path, int Index) b)
    {
        const float slack = 0.002f;
        var fromA = a.Path.Waypoints[a.Index].Position;
        var toA = a.Path.Waypoints[a.Index + 1].Position;
        var fromB = b.Path.Waypoints[b.Index].Position;
        var toB = b.Path.Waypoints[b.Index + 1].Position;
        var isSameEnd = Vector3.DistanceSquared(toA, toB) < 0.01f && a.Index == a.Path.Waypoints.Count - 2
            && b.Index == b.Path.Waypoints.Count - 2;
        if (isSameEnd)
            return a.Path.IsRail == b.Path.IsRail ? toA : null;
        var alongA = Flat(toA - fromA);
        var alongB = Flat(toB - fromB);
        var between = Flat(fromB - fromA);
        var turn = Curves.Cross(alongA, alongB);
        // The cross product is both lengths times the sine of the angle, so lines within about 1.1
        // degrees count as parallel. A segment of length 0 passes this test, but then gives NaN
        // below and thus null.
        if (MathF.Abs(turn) < 0.02f * alongA.Length() * alongB.Length())
            return null;
        var (t, s) = (Curves.Cross(between, alongB) / turn, Curves.Cross(between, alongA) / turn);
        // For A from (0, 0) to (10, 0) and B from (4, -5) to (4, 5), t is 40 / 100 and s is 50 /
        // 100, so they meet at (4, 0). The start is excluded and the end included, so a shared
        // waypoint counts for the segment that ends there. The height comes from path a.
        return t > slack && t <= 1 + slack && s > slack && s <= 1 + slack ? fromA + (toA - fromA) * t : null;
    }

    static Vector2 Flat(Vector3 v) => new(v.X, v.Z);

    static IEnumerable<(int, int)> CellsOf(Vector3 a, Vector3 b)
    {
        var least = Vector3.Min(a, b);
        var most = Vector3.Max(a, b);
        // Floor keeps negative places apart from positive ones: x from -5 to 25 covers cells -1, 0
        // and 1.
        for (var z = (int)MathF.Floor(least.Z / Cell); z <= (int)MathF.Floor(most.Z / Cell); z++)
            for (var x = (int)MathF.Floor(least.X / Cell); x <= (int)MathF.Floor(most.X / Cell); x++)
                yield return (x, z);
    }
}
