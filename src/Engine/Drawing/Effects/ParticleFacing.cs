namespace Engine.Drawing;

/// <summary>The direction that particles face.</summary>
public enum ParticleFacing
{
    Camera,

    /// <summary>Stretched along the direction of movement, the more the faster the particle is. For sparks and drops.</summary>
    Way,

    /// <summary>Flat on the ground, for rings on water.</summary>
    Ground,

    /// <summary>Tumbling, for splinters.</summary>
    Tumbling,
}
