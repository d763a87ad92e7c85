using CitySim.Core;
using Engine.Drawing;

namespace CitySim.Props;

/// <summary>A breakable object in the streets. <c>Number</c> identifies it in its tile.</summary>
public readonly record struct Prop(PropKind Kind, int Number, Vector3 Position, float Turn)
{
    public Quaternion Rotation => Quaternion.CreateFromAxisAngle(Vector3.UnitY, Turn * Angles.ToRadians);

    /// <summary>For a long object, the offset from its middle to its end; otherwise zero.</summary>
    Vector3 End => Kind.Reach == 0 ? default : Vector3.Transform(Vector3.UnitX * Kind.Reach, Rotation);

    /// <summary>The space in which the player would see a change, including the ground that the object lights up.</summary>
    public Bounds Surroundings => Kind.Light == default ? Bounds.Around(Position + Vector3.UnitY, new Vector3(2.5f))
        : Bounds.Around(Position + new Vector3(0, 3, 0), new Vector3(12, 6, 12));

    /// <summary>
    /// Returns whether a vehicle that moves by <paramref name="way"/> comes within <paramref name="room"/> metres of the object.
    /// </summary>
    internal bool IsMetBy(in GroundBox box, Vector3 way = default, float room = 0)
    {
        const float height = 2;
        if (MathF.Abs(Position.Y - box.Place.Position.Y) > height)
            return false;
        var (radius, end) = (Kind.Radius + room, End);
        return box.IsOnWay(Position, Position - way, radius)
            || end != default && (box.IsOnWay(Position + end, Position + end - way, radius)
                || box.IsOnWay(Position - end, Position - end - way, radius));
    }
}
