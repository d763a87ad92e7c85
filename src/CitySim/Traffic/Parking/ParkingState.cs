namespace CitySim.Traffic.Parking;

/// <summary>Steps of a parking car, in their order.</summary>
public enum ParkingState
{
    /// <summary>The car has turned towards a place and asks whether it is free.</summary>
    Asking,
    DrivingIn,
    StoppingEngine,

    /// <summary>The car stands without a driver.</summary>
    Standing,
    GettingIn,
    StartingEngine,

    /// <summary>The driver waits until the aisle or the lane is free.</summary>
    WaitingToLeave,
    DrivingOut,
}
