namespace CitySim.Traffic;

/// <summary>Switched on while a car pauses at a node of the type Idle.</summary>
public struct TrafficIdleNodeProcessComponent : IEnableable
{
    /// <summary>Game time in seconds at which the car drives on; 0 until it is chosen.</summary>
    public double DeactivateTimestamp;
}
