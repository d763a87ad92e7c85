namespace CitySim.Core;

/// What a vehicle covers of the ground. Half is half its size; both are in its own space.
readonly record struct GroundBox(LocalTransform Place, Vector3 Center, Vector3 Half)
{
    internal GroundBox(CarMarker marker)
        : this(new LocalTransform(marker.Transform.Position, marker.Transform.Rotation), marker.Center, marker.Size / 2) { }

    /// Whether a straight way leads over it, or so near beside it. Heights don't count.
    internal bool IsOnWay(Vector3 from, Vector3 to, float room = 0)
    {
        var back = Quaternion.Conjugate(Place.Rotation);
        var start = Vector3.Transform(from - Place.Position, back) - Center;
        var way = Vector3.Transform(to - from, back);
        var (near, far) = (0f, 1f);
        return Cut(start.X, way.X, Half.X + room, ref near, ref far) && Cut(start.Z, way.Z, Half.Z + room, ref near, ref far);
    }

    static bool Cut(float from, float way, float half, ref float near, ref float far)
    {
        if (MathF.Abs(way) < 1e-5f)
            return MathF.Abs(from) < half;
        var (one, other) = ((-half - from) / way, (half - from) / way);
        near = MathF.Max(near, MathF.Min(one, other));
        far = MathF.Min(far, MathF.Max(one, other));
        return near < far;
    }
}
