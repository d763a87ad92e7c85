namespace Core;

/// How long a named exchange with the server took.
public sealed class NetTimeSpan
{
    public required string Key { get; init; }

    public DateTime Start { get; init; } = DateTime.Now;

    public DateTime End { get; internal set; }

    /// Says whether an end that is reported really is one.
    public Func<object?, bool>? EndCondition { get; init; }

    /// Milliseconds spent in the condition.
    public int ConditionQueryTime { get; internal set; }

    public Action<NetTimeSpan>? OnEnd { get; init; }
}
