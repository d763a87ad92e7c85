using Veyra.MLogRuntime;

namespace Veyra.Framework.Lib;

/// Timers of 10 ms, for great numbers of them. A timer counts from the tick after its registration; a repeated one counts
/// from when it was due, so it does not drift, and a long frame runs it once for each period in it. Main thread only.
public sealed class TimeWheel
{
    const long _TICK_MILLIS = 10;
    const int Forever = -1;

    readonly Dictionary<ulong, Item> _timerMap = [];
    readonly List<(ulong Id, long Delay)> newcomers = [];
    readonly PriorityQueue<ulong, (long Tick, ulong Order)> queue = new();
    ulong lastOrder;
    ulong _genTimerId;

    public ulong After(float time, Action callback) => Add(time, 0, 0, callback);

    public ulong TimeLoop(float duration, Action callback) => Add(duration, duration, Forever, callback);

    public ulong TimeLoopWithTriggerTimes(float duration, int triggerTimes, Action callback) =>
        Add(duration, duration, Math.Max(triggerTimes - 1, 0), callback);

    public ulong TimeLoopWithFirstDuetime(float first_duetime, float duration, Action callback) => Add(first_duetime, duration, Forever, callback);

    public ulong TimeLoopWithTriggerTimesWithFirstDuetime(float first_duetime, float duration, int triggerTimes, Action callback) =>
        Add(first_duetime, duration, Math.Max(triggerTimes - 1, 0), callback);

    public void Remove(ulong timerId) => _timerMap.Remove(timerId);

    public void Update()
    {
        var now = (long)(Engine.Time.Now * 1000);
        foreach (var (id, delay) in newcomers)
            if (_timerMap.TryGetValue(id, out var item))
                Schedule(id, item with { Due = now + delay }, 0);
        newcomers.Clear();

        var current = now / _TICK_MILLIS;
        while (queue.TryPeek(out var id, out var next) && next.Tick < current)
        {
            queue.Dequeue();
            if (!_timerMap.TryGetValue(id, out var item))
                continue;
            if (item.Repeat == 0)
                _timerMap.Remove(id);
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
        _timerMap[++_genTimerId] = new Item(callback, 0, (long)(period * 1000), repeat);
        newcomers.Add((_genTimerId, (long)(first * 1000)));
        return _genTimerId;
    }

    /// A period under 10 ms comes due in the next tick.
    void Schedule(ulong id, in Item item, long earliestTick)
    {
        _timerMap[id] = item;
        var tick = (item.Due + _TICK_MILLIS - 1) / _TICK_MILLIS;
        queue.Enqueue(id, (Math.Max(tick, earliestTick), ++lastOrder));
    }

    readonly record struct Item(Action Callback, long Due, long Period, int Repeat);
}
