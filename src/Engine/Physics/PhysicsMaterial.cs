using Engine.Assets;

namespace Engine.Physics;

/// How a surface rubs and bounces.
public sealed class PhysicsMaterial : DataAsset
{
    public float Friction = 0.6f;

    /// 0 lands dead, 1 comes back as fast as it went.
    public float Bounce;
}
