namespace CitySim.Traffic;

/// <summary>Settings for drivers who honk because something blocks them. Times are in seconds.</summary>
public sealed record TrafficHornConfig
{
    /// <summary>Chance from 0 to 1 that a driver honks when the time has come.</summary>
    public float ChanceToStart { get; init; } = 0.7f;

    /// <summary>Waiting time before a driver honks if the obstacle is right ahead.</summary>
    public float IdleTimeToStart { get; init; } = 4;

    /// <summary>Waiting time before a driver honks if other cars stand between the car and the obstacle.</summary>
    public float IdleTimeInQueue { get; init; } = 12;

    /// <summary>Shortest and longest pause between two honks.</summary>
    public Vector2 Delay { get; init; } = new(5, 10);

    /// <summary>Waiting time after which a driver holds the horn down.</summary>
    public float Anger { get; init; } = 14;

    /// <summary>Shortest and longest time for which the horn is held down.</summary>
    public Vector2 HornDuration { get; init; } = new(1.2f, 2.4f);
}
