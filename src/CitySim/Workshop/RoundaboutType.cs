namespace CitySim.Workshop;

public enum RoundaboutType
{
    /// <summary>The ring has one node between each road and the next.</summary>
    SingleInnerNode,

    /// <summary>The ring has one node before and one behind each road, which leaves room between two roads.</summary>
    DoubleInnerNodes,
}
