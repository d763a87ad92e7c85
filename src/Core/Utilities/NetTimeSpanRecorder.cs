/*
 * Keeps the running measurements by key. StartRecord adds one, and EndRecord removes it once its
 * condition accepts the end, then hands it to its callback. A rejected end leaves it running.
 */
namespace Core;

public sealed class NetTimeSpanRecorder : Singleton<NetTimeSpanRecorder>
{
    readonly Dictionary<string, NetTimeSpan> netTimeSpans = [];

    public static bool Enable { get; set; } = true;

    /// <summary>Starts a measurement. Has no effect if there already is one with this key.</summary>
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
        span.ConditionQueryTime += (int)(DateTime.Now - asked).TotalMilliseconds;
        if (!isOver)
            return;
        span.End = DateTime.Now;
        // Removed before the callback, so that OnEnd can start a new measurement with the same
        // key.
        netTimeSpans.Remove(key);
        span.OnEnd?.Invoke(span);
    }
}
