namespace CitySim.Traffic.Collisions;

/// What a hit does to cars near the player. Metres and seconds.
public sealed record TrafficCollisionConfig
{
    /// For which a driver stops after it.
    public float IdleDuration { get; init; } = 3;

    /// Below it two only touch.
    public float LeastSpeed { get; init; } = 1.2f;

    /// Of tyres that slide.
    public float Friction { get; init; } = 7;
}
