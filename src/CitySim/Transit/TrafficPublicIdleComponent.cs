namespace CitySim.Transit;

/// <summary>Data of a bus or tram at a stop.</summary>
public struct TrafficPublicIdleComponent : IComponent
{
    public StationState StationState;

    /// <summary>Last state for which a sound was played.</summary>
    public StationState Heard;

    /// <summary>Game time in seconds at which the current step may end.</summary>
    public double DeactivateTime;

    /// <summary>Game time in seconds at which the doors have opened.</summary>
    public double OpenSince;

    /// <summary>Index in the route of the last stop that was served, or -1.</summary>
    public int ServedNode;

    /// <summary>Number of passengers who still have to get out.</summary>
    public int CurrentPedestrianExitCount;

    /// <summary>Game time in seconds at which the next person gets out or is called.</summary>
    public double NextTime;
}
