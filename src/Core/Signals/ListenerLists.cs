namespace Core;

/// Listeners by a key, in the order in which they came. Whoever comes or goes during a call does so when the outermost one has ended.
/// Main thread only.
public abstract class ListenerLists<TKey> : IDisposable where TKey : struct
{
    readonly Dictionary<TKey, List<ISignalCallback>>[] listeners = [[], [], [], []];
    readonly List<(bool IsSubscribe, TKey Name, ISignalCallback Signal)> commands = [];
    int lockCount;

    public bool IsLocked => lockCount != 0;

    public void Listen(TKey name, ISignalCallback signal)
    {
        var lists = listeners[signal.TypeId];
        if (!lists.TryGetValue(name, out var list))
            lists[name] = list = new List<ISignalCallback>(16);
        if (IsLocked)
            commands.Add((true, name, signal));
        else
            list.Add(signal);
    }

    /// Removes the last listener with the same method and object. The wrapper given goes back to its pool.
    public void UnListen(TKey name, ISignalCallback signal)
    {
        if (IsLocked)
        {
            commands.Add((false, name, signal));
            return;
        }
        var list = listeners[signal.TypeId].GetValueOrDefault(name);
        var at = list?.FindLastIndex(entry => Equals(entry.CallbackHandler, signal.CallbackHandler)) ?? -1;
        if (at >= 0)
        {
            ReferencePool.Release(list![at]);
            list.RemoveAt(at);
        }
        ReferencePool.Release(signal);
    }

    /// Holds changes of the listeners back until as many calls of Unlock.
    public void Lock() => lockCount++;

    public void Unlock()
    {
        lockCount = Math.Max(0, lockCount - 1);
        if (IsLocked || commands.Count == 0)
            return;
        foreach (var (isSubscribe, name, signal) in commands)
            if (isSubscribe)
                Listen(name, signal);
            else
                UnListen(name, signal);
        commands.Clear();
    }

    /// Forgets all listeners; the parent stays.
    public void Clear()
    {
        foreach (var lists in listeners)
            lists.Clear();
        commands.Clear();
        lockCount = 0;
    }

    public void Dispose() => Clear();

    private protected bool TryLock(int arguments, TKey name, out List<ISignalCallback> list)
    {
        if (!listeners[arguments].TryGetValue(name, out list!))
            return false;
        Lock();
        return true;
    }

    private protected static SignalCallback Wrap(Action action)
    {
        var wrapper = ReferencePool.Get<SignalCallback>();
        wrapper.callback = action;
        return wrapper;
    }

    private protected static SignalCallback<T> Wrap<T>(Action<T> action)
    {
        var wrapper = ReferencePool.Get<SignalCallback<T>>();
        wrapper.callback = action;
        return wrapper;
    }

    private protected static SignalCallback<T1, T2> Wrap<T1, T2>(Action<T1, T2> action)
    {
        var wrapper = ReferencePool.Get<SignalCallback<T1, T2>>();
        wrapper.callback = action;
        return wrapper;
    }

    private protected static SignalCallback<T1, T2, T3> Wrap<T1, T2, T3>(Action<T1, T2, T3> action)
    {
        var wrapper = ReferencePool.Get<SignalCallback<T1, T2, T3>>();
        wrapper.callback = action;
        return wrapper;
    }
}
