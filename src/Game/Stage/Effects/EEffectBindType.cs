namespace Veyra.Stage.Effects;

public enum EEffectBindType
{
    /// <summary>Placed relative to an object, along the axes of the world. The effect doesn't move with it.</summary>
    World,

    /// <summary>Attached to an object, so that the effect moves with it.</summary>
    Local,

    /// <summary>Stays where it already is.</summary>
    Surround,

    /// <summary>Placed at a position in the world.</summary>
    DesignatedPoint,
}
