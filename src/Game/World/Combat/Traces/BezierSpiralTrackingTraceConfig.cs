using System.Numerics;

namespace Veyra.World.Combat;

/// <summary>Lets a projectile fly to its target in a spiral around a curved path.</summary>
public sealed class BezierSpiralTrackingTraceConfig : BezierTrackingTraceConfig
{
    public SpiralShape spiral = new();

    public override (Vector3 Position, Quaternion Rotation) NextFrame(ThrowableMoveInfo info)
    {
        var (center, turn) = Follow(info, info.Center ?? info.Position);
        info.Center = center;
        info.Travelled += moveSpeed * info.DeltaTime;
        if (center == info.Target)
            return (center, turn);
        return (center + spiral.Offset(Vector3.Transform(Vector3.UnitZ, turn), info.Travelled, info.Duration), turn);
    }
}
