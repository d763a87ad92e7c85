namespace CitySim.Traffic.Parking;

/// What a car does that parks, one after the other.
public enum ParkingState
{
    /// It has turned onto the way to a place, which may be taken meanwhile.
    Asking,
    DrivingIn,
    StoppingEngine,

    /// Nobody sits in it.
    Standing,
    GettingIn,
    StartingEngine,

    /// Its aisle or its lane isn't free yet.
    WaitingToLeave,
    DrivingOut,
}
