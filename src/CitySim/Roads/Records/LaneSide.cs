namespace CitySim.Roads.Records;

/// <summary>Side of a node on which a lane lies, seen from the node towards its crossroad.</summary>
public enum LaneSide
{
    /// <summary>Lanes that lead into the crossroad. Their paths cross it.</summary>
    Right,

    /// <summary>Lanes that lead away from the crossroad. Their paths follow the road to the next one.</summary>
    Left,
}
