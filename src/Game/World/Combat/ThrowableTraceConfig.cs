using Engine.Assets;

namespace Veyra.World.Combat;

/// How something that was fired flies.
public abstract class ThrowableTraceConfig : DataAsset
{
    /// Seconds, and metres round it within which it meets somebody.
    public float lifeTime = 1, monitoringRadius = 0.02f;
}
