using System.Numerics;

namespace Veyra.World.Combat;

/// <summary>Lets a projectile fly straight ahead in a spiral, without a target.</summary>
public sealed class SpiralTraceConfig : ThrowableTraceConfig
{
    /// <summary>Speed in metres per second.</summary>
    public float moveSpeed = 15;

    public SpiralShape spiral = new();

    internal override float Speed => moveSpeed;

    public override (Vector3 Position, Quaternion Rotation) NextFrame(ThrowableMoveInfo info)
    {
        var heading = info.OriginDirection;
        var travelled = moveSpeed * info.Duration;
        var next = info.OriginPosition + heading * travelled + spiral.Offset(heading, travelled, info.Duration);
        return (next, Look(next - info.Position, info.Rotation));
    }
}
