using CitySim.Core;

namespace CitySim.Traffic.Avoidance;

/// <summary>The outline of a car on the ground, as points along its sides.</summary>
readonly struct CarOutline
{
    /// <summary>Greatest distance in metres between two points. No vehicle fits between them.</summary>
    const float Step = 1.5f;

    readonly Vector3 middle, along, aside;
    readonly int steps;

    /// <summary>Returns the outline of a marked vehicle, moved by this distance.</summary>
    internal CarOutline(CarMarker marker, Vector3 moved = default)
        : this(new LocalTransform(marker.Transform.Position + moved, marker.Transform.Rotation),
            new BoundsComponent(marker.Center, marker.Size / 2)) { }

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

    /// <summary>
    /// Returns the free distance in metres straight ahead of this car, or behind it, up to the other one; infinite if the other isn't
    /// there.
    /// </summary>
    internal float RoomTo(in CarOutline other, bool behind)
    {
        const float margin = 0.2f;
        var room = float.PositiveInfinity;
        // Checks pairs of points on both sides of the other car, because it may be wider than this one.
        for (var i = 0; i < other.Count; i += 2)
        {
            var (left, right) = (other[i] - middle, other[i + 1] - middle);
            var ahead = MathF.Min(Vector3.Dot(left, along) * (behind ? -1 : 1), Vector3.Dot(right, along) * (behind ? -1 : 1));
            var (from, to) = (Vector3.Dot(left, aside), Vector3.Dot(right, aside));
            if (ahead > 0 && MathF.Min(from, to) < Extents.X + margin && MathF.Max(from, to) > -Extents.X - margin)
                room = MathF.Min(room, ahead - Extents.Z);
        }
        return room;
    }
}
