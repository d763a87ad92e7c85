namespace CitySim.Roads.Records;

/// <summary>
/// Shape of the area around a pavement node in which people choose their target point. Squares and rectangles turn with the node.
/// </summary>
public enum NodeShape
{
    /// <summary>People choose points to the right of the centre, so that opposite streams pass each other.</summary>
    Circle,
    Square,
    Rectangle,
}
