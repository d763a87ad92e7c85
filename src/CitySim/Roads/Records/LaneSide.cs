namespace CitySim.Roads.Records;

/// As one looks from a node into its crossroad.
public enum LaneSide
{
    /// Lanes that lead into the crossroad. Their paths go through it.
    Right,

    /// Lanes that lead away from it. Their paths go along the road to the next one.
    Left,
}
