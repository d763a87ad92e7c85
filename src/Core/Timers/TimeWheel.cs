using Core.Logging;

namespace Core;

/// <summary>
/// Timers with a resolution of 10 ms, for large numbers of them. A delay counts from the next update. Repeated timers don't drift: after a
/// long frame, they run once for each period that has passed. Main thread only.
/// </summary>
public sealed class TimeWheel
{
    const long TickMillis = 10;
    const int Forever = -1;

    readonly Dictionary<ulong, Item> timerMap = [];
    readonly List<(ulong Id, long Delay)> newcomers = [];
    readonly PriorityQueue<ulong, (long Tick, ulong Order)> queue = new();
    ulong lastOrder;
    ulong genTimerId;

    public ulong After(float time, Action callback) => Add(time, 0, 0, callback);

    public ulong TimeLoop(float duration, Action callback) => Add(duration, duration, Forever, callback);

    public ulong TimeLoopWithTriggerTimes(float duration, int triggerTimes, Action callback) =>
        Add(duration, duration, Math.Max(triggerTimes - 1, 0), callback);

    public ulong TimeLoopWithFirstDuetime(float first_duetime, float duration, Action callback) =>
        Add(first_duetime, duration, Forever, callback);

    public ulong TimeLoopWithTriggerTimesWithFirstDuetime(float first_duetime, float duration, int triggerTimes, Action callback) =>
        Add(first_duetime, duration, Math.Max(triggerTimes - 1, 0), callback);

    public void Remove(ulong timerId) => timerMap.Remove(timerId);

    public void Update()
    {
        var now = (long)(Core.Time.Now * 1000);
        foreach (var (id, delay) in newcomers)
            if (timerMap.TryGetValue(id, out var item))
                Schedule(id, item with { Due = now + delay }, 0);
        newcomers.Clear();

        var current = now / TickMillis;
        while (queue.TryPeek(out var id, out var next) && next.Tick < current)
        {
            queue.Dequeue();
            if (!timerMap.TryGetValue(id, out var item))
                continue;
            if (item.Repeat == 0)
                timerMap.Remove(id);
            else
                Schedule(id, item with { Due = item.Due + item.Period, Repeat = Math.Max(item.Repeat - 1, Forever) }, next.Tick + 1);
            try
            {
                item.Callback();
            }
            catch (Exception exception)
            {
                MLog.Exception(exception, "TimeWheel");
            }
        }
    }

    ulong Add(float first, float period, int repeat, Action callback)
    {
        timerMap[++genTimerId] = new Item(callback, 0, (long)(period * 1000), repeat);
        newcomers.Add((genTimerId, (long)(first * 1000)));
        return genTimerId;
    }

    /// <summary>Puts a timer into the queue. With a period below 10 ms, it runs in the next tick.</summary>
    void Schedule(ulong id, in Item item, long earliestTick)
    {
        timerMap[id] = item;
        var tick = (item.Due + TickMillis - 1) / TickMillis;
        queue.Enqueue(id, (Math.Max(tick, earliestTick), ++lastOrder));
    }

    readonly record struct Item(Action Callback, long Due, long Period, int Repeat);
}
