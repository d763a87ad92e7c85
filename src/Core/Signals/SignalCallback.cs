/*
 * Wraps delegates with zero to three arguments, so that ListenerLists can store them alike and
 * ReferencePool can reuse the wrappers. Notifying code tests for the exact wrapper type to get
 * back the typed delegate.
 */
namespace Core;

public sealed class SignalCallback : ISignalCallback
{
    public Action? callback;

    /// <summary>
    /// Also the index into the array of ListenerLists, so it must match the number of arguments.
    /// </summary>
    public int TypeId => 0;

    /// <summary>
    /// UnListen compares these delegates, which are equal if they have the same method and target.
    /// </summary>
    public Delegate? CallbackHandler => callback;

    /// <summary>
    /// Runs on release, so that a pooled wrapper doesn't keep the listener's object alive.
    /// </summary>
    public void Clear() => callback = null;
}

public sealed class SignalCallback<T> : ISignalCallback
{
    public Action<T>? callback;

    public int TypeId => 1;

    public Delegate? CallbackHandler => callback;

    public void Clear() => callback = null;
}

public sealed class SignalCallback<T1, T2> : ISignalCallback
{
    public Action<T1, T2>? callback;

    public int TypeId => 2;

    public Delegate? CallbackHandler => callback;

    public void Clear() => callback = null;
}

public sealed class SignalCallback<T1, T2, T3> : ISignalCallback
{
    public Action<T1, T2, T3>? callback;

    public int TypeId => 3;

    public Delegate? CallbackHandler => callback;

    public void Clear() => callback = null;
}
