namespace CitySim.Traffic;

/// <summary>Reasons for which a car stands still. It drives on when none is left.</summary>
[Flags]
public enum TrafficIdleState
{
    Default = 0,
    Parking = 4,
    IdleNode = 32,

    /// <summary>The car has reached the place to which it was sent, or was told to wait.</summary>
    NoTarget = 64,
    PublicTransportStop = 128,
    Collided = 256,

    /// <summary>The game is about to take over the car.</summary>
    UserCreated = 512,
}
