namespace Core;

/// <summary>Measures how long a named exchange with the server takes.</summary>
public sealed class NetTimeSpan
{
    public required string Key { get; init; }

    public DateTime Start { get; init; } = DateTime.Now;

    public DateTime End { get; internal set; }

    /// <summary>Decides whether a reported end of the exchange is the real one. If null, every end counts.</summary>
    public Func<object?, bool>? EndCondition { get; init; }

    /// <summary>Time in milliseconds that the calls of <see cref="EndCondition"/> have taken.</summary>
    public int ConditionQueryTime { get; internal set; }

    public Action<NetTimeSpan>? OnEnd { get; init; }
}
