namespace Veyra.World.Combat;

/// Straight on, so fast that its fall isn't seen.
public sealed class ParabolicTraceConfig : ThrowableTraceConfig
{
    /// Metres a second.
    public float emissionSpeed = 300;
}
