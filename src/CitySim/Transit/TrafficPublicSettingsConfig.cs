namespace CitySim.Transit;

/// <summary>Settings for public transport. Times are in seconds.</summary>
public sealed record TrafficPublicSettingsConfig
{
    /// <summary>Time between two attempts to add a vehicle.</summary>
    public double SpawnFrequency { get; init; } = 2;

    /// <summary>Time from the stop until the doors open.</summary>
    public float IdleTimeAfterStop { get; init; } = 1;

    /// <summary>Range of the time for which the doors stay open if nobody waits.</summary>
    public Vector2 IdleTime { get; init; } = new(5, 10);

    /// <summary>Longest time for which the doors stay open. People who haven't reached them by then stay behind.</summary>
    public double LongestIdleTime { get; init; } = 30;

    /// <summary>Range of the time between two people who get out or in.</summary>
    public Vector2 EnterExitDelay { get; init; } = new(0.7f, 1.2f);

    /// <summary>Most passengers who get out at a stop.</summary>
    public int MaxPedestrianExitCount { get; init; } = 6;
}
