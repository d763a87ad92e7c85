/*
 * Sends notifications with up to three arguments to the listeners registered under an enum value.
 * Listen and UnListen wrap the delegate and pass it to ListenerLists, which keeps separate lists
 * for each number of arguments. Notify first runs the whole chain of parents, then locks its own
 * lists, calls the matching listeners and unlocks, which applies the changes made meanwhile.
 */
using Core.Logging;

namespace Core;

public static class Signal
{
    public static Signal<T> Create<T>() where T : struct, Enum => new();
}

/// <summary>Notifies its listeners after those of its parent.</summary>
public sealed class Signal<TSignalType> : ListenerLists<TSignalType> where TSignalType : struct, Enum
{
    Signal<TSignalType>? parent;

    public string name => typeof(TSignalType).Name;

    public bool IsAttached => parent != null;

    /// <summary>
    /// Replaces an earlier parent. The chain of parents must end somewhere, because Notify follows
    /// it recursively.
    /// </summary>
    public void Attach(Signal<TSignalType> parent) => this.parent = parent;

    public void Detach() => parent = null;

    /// <summary>
    /// The wrapper is no Action, so this call reaches the Listen of the base class and not this
    /// method again.
    /// </summary>
    public void Listen(TSignalType name, Action action) => Listen(name, Wrap(action));

    public void Listen<T>(TSignalType name, Action<T> action) => Listen(name, Wrap(action));

    public void Listen<T1, T2>(TSignalType name, Action<T1, T2> action) => Listen(name, Wrap(action));

    public void Listen<T1, T2, T3>(TSignalType name, Action<T1, T2, T3> action) => Listen(name, Wrap(action));

    /// <summary>
    /// The new wrapper only serves to compare delegates; the base class returns it to the pool
    /// together with the one it removes.
    /// </summary>
    public void UnListen(TSignalType name, Action action) => UnListen(name, Wrap(action));

    public void UnListen<T>(TSignalType name, Action<T> action) => UnListen(name, Wrap(action));

    public void UnListen<T1, T2>(TSignalType name, Action<T1, T2> action) => UnListen(name, Wrap(action));

    public void UnListen<T1, T2, T3>(TSignalType name, Action<T1, T2, T3> action) => UnListen(name, Wrap(action));

    public void Notify(TSignalType name)
    {
        // The parent has finished before this signal locks. Unless an outer call holds the lock, a
        // listener that a parent's callback adds here is therefore called in this same
        // notification.
        parent?.Notify(name);
        // If the key has no list, nothing was locked, so returning without Unlock keeps the lock
        // count balanced.
        if (!TryLock(0, name, out var list))
            return;
        // Listen and UnListen only queue their changes while locked, so callbacks can use them
        // without disturbing this loop. An exception is logged for each listener, so the others
        // still run and Unlock is reached.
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
        // The list holds all listeners with one argument, whatever its type. Notifying with an int
        // skips an Action<float>, without a conversion.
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
        // An empty list counts as matched, so the warning appears only if listeners exist but none
        // takes exactly these two types.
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
}
