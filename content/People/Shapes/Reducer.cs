/*
 * Simplifies a triangle mesh by merging the two ends of an edge into its middle, cheapest edge
 * first. Reduce builds the tables, Run takes edges from a queue and lets Merge accept or refuse
 * them, and Collect numbers the remaining corners afresh. Until then corners and triangles keep
 * their index, and removed ones are only marked, since the tables refer to them by index. The
 * caller's list of places is not copied, and merging changes it.
 */
namespace People.Shapes;

/// <summary>
/// Reduces a mesh to a number of triangles by removing the corners that matter least. Each corner stores the planes in which it lay; the
/// edge that stays closest to these planes is merged first.
/// </summary>
sealed class Reducer
{
    readonly List<Vector3> places;
    readonly List<(int A, int B, int C)> triangles = [];
    readonly List<int>[] around;
    readonly Plane[] planes;
    /// <summary>
    /// Number of merges that went into a corner, or -1 once it is gone. It only grows while the
    /// corner lives, which lets Run recognise outdated edges.
    /// </summary>
    readonly int[] changes;
    readonly List<int> ofA = [], ofB = [];
    int left;

    Reducer(List<Vector3> places, List<uint> indices)
    {
        this.places = places;
        around = [.. places.Select(static _ => new List<int>())];
        planes = new Plane[places.Count];
        changes = new int[places.Count];
        for (var i = 0; i < indices.Count; i += 3)
        {
            var (a, b, c) = ((int)indices[i], (int)indices[i + 1], (int)indices[i + 2]);
            var normal = Vector3.Cross(places[b] - places[a], places[c] - places[a]);
            foreach (var corner in (ReadOnlySpan<int>)[a, b, c])
            {
                around[corner].Add(triangles.Count);
                // A triangle without area has no plane, but it keeps the mesh closed.
                if (normal.LengthSquared() > 1e-18f)
                    planes[corner] += Plane.Through(places[a], Vector3.Normalize(normal));
            }
            triangles.Add((a, b, c));
        }
        left = triangles.Count;
    }

    /// <summary>
    /// Each merge removes two triangles, so 101 with a limit of 100 ends at 99. More than the limit
    /// remain if the queue runs out of edges that can be merged.
    /// </summary>
    internal static (List<Vector3> Places, List<uint> Indices) Reduce(List<Vector3> places, List<uint> indices, int most)
    {
        var reducer = new Reducer(places, indices);
        reducer.Run(most);
        return reducer.Collect();
    }

    void Run(int most)
    {
        var edges = new PriorityQueue<(int A, int B, int Changes), float>();
        for (var i = 0; i < triangles.Count; i++)
            AddEdges(i);
        // Outdated entries stay in the queue and are skipped here. As counts of living corners
        // never shrink, the sum matches only if both are unchanged: an edge queued at 0 + 0 is
        // stale once either end has 1. After a merge, the triangles around the kept corner queue
        // their edges at new costs.
        while (left > most && edges.TryDequeue(out var edge, out _))
            if (changes[edge.A] >= 0 && changes[edge.B] >= 0 && changes[edge.A] + changes[edge.B] == edge.Changes && Merge(edge.A, edge.B))
                foreach (var triangle in around[edge.A])
                    AddEdges(triangle);

        void AddEdges(int triangle)
        {
            var (a, b, c) = triangles[triangle];
            Add(a, b);
            Add(b, c);
            Add(c, a);
        }

        void Add(int a, int b)
        {
            var middle = Middle(a, b);
            // This is already squared, so the cost below grows with the fourth power: an edge of
            // length 2 adds .002 * 16 = .032.
            var length = Vector3.DistanceSquared(places[a], places[b]);
            // The second part of the cost avoids long thin triangles on flat areas.
            edges.Enqueue((a, b, changes[a] + changes[b]), (planes[a] + planes[b]).Distance(middle) + .002f * length * length);
        }
    }

    Vector3 Middle(int a, int b) => (places[a] + places[b]) / 2;

