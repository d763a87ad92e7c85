namespace CitySim.Transit;

/// <summary>One path of a closed route.</summary>
public struct FixedRouteNodeElement
{
    public int PathKey;

    /// <summary>Distance in metres along the path at which the middle of a vehicle stops; negative if there is no stop.</summary>
    public float StopProgress;

    /// <summary>Pavement node where people wait, or -1.</summary>
    public int StopNode;

    public readonly bool HasStop => StopProgress >= 0;
}
