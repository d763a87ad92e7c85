using Core.Logging;

namespace Core;

public static class Signal
{
    public static Signal<T> Create<T>() where T : struct, Enum => new();
}

/// Notifies listeners by a key, in the order in which they came, a parent's before its own. Whoever listens or stops
/// listening during a notification does so when the outermost one has ended. Main thread only.
public sealed class Signal<TSignalType> : IDisposable where TSignalType : struct, Enum
{
    readonly Dictionary<TSignalType, List<ISignalCallback>>[] listeners = [[], [], [], []];
    readonly List<(bool IsSubscribe, TSignalType Name, ISignalCallback Signal)> commands = [];
    int lockCount;
    Signal<TSignalType>? parent;

    public string name => typeof(TSignalType).Name;

    public bool IsLocked => lockCount != 0;

    public bool IsAttached => parent != null;

    public void Attach(Signal<TSignalType> parent) => this.parent = parent;

    public void Detach() => parent = null;

    public void Listen(TSignalType name, Action action) => Listen(name, Wrap(action));

    public void Listen<T>(TSignalType name, Action<T> action) => Listen(name, Wrap(action));

    public void Listen<T1, T2>(TSignalType name, Action<T1, T2> action) => Listen(name, Wrap(action));

    public void Listen<T1, T2, T3>(TSignalType name, Action<T1, T2, T3> action) => Listen(name, Wrap(action));

    public void Listen(TSignalType name, ISignalCallback signal)
    {
        var lists = listeners[signal.TypeId];
        if (!lists.TryGetValue(name, out var list))
            lists[name] = list = new List<ISignalCallback>(16);
        if (IsLocked)
            commands.Add((true, name, signal));
        else
            list.Add(signal);
    }

    public void UnListen(TSignalType name, Action action) => UnListen(name, Wrap(action));

    public void UnListen<T>(TSignalType name, Action<T> action) => UnListen(name, Wrap(action));

    public void UnListen<T1, T2>(TSignalType name, Action<T1, T2> action) => UnListen(name, Wrap(action));

    public void UnListen<T1, T2, T3>(TSignalType name, Action<T1, T2, T3> action) => UnListen(name, Wrap(action));

    /// Removes the last listener with the same method and object. The wrapper given goes back to its pool.
    public void UnListen(TSignalType name, ISignalCallback signal)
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

    public void Notify(TSignalType name)
    {
        parent?.Notify(name);
        if (!TryLock(0, name, out var list))
            return;
        foreach (var entry in list)
            if (entry is SignalCallback { callback: { } callback })
                try { callback(); }
                catch (Exception exception) { MLog.Exception(exception); }
        Unlock();
    }

    public void Notify<T>(TSignalType name, T arg)
    {
        parent?.Notify(name, arg);
        if (!TryLock(1, name, out var list))
            return;
        foreach (var entry in list)
            if (entry is SignalCallback<T> { callback: { } callback })
                try { callback(arg); }
                catch (Exception exception) { MLog.Exception(exception); }
        Unlock();
    }

    public void Notify<T1, T2>(TSignalType name, T1 arg1, T2 arg2)
    {
        parent?.Notify(name, arg1, arg2);
        if (!TryLock(2, name, out var list))
            return;
        var matched = list.Count == 0;
        foreach (var entry in list)
            if (entry is SignalCallback<T1, T2> typed)
            {
                matched = true;
                try { typed.callback?.Invoke(arg1, arg2); }
                catch (Exception exception) { MLog.Exception(exception); }
            }
        if (!matched)
            MLog.Warning?.Log(LogModule.Gameplay + "Signal.Notify<T1, T2>: Signal" + name.ToString() + " Does not match any callback !");
        Unlock();
    }

    public void Notify<T1, T2, T3>(TSignalType name, T1 arg1, T2 arg2, T3 arg3)
    {
        parent?.Notify(name, arg1, arg2, arg3);
        if (!TryLock(3, name, out var list))
            return;
        foreach (var entry in list)
            if (entry is SignalCallback<T1, T2, T3> { callback: { } callback })
                try { callback(arg1, arg2, arg3); }
                catch (Exception exception) { MLog.Exception(exception); }
        Unlock();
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

    bool TryLock(int arguments, TSignalType name, out List<ISignalCallback> list)
    {
        if (!listeners[arguments].TryGetValue(name, out list!))
            return false;
        Lock();
        return true;
    }

    static SignalCallback Wrap(Action action)
    {
        var wrapper = ReferencePool.Get<SignalCallback>();
        wrapper.callback = action;
        return wrapper;
    }

    static SignalCallback<T> Wrap<T>(Action<T> action)
    {
        var wrapper = ReferencePool.Get<SignalCallback<T>>();
        wrapper.callback = action;
        return wrapper;
    }

    static SignalCallback<T1, T2> Wrap<T1, T2>(Action<T1, T2> action)
    {
        var wrapper = ReferencePool.Get<SignalCallback<T1, T2>>();
        wrapper.callback = action;
        return wrapper;
    }

    static SignalCallback<T1, T2, T3> Wrap<T1, T2, T3>(Action<T1, T2, T3> action)
    {
        var wrapper = ReferencePool.Get<SignalCallback<T1, T2, T3>>();
        wrapper.callback = action;
        return wrapper;
    }
}
