/*
 * Combines a pooled record's life cycle with change notification. Create takes a record from the
 * pool, and Dispose detaches it, lets the subclass clean up and gives it back. Listening,
 * notifying and linking to a parent are all passed on to one signal. Subclasses change their
 * fields through the Cmp methods, which compare, assign and then notify, so listeners already see
 * the new value.
 */
namespace Core;

/// <summary>A pooled record that notifies listeners of changes. Listeners of its parent are notified first.</summary>
public abstract class IData : IReference
{
    /// <summary>
    /// Belongs to the object and not to one use of it, so it stays the same when the record is
    /// reused.
    /// </summary>
    readonly Signal<DataSignalType> signal = Signal.Create<DataSignalType>();

    public bool IsDisposed { get; private set; }

    public static T Create<T>() where T : IData, new()
    {
        var data = ReferencePool.Get<T>();
        // A reused record still carries the true that Dispose set, which would turn its next
        // Dispose into a no-op.
        data.IsDisposed = false;
        return data;
    }

    /// <summary>Returns the record to its pool without listeners and parent. Further calls have no effect.</summary>
    public void Dispose()
    {
        if (IsDisposed)
            return;
        // Set before the cleanup, so that a Dispose call made from OnDispose returns at once.
        IsDisposed = true;
        Detach();
        OnDispose();
        signal.Dispose();
        // Comes last, because from here on the pool may hand the record to a new user.
        ReferencePool.Release(this);
    }

    /// <summary>
    /// Null removes the current parent.
    /// </summary>
    public void Attach(IData? parent)
    {
        if (parent == null)
            Detach();
        else
            signal.Attach(parent.signal);
    }

    public void Detach() => signal.Detach();

    public void Listen(DataSignalType signalType, Action handler) => signal.Listen(signalType, handler);

    public void Listen<T>(DataSignalType signalType, Action<T> handler) => signal.Listen(signalType, handler);

    public void Listen<T1, T2>(DataSignalType signalType, Action<T1, T2> handler) => signal.Listen(signalType, handler);

    public void Listen<T1, T2, T3>(DataSignalType signalType, Action<T1, T2, T3> handler) => signal.Listen(signalType, handler);

    public void UnListen(DataSignalType signalType, Action handler) => signal.UnListen(signalType, handler);

    public void UnListen<T>(DataSignalType signalType, Action<T> handler) => signal.UnListen(signalType, handler);

    public void UnListen<T1, T2>(DataSignalType signalType, Action<T1, T2> handler) => signal.UnListen(signalType, handler);

    public void UnListen<T1, T2, T3>(DataSignalType signalType, Action<T1, T2, T3> handler) => signal.UnListen(signalType, handler);

    public void Notify(DataSignalType signalType) => signal.Notify(signalType);

    public void Notify<T>(DataSignalType signalType, T arg) => signal.Notify(signalType, arg);

    public void Notify<T1, T2>(DataSignalType signalType, T1 arg1, T2 arg2) => signal.Notify(signalType, arg1, arg2);

    public void Notify<T1, T2, T3>(DataSignalType signalType, T1 arg1, T2 arg2, T3 arg3) => signal.Notify(signalType, arg1, arg2, arg3);

    public virtual void Clear() { }

    /// <summary>Disposes everything that the record owns and resets its fields for reuse.</summary>
    protected abstract void OnDispose();

    /// <summary>Sets a field and notifies listeners if the value has changed.</summary>
    protected void CmpData<T>(ref T selfData, T netData, DataSignalType signalType)
    {
        if (Assign(ref selfData, netData) && signalType != DataSignalType.None)
            Notify(signalType);
    }

    /// <summary>
    /// Listeners receive notifyData1, which is copied before the assignment. A caller that passes
    /// the field itself therefore reports the old value: with field 5 and netData 8, they are given
    /// 5 while the field already holds 8.
    /// </summary>
    protected void CmpData<T>(ref T selfData, T netData, T notifyData1, DataSignalType signalType)
    {
        if (Assign(ref selfData, netData) && signalType != DataSignalType.None)
            Notify(signalType, notifyData1);
    }

    protected void CmpEnumData<T>(ref T selfData, T netData, DataSignalType signalType) where T : struct, Enum =>
        CmpData(ref selfData, netData, signalType);

    protected void CmpEnumData<T>(ref T selfData, T netData, T notifyData1, DataSignalType signalType) where T : struct, Enum =>
        CmpData(ref selfData, netData, notifyData1, signalType);

    /// <summary>Sets a field and notifies listeners if it refers to another object, even if that is equal.</summary>
    protected void CmpClassData<T>(ref T selfData, T netData, DataSignalType signalType) where T : class?
    {
        if (ReferenceEquals(selfData, netData))
            return;
        selfData = netData;
        Notify(signalType);
    }

    /// <summary>
    /// Returns whether the value differed by the type's default equality, which also handles null.
    /// </summary>
    static bool Assign<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return false;
        field = value;
        return true;
    }
}
