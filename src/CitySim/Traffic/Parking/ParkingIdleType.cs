namespace CitySim.Traffic.Parking;

/// <summary>Decides when a parked car drives on.</summary>
public enum ParkingIdleType
{
    /// <summary>The car waits until a pedestrian gets in by <see cref="ParkingPlaces.TryGetIn"/>.</summary>
    WaitForPedestrian,

    /// <summary>The car drives on by itself after a while.</summary>
    TempIdleAndStart,
}
