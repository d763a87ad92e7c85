using CitySim.Traffic;

namespace CitySim.Crowd;

/// All cars as boxes on the ground, with the way that they are about to go, for the many who walk around them. Each lies in all squares
/// in which it matters, so one look is enough.
sealed class CarsNearby
{
    /// Metres of a square, and around a car within which people think of it.
    const float Cell = 8, Reach = 3.5f;

    /// Squares share this many drawers.
    const int Drawers = 4096;

    /// Metres a second from which one lets a car pass before one goes on, and seconds of its way that count as its place.
    const float Moving = 0.7f, Ahead = 0.9f;

    readonly List<Box> boxes = [];
    readonly int[] ends = new int[Drawers];
    int[] sorted = [];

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

    /// Where somebody heads to who would walk into a car on his way: past one of its corners. None where he waits, because it drives.
    internal Vector3? Around(Vector3 place, Vector3 goal, float radius)
    {
        var drawer = DrawerOf((int)MathF.Floor(place.X / Cell), (int)MathF.Floor(place.Z / Cell));
        for (var i = drawer == 0 ? 0 : ends[drawer - 1]; i < ends[drawer]; i++)
        {
            var box = boxes[sorted[i]];
            if (MathF.Abs(box.Center.Y - place.Y) > 2)
                continue;
            var (from, to) = (box.ToLocal(place), box.ToLocal(goal));
            var half = box.Half + new Vector2(radius);
            var gap = half - Vector2.Abs(from);
            if (gap is { X: > 0, Y: > 0 })
                return box.ToWorld(Out(from, gap));
            if (Vector2.Distance(from, Vector2.Clamp(from, -half, half)) < Reach && Crosses(from, to, half))
                return box.Speed > Moving ? null : box.ToWorld(Past(from, to, half));
        }
        return goal;
    }

    void Add(Vector3 place, Quaternion rotation, Vector3 center, Vector3 extents, float speed)
    {
        var ahead = Vector3.Normalize(Vector3.Transform(Vector3.UnitZ, rotation) with { Y = 0 });
        var way = speed > Moving ? speed * Ahead : 0;
        boxes.Add(new Box(place + Vector3.Transform(center with { Y = 0 }, rotation) + ahead * (way / 2), ahead,
            new Vector2(extents.X, extents.Z + way / 2), speed));
    }

    /// Who touches it steps aside first.
    static Vector2 Out(Vector2 from, Vector2 gap) => from + (gap.X < gap.Y ? new Vector2(MathF.CopySign(gap.X + 0.4f, from.X), 0)
        : new Vector2(0, MathF.CopySign(gap.Y + 0.4f, from.Y)));

    /// The corner over which the way is shortest. From beside a car one rather passes behind it, so that it can drive on.
    static Vector2 Past(Vector2 from, Vector2 to, Vector2 half)
    {
        const float room = 0.15f, before = 4;
        var (best, shortest) = (to, float.PositiveInfinity);
        for (var x = -1; x <= 1; x += 2)
            for (var z = -1; z <= 1; z += 2)
            {
                var corner = (half + new Vector2(room)) * new Vector2(x, z);
                if (Vector2.DistanceSquared(from, corner) > 0.04f && !Crosses(from, corner, half)
                    && Vector2.Distance(from, corner) + Vector2.Distance(corner, to) + (z > 0 && from.Y < half.Y ? before : 0) is var length
                    && length < shortest)
                    (best, shortest) = (corner, length);
            }
        return best;
    }

    /// Whether a line leads through a box around the origin.
    static bool Crosses(Vector2 from, Vector2 to, Vector2 half)
    {
        var way = to - from;
        var (start, end) = (0f, 1f);
        return Cut(from.X, way.X, half.X, ref start, ref end) && Cut(from.Y, way.Y, half.Y, ref start, ref end);

        static bool Cut(float from, float way, float half, ref float start, ref float end)
        {
            if (MathF.Abs(way) < 1e-5f)
                return MathF.Abs(from) < half;
            var (near, far) = ((-half - from) / way, (half - from) / way);
            start = MathF.Max(start, MathF.Min(near, far));
            end = MathF.Min(end, MathF.Max(near, far));
            return start < end;
        }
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
