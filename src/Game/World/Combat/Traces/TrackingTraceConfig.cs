using System.Numerics;

namespace Veyra.World.Combat;

/// <summary>Lets a projectile turn towards its target during the flight, at a limited rate.</summary>
public sealed class TrackingTraceConfig : ThrowableTraceConfig
{
    /// <summary>Speed in metres per second.</summary>
    public float moveSpeed = 15;

    /// <summary>Maximum turning speed in degrees per second.</summary>
    public float maxAngleSpeed = 120;

    internal override float Speed => moveSpeed;

    internal override bool IsHoming => true;

    public override (Vector3 Position, Quaternion Rotation) NextFrame(ThrowableMoveInfo info)
    {
        var way = info.Target - info.Position;
        var step = moveSpeed * info.DeltaTime;
        var wanted = Look(way, info.Rotation);
        if (way.LengthSquared() <= step * step)
            return (info.Target, wanted);
        var angle = 2 * MathF.Acos(Math.Min(Math.Abs(Quaternion.Dot(info.Rotation, wanted)), 1)) * Angles.ToDegrees;
        var turn = Quaternion.Slerp(info.Rotation, wanted, angle > 0 ? Math.Min(maxAngleSpeed * info.DeltaTime / angle, 1) : 1);
        return (info.Position + Vector3.Transform(Vector3.UnitZ, turn) * step, turn);
    }
}
