using System.Numerics;

namespace Veyra.World.Combat;

/// <summary>
/// Lets a projectile fly to its target along a curve, which starts in the current direction and is recalculated each frame. The projectile
/// turns round at once if the target is behind it.
/// </summary>
public class BezierTrackingTraceConfig : ThrowableTraceConfig
{
    /// <summary>Speed in metres per second.</summary>
    public float moveSpeed = 15;

    internal override float Speed => moveSpeed;

    internal override bool IsHoming => true;

    public override (Vector3 Position, Quaternion Rotation) NextFrame(ThrowableMoveInfo info) => Follow(info, info.Position);

    /// <summary>Returns the next position on the curve from <paramref name="from"/> to the target, and the direction there.</summary>
    protected (Vector3 Position, Quaternion Rotation) Follow(ThrowableMoveInfo info, Vector3 from)
    {
        var way = info.Target - from;
        var step = moveSpeed * info.DeltaTime;
        if (way.LengthSquared() <= step * step)
            return (info.Target, Look(way, info.Rotation));
        // The length of the curve is close to the average of two ways: the straight one, and the one through the curve's control point.
        var bend = info.Heading * Vector3.Dot(info.Heading, way);
        var length = (bend.Length() + (way - bend).Length() + way.Length()) / 2;
        var share = Math.Min(step / length, 1);
        var next = bend * (2 * share * (1 - share)) + way * (share * share);
        return (from + Vector3.Normalize(next) * step, Look(next, info.Rotation));
    }
}
