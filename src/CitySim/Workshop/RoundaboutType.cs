namespace CitySim.Workshop;

public enum RoundaboutType
{
    /// <summary>One node between each road and the next.</summary>
    SingleInnerNode,

    /// <summary>One node before each road and one behind it, so that there is room between two roads.</summary>
    DoubleInnerNodes,
}
