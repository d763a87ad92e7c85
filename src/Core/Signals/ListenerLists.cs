namespace Core;

/// <summary>
/// Listeners by key, in the order of their registration. Changes during a call take effect when the outermost call has ended. Main thread
/// only.
/// </summary>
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

    /// <summary>Removes the last listener with the same method and object, and returns the given wrapper to its pool.</summary>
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

    /// <summary>Defers changes of the listeners until <see cref="Unlock"/> was called equally often.</summary>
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

    /// <summary>Removes all listeners, but keeps the parent.</summary>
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
