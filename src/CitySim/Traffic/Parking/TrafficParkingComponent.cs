namespace CitySim.Traffic.Parking;

/// <summary>State of a car that drives to a parking place, stands there or leaves it. Switched off otherwise.</summary>
public struct TrafficParkingComponent(int place) : IEnableable
{
    public int Place = place;
    public ParkingState State;

    /// <summary>Last state for which a sound was played.</summary>
    public ParkingState Heard;

    /// <summary>Whether the car is ready to leave its place but has to let others go first.</summary>
    public bool WaitsForTurn;

    /// <summary>Whether the car has waited so long for a gap in its lane that drivers there let it in.</summary>
    public bool IsLetIn;

    /// <summary>Game time in seconds at which the current state ends, if it ends by itself.</summary>
    public double Until;

    /// <summary>Game time at which the car last moved.</summary>
    public double MovedAt;
}
