namespace CitySim.Traffic;

/// Of drivers who are kept waiting by somebody. Seconds.
public sealed record TrafficHornConfig
{
    /// Of those who could honk at a moment.
    public float ChanceToStart { get; init; } = 0.7f;

    /// For so long they are patient, and those behind them longer: they can't see why.
    public float IdleTimeToStart { get; init; } = 4;

    public float IdleTimeInQueue { get; init; } = 12;

    /// The shortest and the longest pause between two times.
    public Vector2 Delay { get; init; } = new(5, 10);

    /// Who has waited so long holds the horn, for a time between these.
    public float Anger { get; init; } = 14;

    public Vector2 HornDuration { get; init; } = new(1.2f, 2.4f);
}
