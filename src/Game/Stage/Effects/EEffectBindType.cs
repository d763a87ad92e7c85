namespace Veyra.Stage.Effects;

public enum EEffectBindType
{
    /// Beside something, by the axes of the world.
    World,

    /// It moves with it.
    Local,

    /// Where it is already.
    Surround,

    /// At a place in the world.
    DesignatedPoint,
}
