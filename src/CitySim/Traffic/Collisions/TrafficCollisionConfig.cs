namespace CitySim.Traffic.Collisions;

/// What a hit does to cars near the player. Metres and seconds.
public sealed record TrafficCollisionConfig
{
    /// For which a driver stops after it.
    public float IdleDuration { get; init; } = 3;

    /// Below it two only touch.
    public float LeastSpeed { get; init; } = 1.2f;

    /// Below it no driver stops to look what has happened.
    public float CrashSpeed { get; init; } = 2.8f;

    /// Of tyres that slide.
    public float Friction { get; init; } = 7;
}
