using System.Numerics;

namespace Veyra.World.Combat;

/// <summary>Flies to its target on a curve that begins the way it points, and is drawn anew in each frame. It turns round
/// at once to a target behind it.</summary>
public class BezierTrackingTraceConfig : ThrowableTraceConfig
{
    /// <summary>Metres a second.</summary>
    public float moveSpeed = 15;

    public override (Vector3 Position, Quaternion Rotation) NextFrame(ThrowableMoveInfo info) => Follow(info, info.Position);

    /// <summary>The next place on the curve from a place to the target, and the direction there.</summary>
    protected (Vector3 Position, Quaternion Rotation) Follow(ThrowableMoveInfo info, Vector3 from)
    {
        var way = info.Target - from;
        var step = moveSpeed * info.DeltaTime;
        if (way.LengthSquared() <= step * step)
            return (info.Target, Look(way, info.Rotation));
        // Half of the way round by the bend and half of the straight one are about the length of the curve.
        var bend = info.Heading * Vector3.Dot(info.Heading, way);
        var length = (bend.Length() + (way - bend).Length() + way.Length()) / 2;
        var share = Math.Min(step / length, 1);
        var next = bend * (2 * share * (1 - share)) + way * (share * share);
        return (from + Vector3.Normalize(next) * step, Look(next, info.Rotation));
    }
}
