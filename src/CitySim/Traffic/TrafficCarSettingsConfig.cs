using CitySim.Traffic.Wheels;

namespace CitySim.Traffic;

/// How all cars are driven. Metres and seconds.
public sealed record TrafficCarSettingsConfig
{
    public float MaxSpeed { get; init; } = 60 / 3.6f;

    /// Backwards, and off its lane.
    public float BackwardSpeed { get; init; } = 1.5f;

    public float LostSpeed { get; init; } = 3;

    public float Acceleration { get; init; } = 2.5f;

    /// What brakes can do.
    public float BrakePower { get; init; } = 9;

    /// What drivers ask of them when they see in time what comes, and for a light that changes.
    public float GentleBraking { get; init; } = 2.5f;

    public float FirmBraking { get; init; } = 4;

    /// Of the front wheels, in radians.
    public float MaxSteerAngle { get; init; } = 0.75f;

    /// Seconds until a driver moves when he could: the hasty ones less.
    public float Reaction { get; init; } = 0.25f;

    /// Between bumpers, when both cars stand.
    public float StandingGap { get; init; } = 1.8f;

    /// Seconds that one stays behind a car that drives.
    public float Headway { get; init; } = 0.8f;

    /// Points; a crash at 60 km/h takes 70.
    public int Health { get; init; } = 200;

    public EntityType EntityType { get; init; } = EntityType.PureEntityCustomPhysics;

    public float StoppingDistance(float speed) => speed * speed / (2 * GentleBraking);

    public float ShortestStop(float speed) => speed * speed / (2 * FirmBraking);
}
