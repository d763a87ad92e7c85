namespace CitySim.Traffic.Parking;

/// When a parked car drives on.
public enum ParkingIdleType
{
    /// When somebody gets in: ParkingPlaces.TryGetIn.
    WaitForPedestrian,

    /// After a while, by itself.
    TempIdleAndStart,
}
