namespace CitySim.Roads.Records;

/// Where around a place people walk to. Squares and rectangles are turned as the place is.
public enum NodeShape
{
    /// To the right of its middle, so that those who come towards each other pass.
    Circle,
    Square,
    Rectangle,
}
