/*
 * Calls the listeners registered under a key, with up to three arguments. Each Fire passes its
 * values and a small function to Call, which climbs to the topmost parent, locks its lists and
 * runs the function on each entry. Register and Unregister work on the channel itself, not on its
 * parent.
 */
namespace Core;

public static class Transmit
{
    public static Transmit<T> Create<T>() where T : struct => new();
}

/// <summary>
/// Calls the listeners for a key. If it has a parent, only the listeners of the topmost parent are called. Exceptions reach the caller of
/// <c>Fire</c>.
/// </summary>
public sealed class Transmit<T> : ListenerLists<T> where T : struct
{
    Transmit<T>? parent;

    public bool IsAttached => parent != null;

    /// <summary>
    /// Listeners registered here stay in their lists but aren't reached by Fire until Detach is
    /// called.
    /// </summary>
    public void Attach(Transmit<T> parent) => this.parent = parent;

    public void Detach() => parent = null;

    public void Register(T name, Action action) => Listen(name, Wrap(action));

    public void Register<T1>(T name, Action<T1> action) => Listen(name, Wrap(action));

    public void Register<T1, T2>(T name, Action<T1, T2> action) => Listen(name, Wrap(action));

    public void Register<T1, T2, T3>(T name, Action<T1, T2, T3> action) => Listen(name, Wrap(action));

    /// <summary>Removes only the last registration.</summary>
    public void Unregister(T name, Action action) => UnListen(name, Wrap(action));

    public void Unregister<T1>(T name, Action<T1> action) => UnListen(name, Wrap(action));

    public void Unregister<T1, T2>(T name, Action<T1, T2> action) => UnListen(name, Wrap(action));

    public void Unregister<T1, T2, T3>(T name, Action<T1, T2, T3> action) => UnListen(name, Wrap(action));

    /// <summary>
    /// The function needs no values here, so the last 0 is only a filler that it ignores.
    /// </summary>
    public void Fire(T name) => Call(0, name, static (entry, _) => (entry as SignalCallback)?.callback?.Invoke(), 0);

    /// <summary>
    /// The values travel as a parameter, because a static lambda can't capture them; this spares a
    /// closure for each call. Listeners with another argument type are skipped.
    /// </summary>
    public void Fire<T1>(T name, T1 value) =>
        Call(1, name, static (entry, value) => (entry as SignalCallback<T1>)?.callback?.Invoke(value), value);

    public void Fire<T1, T2>(T name, T1 first, T2 second) => Call(2, name,
        static (entry, values) => (entry as SignalCallback<T1, T2>)?.callback?.Invoke(values.first, values.second), (first, second));

    public void Fire<T1, T2, T3>(T name, T1 first, T2 second, T3 third) => Call(3, name,
        static (entry, values) => (entry as SignalCallback<T1, T2, T3>)?.callback?.Invoke(values.first, values.second, values.third),
        (first, second, third));

    void Call<TValues>(int count, T name, Action<ISignalCallback, TValues> call, TValues values)
    {
        // If A is attached to B and B to C, A.Fire calls only the listeners of C. There is no way
        // back to A or B if C has none for the key.
        var channel = this;
        while (channel.parent != null)
            channel = channel.parent;
        // Locks the topmost channel, so only changes to its listeners are deferred; those to a
        // channel below it apply at once unless it is locked itself.
        if (!channel.TryLock(count, name, out var list))
            return;
        // An exception ends the loop, so later listeners aren't called. The lock must still be
        // released, or the channel would queue all further changes without applying them.
        try
        {
            foreach (var entry in list)
                call(entry, values);
        }
        finally
        {
            channel.Unlock();
        }
    }
}
