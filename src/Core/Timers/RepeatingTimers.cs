using Core.Logging;

namespace Core;

/// <summary>
/// Callbacks that run in every frame or at an interval, for ever or a limited number of times. Callbacks added during an update start with
/// the next one; removed ones no longer run.
/// </summary>
sealed class RepeatingTimers(uint kind)
{
    readonly List<Item> items = [];
    uint lastId;
    bool hasGaps;

    /// <summary>
    /// Adds a callback. An interval of 0 means every frame, and 0 times means for ever. <paramref name="counted"/> gets the number of the
    /// call.
    /// </summary>
    public uint Add(float gap, int times, Action? callback, Action<int>? counted = null)
    {
        items.Add(new Item(++lastId, gap, Core.Time.Now + gap, times, callback, counted));
        return lastId << 4 | kind;
    }

    public void Remove(uint id)
    {
        for (var i = 0; i < items.Count; i++)
            if (items[i].Id == id)
                Drop(i);
    }

    public void Update()
    {
        var now = Core.Time.Now;
        for (int i = 0, count = items.Count; i < count; i++)
        {
            ref var item = ref System.Runtime.InteropServices.CollectionsMarshal.AsSpan(items)[i];
            if (item.Gap > 0 && now <= item.Next || item.IsDropped)
                continue;
            item.Next = now + item.Gap;
            var callback = item.Callback;
            var counted = item.Counted;
            var call = item.Calls++;
            if (item.Times > 0 && item.Calls == item.Times)
                Drop(i);
            try
            {
                callback?.Invoke();
                counted?.Invoke(call);
            }
            catch (Exception exception)
            {
                MLog.Exception(exception, "Timer");
            }
        }
        if (hasGaps)
            items.RemoveAll(static item => item.IsDropped);
        hasGaps = false;
    }

    public void Clean()
    {
        for (var i = 0; i < items.Count; i++)
            Drop(i);
    }

    void Drop(int index)
    {
        items[index] = default;
        hasGaps = true;
    }

    struct Item(uint id, float gap, double next, int times, Action? callback, Action<int>? counted)
    {
        public readonly uint Id = id;
        public readonly float Gap = gap;
        public double Next = next;
        public readonly int Times = times;
        public int Calls;
        public readonly Action? Callback = callback;
        public readonly Action<int>? Counted = counted;

        public readonly bool IsDropped => Id == 0;
    }
}
