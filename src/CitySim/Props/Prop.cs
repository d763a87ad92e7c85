using CitySim.Core;
using Engine.Drawing;

namespace CitySim.Props;

/// A thing that stands in the streets and can break. The number is that by which its tile knows it.
public readonly record struct Prop(PropKind Kind, int Number, Vector3 Position, float Turn)
{
    public Quaternion Rotation => Quaternion.CreateFromAxisAngle(Vector3.UnitY, Turn * Angles.ToRadians);

    /// Of a long thing, the way from its middle to where it ends.
    Vector3 End => Kind.Reach == 0 ? default : Vector3.Transform(Vector3.UnitX * Kind.Reach, Rotation);

    /// All that one would see change: its height, and the ground in its light.
    public Bounds Surroundings => Kind.Light == default ? Bounds.Around(Position + Vector3.UnitY, new Vector3(2.5f))
        : Bounds.Around(Position + new Vector3(0, 3, 0), new Vector3(12, 6, 12));

    /// Whether a vehicle that goes this way comes as near to it.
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
