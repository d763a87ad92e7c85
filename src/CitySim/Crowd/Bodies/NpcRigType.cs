namespace CitySim.Crowd.Bodies;

/// <summary>How people are drawn.</summary>
public enum NpcRigType
{
    /// <summary>Each person near the camera has a body object; nobody is drawn farther away.</summary>
    HybridLegacy,

    /// <summary>
    /// The crowd draws everybody, and nobody has a body object. So the game can't take control of single people, and the dead fall with an
    /// animation instead of a ragdoll.
    /// </summary>
    PureGPU,

    /// <summary>People near the camera have body objects; the crowd draws the others.</summary>
    HybridAndGPU,

    /// <summary>The crowd draws everybody except those whom the game or a ragdoll needs as body objects.</summary>
    HybridOnRequestAndGPU,

    /// <summary>The crowd draws everybody, and people near the player also get an object from <see cref="PersonShapeSystem"/>.</summary>
    HybridShapeGPU,

    /// <summary>Only the objects from <see cref="PersonShapeSystem"/> are drawn.</summary>
    ExternalRigHybrid,
}
