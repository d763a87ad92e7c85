using System.Numerics;

namespace Core.Ways;

/// <summary>Searches ways from area to area and reuses its buffers. Each thread has its own object.</summary>
sealed class WaySearch
{
    [ThreadStatic] static WaySearch? ofThisThread;

    readonly System.Collections.Generic.PriorityQueue<int, float> open = new();
    readonly List<int> neighbours = [], passed = [];
    readonly List<(Vector2 Left, Vector2 Right, int Area)> doors = [];
    readonly List<Vector3> corners = [];
    Visit[] visits = [];
    int search;

    /// <summary>
    /// The way on which a search has reached an area: the previous area, the point of entry, and the length so far in cells. Only valid if
    /// <c>Search</c> is the number of the current search.
    /// </summary>
    struct Visit
    {
        internal int Search, From;
        internal float Length;
        internal Vector2 Entry;
        internal bool IsDone;
    }

    internal static WaySearch OfThisThread => ofThisThread ??= new WaySearch();

    internal Way Find(WayMesh mesh, Vector3 from, Vector3 to, int mostSteps)
    {
        if (!mesh.Nearest(from, out var start, out var first))
            return Way.None;
        var isKnown = mesh.Nearest(to, out var goal, out var last);
        var end = Spread(mesh, start, first, goal, isKnown ? last : WayMesh.Nowhere, mostSteps);
        var isComplete = isKnown && end == last;
        if (!isComplete)
            goal = Clamp(goal, mesh.BoxOf(end));
        Pull(mesh, start, first, goal, end);
        return new Way([.. corners], isComplete);
    }

    /// <summary>Explores the areas. Returns the area of the goal, or the nearest one that was found.</summary>
    int Spread(WayMesh mesh, Vector2 start, int first, Vector2 goal, int last, int mostSteps)
    {
        if (visits.Length < mesh.AreaCount)
            visits = new Visit[mesh.AreaCount];
        search++;
        open.Clear();
        visits[mesh.IndexOf(first)] = new Visit { Search = search, From = WayMesh.Nowhere, Entry = start };
        open.Enqueue(first, 0);
        var nearest = first;
        var least = float.MaxValue;
        while (mostSteps-- > 0 && open.TryDequeue(out var area, out _))
        {
            ref var here = ref visits[mesh.IndexOf(area)];
            if (here.IsDone)
                continue;
            here.IsDone = true;
            if (area == last)
                return area;
            var box = mesh.BoxOf(area);
            if (Vector2.Distance(Clamp(goal, box), goal) is var left && left < least)
            {
                nearest = area;
                least = left;
            }
            neighbours.Clear();
            mesh.Neighbours(area, neighbours);
            foreach (var next in neighbours)
            {
                ref var there = ref visits[mesh.IndexOf(next)];
                if (there.Search == search && there.IsDone)
                    continue;
                var entry = Cross(here.Entry, goal, box, mesh.BoxOf(next));
                var length = here.Length + Vector2.Distance(here.Entry, entry);
                if (there.Search == search && there.Length <= length)
                    continue;
                there = new Visit { Search = search, From = area, Length = length, Entry = entry };
                open.Enqueue(next, length + Vector2.Distance(entry, goal));
            }
        }
        return nearest;
    }

    /// <summary>Shortens the way through the areas, like a string that is pulled tight.</summary>
    void Pull(WayMesh mesh, Vector2 start, int first, Vector2 goal, int end)
    {
        passed.Clear();
        for (var area = end; area != WayMesh.Nowhere; area = visits[mesh.IndexOf(area)].From)
            passed.Add(area);
        passed.Reverse();
        doors.Clear();
        for (var i = 1; i < passed.Count; i++)
            doors.Add(DoorBetween(mesh.BoxOf(passed[i - 1]), mesh.BoxOf(passed[i]), passed[i]));
        doors.Add((goal, goal, end));

        corners.Clear();
        corners.Add(mesh.Lift(start, first));
        var corner = start;
        var left = doors[0].Left;
        var right = doors[0].Right;
        var leftDoor = 0;
        var rightDoor = 0;
        for (var i = 1; i < doors.Count; i++)
        {
            var door = doors[i];
            if (Turn(corner, right, door.Right) >= 0)
            {
                if (corner != right && Turn(corner, left, door.Right) >= 0)
                {
                    Bend(left, leftDoor);
                    continue;
                }
                right = door.Right;
                rightDoor = i;
            }
            if (Turn(corner, left, door.Left) <= 0)
            {
                if (corner != left && Turn(corner, right, door.Left) <= 0)
                {
                    Bend(right, rightDoor);
                    continue;
                }
                left = door.Left;
                leftDoor = i;
            }

            // Adds a corner to the way and continues from there with the next passages between areas.
            void Bend(Vector2 at, int behind)
            {
                corners.Add(mesh.Lift(at, doors[behind].Area));
                corner = at;
                left = at;
                right = at;
                leftDoor = behind;
                rightDoor = behind;
                i = behind;
            }
        }
        if (corners.Count == 1 || goal != corner)
            corners.Add(mesh.Lift(goal, end));
    }

    /// <summary>
    /// Returns a positive number if <paramref name="other"/> lies to the left of the line from <paramref name="from"/> to <paramref
    /// name="to"/>.
    /// </summary>
    static float Turn(Vector2 from, Vector2 to, Vector2 other) =>
        (to.X - from.X) * (other.Y - from.Y) - (to.Y - from.Y) * (other.X - from.X);

    /// <summary>
    /// Returns the point where the straight way to the goal crosses from one area to the next, or the nearest point of their common border.
    /// </summary>
    static Vector2 Cross(Vector2 from, Vector2 goal, (int MinX, int MinZ, int MaxX, int MaxZ) box,
        (int MinX, int MinZ, int MaxX, int MaxZ) next)
    {
        var (low, high) = Shared(box, next);
        var way = goal - from;
        if (low.X == high.X)
        {
            var share = way.X == 0 ? 0 : (low.X - from.X) / way.X;
            return new Vector2(low.X, Math.Clamp(share is > 0 and < 1 ? from.Y + way.Y * share : from.Y, low.Y, high.Y));
        }
        var part = way.Y == 0 ? 0 : (low.Y - from.Y) / way.Y;
        return new Vector2(Math.Clamp(part is > 0 and < 1 ? from.X + way.X * part : from.X, low.X, high.X), low.Y);
    }

    static (Vector2 Left, Vector2 Right, int Area) DoorBetween((int MinX, int MinZ, int MaxX, int MaxZ) box,
        (int MinX, int MinZ, int MaxX, int MaxZ) next, int area)
    {
        var (low, high) = Shared(box, next);
        // For a person who walks towards +x, the left side is at +z; towards +z, it is at -x.
        var isLeftHigh = low.X == high.X ? next.MinX == box.MaxX : next.MaxZ == box.MinZ;
        return isLeftHigh ? (high, low, area) : (low, high, area);
    }

    static (Vector2 Low, Vector2 High) Shared((int MinX, int MinZ, int MaxX, int MaxZ) a, (int MinX, int MinZ, int MaxX, int MaxZ) b) =>
        (new Vector2(Math.Max(a.MinX, b.MinX), Math.Max(a.MinZ, b.MinZ)), new Vector2(Math.Min(a.MaxX, b.MaxX), Math.Min(a.MaxZ, b.MaxZ)));

    static Vector2 Clamp(Vector2 place, (int MinX, int MinZ, int MaxX, int MaxZ) box) =>
        Vector2.Clamp(place, new Vector2(box.MinX, box.MinZ), new Vector2(box.MaxX, box.MaxZ));
}
