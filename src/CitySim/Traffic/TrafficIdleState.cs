namespace CitySim.Traffic;

/// Reasons for which a car stands and doesn't want to drive. It goes on when none is left.
[Flags]
public enum TrafficIdleState
{
    Default = 0,
    Parking = 4,
    IdleNode = 32,

    /// It has come where it was sent, or was told to wait.
    NoTarget = 64,
    PublicTransportStop = 128,
    Collided = 256,

    /// The game wants to have it.
    UserCreated = 512,
}
