using CitySim.Traffic;

namespace CitySim.Core;

/// <summary>
/// The area of ground that a vehicle covers. <c>Half</c> is half the vehicle's size; <c>Center</c> and <c>Half</c> are in its local space.
/// </summary>
readonly record struct GroundBox(LocalTransform Place, Vector3 Center, Vector3 Half)
{
    internal GroundBox(CarMarker marker)
        : this(new LocalTransform(marker.Transform.Position, marker.Transform.Rotation), marker.Center, marker.Size / 2) { }

    internal GroundBox(in LocalTransform place, in BoundsComponent bounds) : this(place, bounds.Center, bounds.Extents) { }

    /// <summary>
    /// Returns whether the straight line between two places crosses the box or passes within <paramref name="room"/> metres of it. Heights
    /// are ignored.
    /// </summary>
    internal bool IsOnWay(Vector3 from, Vector3 to, float room = 0)
    {
        var back = Quaternion.Conjugate(Place.Rotation);
        var start = Vector3.Transform(from - Place.Position, back) - Center;
        var end = Vector3.Transform(to - Place.Position, back) - Center;
        return IsOnWay(new Vector2(Half.X + room, Half.Z + room), new Vector2(start.X, start.Z), new Vector2(end.X, end.Z));
    }

    /// <summary>
    /// Returns whether a line crosses a box around the origin. All values are in the box's space, with X to the right and Y ahead.
    /// </summary>
    internal static bool IsOnWay(Vector2 half, Vector2 from, Vector2 to)
    {
        var way = to - from;
        var (start, end) = (0f, 1f);
        return Cut(from.X, way.X, half.X, ref start, ref end) && Cut(from.Y, way.Y, half.Y, ref start, ref end);
    }

    static bool Cut(float from, float way, float half, ref float start, ref float end)
    {
        if (MathF.Abs(way) < 1e-5f)
            return MathF.Abs(from) < half;
        var (one, other) = ((-half - from) / way, (half - from) / way);
        start = MathF.Max(start, MathF.Min(one, other));
        end = MathF.Min(end, MathF.Max(one, other));
        return start < end;
    }
}
