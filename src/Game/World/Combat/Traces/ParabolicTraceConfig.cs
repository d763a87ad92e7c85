using System.Numerics;

namespace Veyra.World.Combat;

/// <summary>Lets a projectile fly straight. Used for bullets, whose drop is too small to see.</summary>
public sealed class ParabolicTraceConfig : ThrowableTraceConfig
{
    /// <summary>Speed in metres per second.</summary>
    public float emissionSpeed = 300;

    public override (Vector3 Position, Quaternion Rotation) NextFrame(ThrowableMoveInfo info) =>
        (info.Position + info.Heading * (emissionSpeed * info.DeltaTime), info.Rotation);
}
