using System.Numerics;

namespace Veyra.World.Combat;

/// Straight on, so fast that its fall isn't seen.
public sealed class ParabolicTraceConfig : ThrowableTraceConfig
{
    /// Metres a second.
    public float emissionSpeed = 300;

    public override (Vector3 Position, Quaternion Rotation) NextFrame(ThrowableMoveInfo info) =>
        (info.Position + info.Heading * (emissionSpeed * info.DeltaTime), info.Rotation);
}
