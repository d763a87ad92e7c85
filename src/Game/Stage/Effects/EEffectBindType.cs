namespace Veyra.Stage.Effects;

public enum EEffectBindType
{
    /// <summary>The effect is placed relative to an object, along the axes of the world, and doesn't move with it.</summary>
    World,

    /// <summary>The effect is attached to an object and moves with it.</summary>
    Local,

    /// <summary>The effect stays where it already is.</summary>
    Surround,

    /// <summary>The effect is placed at a position in the world.</summary>
    DesignatedPoint,
}
