namespace CitySim.Transit;

/// How lines are served. Seconds; of two numbers each time has one between them.
public sealed record TrafficPublicSettingsConfig
{
    /// Between two vehicles that come.
    public double SpawnFrequency { get; init; } = 2;

    /// Until the doors open.
    public float IdleTimeAfterStop { get; init; } = 1;

    /// With open doors, when nobody waits. Who can't reach them in the longest time stays behind.
    public Vector2 IdleTime { get; init; } = new(5, 10);

    public double LongestIdleTime { get; init; } = 30;

    /// Between two who get out or in.
    public Vector2 EnterExitDelay { get; init; } = new(0.7f, 1.2f);

    /// Who gets out at a stop.
    public int MaxPedestrianExitCount { get; init; } = 6;
}
