using System.Runtime.InteropServices;
using CitySim.Traffic;

namespace CitySim.Crowd;

/// All cars as boxes on the ground, with the way that they are about to go, for the many who walk around them. Each lies in all squares
/// in which it matters, so one look is enough.
sealed class CarsNearby
{
    /// Metres of a square, and around a car within which people think of it.
    const float Cell = 8, Reach = 3.5f;

    /// What is so much higher or lower is on a bridge, or below one.
    const float Height = 2;

    /// Squares share this many drawers.
    const int Drawers = 4096;

    /// Metres a second from which one lets a car pass before one goes on, and seconds of its way that count as its place.
    const float Moving = 0.7f, Ahead = 0.9f;

    readonly List<Box> boxes = [];
    readonly int[] ends = new int[Drawers];
    int[] sorted = [];

    /// Where to go next: past corners of a car to the goal, or nowhere, while one drives there or stands where he wants to be.
    /// Aside is by how much he is too near to a car.
    internal readonly record struct Detour(Vector3? Next, Vector3 Aside = default, bool IsGoalTaken = false);

    /// Half is to the right and ahead.
    readonly record struct Box(Vector3 Center, Vector3 Ahead, Vector2 Half, float Speed)
    {
        /// In its own space, to the right and ahead.
        internal Vector2 ToLocal(Vector3 place)
        {
            var way = place - Center;
            return new Vector2(way.X * Ahead.Z - way.Z * Ahead.X, way.X * Ahead.X + way.Z * Ahead.Z);
        }

        internal Vector3 ToWorld(Vector2 local) => Center + new Vector3(Ahead.Z, 0, -Ahead.X) * local.X + Ahead * local.Y;
    }

    internal void Fill(Query traffic)
    {
        boxes.Clear();
        foreach (var rows in traffic)
        {
            var transforms = rows.Read<LocalTransform>();
            var bounds = rows.Read<BoundsComponent>();
            var speeds = rows.Read<SpeedComponent>();
            foreach (var i in rows)
                Add(transforms[i].Position, transforms[i].Rotation, bounds[i].Center, bounds[i].Extents, speeds[i].Value);
        }
        foreach (var marker in CarMarker.Running)
            Add(marker.Transform.Position, marker.Transform.Rotation, marker.Center, marker.Size / 2, marker.Velocity.Length());
        Sort();
    }

    /// How somebody gets on who would walk into a car on his way.
    internal Detour Around(Vector3 place, Vector3 goal, float radius)
    {
        var near = In(DrawerOf((int)MathF.Floor(place.X / Cell), (int)MathF.Floor(place.Z / Cell)));
        foreach (var i in near)
        {
            ref readonly var box = ref CollectionsMarshal.AsSpan(boxes)[i];
            if (MathF.Abs(box.Center.Y - place.Y) > Height)
                continue;
            var around = new WayAround(box.Half + new Vector2(radius / 2));
            var (from, to) = (box.ToLocal(place), box.ToLocal(goal));
            var drives = box.Speed > Moving;
            var isWithin = around.Holds(from);
            if (isWithin && drives)
                return new Detour(box.ToWorld(around.Out(from, 0.4f)));
            // Who is pushed against it slides along.
            if (isWithin)
                from = around.Out(from);
            else if (around.DistanceTo(from) > Reach)
                continue;
            var aside = isWithin ? box.ToWorld(from) - place : default;
            if (!around.IsOnWay(from, to))
            {
                if (isWithin)
                    return new Detour(goal, aside);
                continue;
            }
            if (drives || around.Holds(to))
                return new Detour(null, aside, IsGoalTaken: !drives);
            for (var corner = 0; corner < 4; corner++)
                around.TakenCorners |= IsTaken(near, i, box.ToWorld(around.CornerAt(corner)), radius) ? 1 << corner : 0;
            return new Detour(box.ToWorld(around.FirstCorner(from, to)), aside);
        }
        return new Detour(goal);
    }

    ReadOnlySpan<int> In(int drawer) => sorted.AsSpan((drawer == 0 ? 0 : ends[drawer - 1])..ends[drawer]);

    /// Another car stands there.
    bool IsTaken(ReadOnlySpan<int> near, int except, Vector3 place, float radius)
    {
        foreach (var i in near)
            if (i != except && MathF.Abs(boxes[i].Center.Y - place.Y) < Height
                && new WayAround(boxes[i].Half + new Vector2(radius / 2)).Holds(boxes[i].ToLocal(place)))
                return true;
        return false;
    }

    void Add(Vector3 place, Quaternion rotation, Vector3 center, Vector3 extents, float speed)
    {
        var ahead = Vector3.Normalize(Vector3.Transform(Vector3.UnitZ, rotation) with { Y = 0 });
        var way = speed > Moving ? speed * Ahead : 0;
        boxes.Add(new Box(place + Vector3.Transform(center with { Y = 0 }, rotation) + ahead * (way / 2), ahead,
            new Vector2(extents.X, extents.Z + way / 2), speed));
    }

    /// By counting: first how many lie in each drawer, then each at its place.
    void Sort()
    {
        Array.Clear(ends);
        var count = 0;
        foreach (var box in boxes)
            foreach (var drawer in new Squares(box))
            {
                ends[drawer]++;
                count++;
            }
        if (sorted.Length < count)
            sorted = new int[count * 2];
        var start = 0;
        for (var drawer = 0; drawer < Drawers; drawer++)
            (ends[drawer], start) = (start, start + ends[drawer]);
        for (var i = 0; i < boxes.Count; i++)
            foreach (var drawer in new Squares(boxes[i]))
                sorted[ends[drawer]++] = i;
    }

    static int DrawerOf(int x, int z) => (x * 73856093 ^ z * 19349663) & Drawers - 1;

    /// The drawers of all squares near a box.
    ref struct Squares
    {
        readonly int left, right, far;
        int x, z;

        internal Squares(in Box box)
        {
            var reach = box.Half.Length() + Reach;
            left = (int)MathF.Floor((box.Center.X - reach) / Cell);
            right = (int)MathF.Floor((box.Center.X + reach) / Cell);
            z = (int)MathF.Floor((box.Center.Z - reach) / Cell);
            far = (int)MathF.Floor((box.Center.Z + reach) / Cell);
            x = left - 1;
        }

        public readonly int Current => DrawerOf(x, z);

        public readonly Squares GetEnumerator() => this;

        public bool MoveNext()
        {
            if (++x <= right)
                return true;
            x = left;
            return ++z <= far;
        }
    }
}
