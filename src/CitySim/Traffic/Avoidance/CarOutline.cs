namespace CitySim.Traffic.Avoidance;

/// Where a car stands bodily, seen from above.
readonly struct CarOutline
{
    /// Metres between the points along its sides: nothing that drives fits between them.
    const float Step = 1.5f;

    readonly Vector3 middle, along, aside;
    readonly int steps;

    internal CarOutline(in LocalTransform place, in BoundsComponent bounds)
    {
        Position = place.Position;
        Extents = bounds.Extents;
        along = Vector3.Transform(Vector3.UnitZ, place.Rotation);
        aside = new Vector3(along.Z, 0, -along.X);
        middle = place.Position + along * bounds.Center.Z;
        steps = (int)MathF.Ceiling(Extents.Z * 2 / Step);
    }

    internal Vector3 Position { get; }

    internal Vector3 Extents { get; }

    internal int Count => (steps + 1) * 2;

    internal Vector3 this[int point] =>
        middle + along * (Extents.Z * (point / 2 * 2f / steps - 1)) + aside * (point % 2 == 0 ? Extents.X : -Extents.X);

    /// Metres that are free straight before it, or behind it, until it touches the other one; without end when he isn't there.
    internal float RoomTo(in CarOutline other, bool behind)
    {
        const float margin = 0.2f;
        var room = float.PositiveInfinity;
        for (var i = 0; i < other.Count; i++)
        {
            var way = other[i] - middle;
            var ahead = Vector3.Dot(way, along) * (behind ? -1 : 1);
            if (ahead > 0 && MathF.Abs(Vector3.Dot(way, aside)) < Extents.X + margin)
                room = MathF.Min(room, ahead - Extents.Z);
        }
        return room;
    }
}
