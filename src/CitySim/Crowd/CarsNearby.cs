using System.Runtime.InteropServices;
using CitySim.Traffic;

namespace CitySim.Crowd;

/// <summary>
/// Finds cars in the way of pedestrians. Each car is a box on the ground that includes its way ahead, listed in every grid square where it
/// matters, so one look-up is enough.
/// </summary>
sealed class CarsNearby
{
    /// <summary>Side of a grid square in metres.</summary>
    const float Cell = 8;

    /// <summary>Distance in metres from a car within which people consider it.</summary>
    const float Reach = 3.5f;

    /// <summary>Difference in height, in metres, above which a car is on another level, such as a bridge.</summary>
    const float Height = 2;

    /// <summary>Number of buckets that the grid squares share.</summary>
    const int Drawers = 4096;

    /// <summary>Speed in metres per second from which people let a car pass.</summary>
    const float Moving = 0.7f;

    /// <summary>Seconds of driving by which the box around a moving car is longer.</summary>
    const float Ahead = 0.9f;

    readonly List<Box> boxes = [];
    readonly int[] ends = new int[Drawers];
    int[] sorted = [];

    /// <summary>
    /// The next point on the way: past the corners of a car to the goal, or null if a car drives there or stands on the goal. <c>Aside</c>
    /// is the offset that moves the person out of a car's box.
    /// </summary>
    internal readonly record struct Detour(Vector3? Next, Vector3 Aside = default, bool IsGoalTaken = false);

    /// <summary>A car on the ground. <c>Half</c> is half its size to the right and ahead.</summary>
    readonly record struct Box(Vector3 Center, Vector3 Ahead, Vector2 Half, float Speed)
    {
        /// <summary>Returns the place in the box's space, to the right and ahead.</summary>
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

    /// <summary>Returns how a person gets past the cars on the way to the goal.</summary>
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
            // A person who is pushed against a standing car slides along it.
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

    /// <summary>Returns whether another car covers the place.</summary>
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

    /// <summary>Sorts the boxes into their buckets with a counting sort.</summary>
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

    /// <summary>Enumerates the buckets of all squares near a box.</summary>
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
