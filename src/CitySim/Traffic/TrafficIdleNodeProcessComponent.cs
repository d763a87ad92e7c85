namespace CitySim.Traffic;

/// On while a car stands where everybody does for a moment.
public struct TrafficIdleNodeProcessComponent : IEnableable
{
    /// When it drives on, in seconds of the game; 0 until it is decided.
    public double DeactivateTimestamp;
}
