namespace Core;

public sealed class NetTimeSpanRecorder : Singleton<NetTimeSpanRecorder>
{
    readonly Dictionary<string, NetTimeSpan> netTimeSpans = [];

    public static bool Enable { get; set; } = true;

    /// Of two with the same key, the first counts until it ends.
    public void StartRecord(string key, Func<object?, bool>? endCondition = null, Action<NetTimeSpan>? onEnd = null)
    {
        if (Enable)
            netTimeSpans.TryAdd(key, new NetTimeSpan { Key = key, EndCondition = endCondition, OnEnd = onEnd });
    }

    public void EndRecord(string key, object? condition = null)
    {
        if (!Enable || !netTimeSpans.TryGetValue(key, out var span))
            return;
        var asked = DateTime.Now;
        var isOver = span.EndCondition?.Invoke(condition) ?? true;
        span.ConditionQueryTime += (DateTime.Now - asked).Milliseconds;
        if (!isOver)
            return;
        span.End = DateTime.Now;
        netTimeSpans.Remove(key);
        span.OnEnd?.Invoke(span);
    }
}
