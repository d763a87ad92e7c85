namespace CitySim.Traffic.Collisions;

/// <summary>Settings for collisions of cars near the player, in metres and seconds.</summary>
public sealed record TrafficCollisionConfig
{
    /// <summary>Time for which a driver stops after a crash.</summary>
    public float IdleDuration { get; init; } = 3;

    /// <summary>Speed below which a contact has no effect.</summary>
    public float LeastSpeed { get; init; } = 1.2f;

    /// <summary>Speed below which the driver doesn't stop.</summary>
    public float CrashSpeed { get; init; } = 2.8f;

    /// <summary>Deceleration of a sliding car.</summary>
    public float Friction { get; init; } = 7;
}
