namespace CitySim.Crowd.Bodies;

/// Who draws people.
public enum NpcRigType
{
    /// A body of scene objects for each, and nobody farther away.
    HybridLegacy,

    /// The crowd alone. The game can't take anybody out of it, and who dies falls by a clip.
    PureGPU,

    /// Bodies for all who are near, the crowd beyond.
    HybridAndGPU,

    /// The crowd, but for those with whom the game has to do.
    HybridOnRequestAndGPU,

    /// The crowd, and beside each who is near an object of the game's own: PersonShapeSystem.
    HybridShapeGPU,

    /// Only those objects, which the game draws as it likes.
    ExternalRigHybrid,
}
