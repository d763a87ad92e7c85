namespace CitySim.Transit;

/// One path of a line's way, which goes round for ever.
public struct FixedRouteNodeElement
{
    public int PathKey;

    /// Where on it the middle of a vehicle stands while people get in and out. Below 0 there is no stop.
    public float StopProgress;

    /// The place on the pavement where they wait, or -1.
    public int StopNode;

    public readonly bool HasStop => StopProgress >= 0;
}