    /// <summary>Merges two corners. Returns false if that would flip a triangle or tangle the surface.</summary>
    bool Merge(int a, int b)
    {
        // An inner edge has exactly two triangles. An edge on an open border has one, and is never
        // merged.
        if (CountShared(around[a], around[b]) != 2)
            return false;
        FindNeighbours(a, ofA);
        FindNeighbours(b, ofB);
        // The shared neighbours may only be the far corners of those two triangles. With a third,
        // the merge would pinch the surface together.
        if (CountShared(ofA, ofB) != 2)
            return false;
        var place = Middle(a, b);
        // All checks come before the first write, because a refused merge must leave the tables as
        // they were.
        if (Flips(a, b, place) || Flips(b, a, place))
            return false;
        // Loops over a copy, because removing a triangle changes around[b].
        foreach (var triangle in around[b].ToArray())
        {
            var (x, y, z) = triangles[triangle];
            if (x == a || y == a || z == a)
            {
                foreach (var corner in (ReadOnlySpan<int>)[x, y, z])
                    around[corner].Remove(triangle);
                // The slot stays so that the other triangles keep their index; Collect skips it by
                // its negative corner.
                triangles[triangle] = (-1, -1, -1);
                left--;
                continue;
            }
            triangles[triangle] = (x == b ? a : x, y == b ? a : y, z == b ? a : z);
            around[a].Add(triangle);
        }
        places[a] = place;
        planes[a] += planes[b];
        changes[a] += changes[b] + 1;
        changes[b] = -1;
        return true;
    }

    void FindNeighbours(int corner, List<int> found)
    {
        found.Clear();
        foreach (var triangle in around[corner])
        {
            var (a, b, c) = triangles[triangle];
            foreach (var other in (ReadOnlySpan<int>)[a, b, c])
                if (other != corner && !found.Contains(other))
                    found.Add(other);
        }
    }

    static int CountShared(List<int> some, List<int> others)
    {
        var count = 0;
        foreach (var one in some)
            if (others.Contains(one))
                count++;
        return count;
    }

    bool Flips(int moved, int gone, Vector3 to)
    {
        foreach (var triangle in around[moved])
        {
            var (a, b, c) = triangles[triangle];
            if (a == gone || b == gone || c == gone)
                continue;
            var before = Vector3.Cross(places[b] - places[a], places[c] - places[a]);
            var (pa, pb, pc) = (a == moved ? to : places[a], b == moved ? to : places[b], c == moved ? to : places[c]);
            var after = Vector3.Cross(pb - pa, pc - pa);
            // Refuses a normal that turns by more than about 73 degrees, whose cosine is .3. If
            // the area is zero before or after, both sides are 0 and the triangle passes.
            if (Vector3.Dot(before, after) < .3f * before.Length() * after.Length())
                return true;
        }
        return false;
    }

    (List<Vector3>, List<uint>) Collect()
    {
        var kept = new List<Vector3>();
        var numbers = new Dictionary<int, uint>();
        var indices = new List<uint>();
        foreach (var (a, b, c) in triangles)
            if (a >= 0)
                foreach (var corner in (ReadOnlySpan<int>)[a, b, c])
                {
                    // Corners are numbered at first use, so places that no remaining triangle uses
                    // are left out.
                    if (!numbers.TryGetValue(corner, out var number))
                    {
                        numbers[corner] = number = (uint)kept.Count;
                        kept.Add(places[corner]);
                    }
                    indices.Add(number);
                }
        return (kept, indices);
    }

    /// <summary>The sum of squared distances to any number of planes, as the ten values of a symmetric matrix.</summary>
    readonly record struct Plane(float XX, float XY, float XZ, float XW, float YY, float YZ, float YW, float ZZ, float ZW, float WW)
    {
        internal static Plane Through(Vector3 place, Vector3 n)
        {
            // The normal must have length 1. For the plane y = 2, w is -2, and Distance at y = 5
            // gives 25 + 4 - 20 = 9, the square of 3.
            var w = -Vector3.Dot(n, place);
            return new Plane(n.X * n.X, n.X * n.Y, n.X * n.Z, n.X * w, n.Y * n.Y, n.Y * n.Z, n.Y * w, n.Z * n.Z, n.Z * w, w * w);
        }

        public static Plane operator +(Plane a, Plane b) => new(
            a.XX + b.XX, a.XY + b.XY, a.XZ + b.XZ, a.XW + b.XW, a.YY + b.YY,
            a.YZ + b.YZ, a.YW + b.YW, a.ZZ + b.ZZ, a.ZW + b.ZW, a.WW + b.WW);

        /// <summary>
        /// Rounding can push the sum slightly below zero, hence the lower limit.
        /// </summary>
        internal float Distance(Vector3 p) => MathF.Max(0,
            XX * p.X * p.X + YY * p.Y * p.Y + ZZ * p.Z * p.Z + WW
            + 2 * (XY * p.X * p.Y + XZ * p.X * p.Z + YZ * p.Y * p.Z + XW * p.X + YW * p.Y + ZW * p.Z));
    }
}
