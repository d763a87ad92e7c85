using Engine.Assets;

namespace Engine.Physics;

/// <summary>Friction and bounciness of a surface.</summary>
public sealed class PhysicsMaterial : DataAsset
{
    public float Friction = 0.6f;

    /// <summary>Share of the speed that is kept in a collision, from 0 to 1.</summary>
    public float Bounce;
}
