namespace Core;

/// A pooled record that tells when it changes. Whoever listens to its parent hears it too, and first.
public abstract class IData : IReference
{
    readonly Signal<DataSignalType> signal = Signal.Create<DataSignalType>();

    public bool IsDisposed { get; private set; }

    public static T Create<T>() where T : IData, new()
    {
        var data = ReferencePool.Get<T>();
        data.IsDisposed = false;
        return data;
    }

    /// Back to the pool, without listeners and parent. A second time it does nothing.
    public void Dispose()
    {
        if (IsDisposed)
            return;
        IsDisposed = true;
        Detach();
        OnDispose();
        signal.Dispose();
        ReferencePool.Release(this);
    }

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

    /// Disposes what the record owns and resets its fields, so that it starts empty when it is used again.
    protected abstract void OnDispose();

    /// Takes a new value over and tells it. The same value changes nothing.
    protected void CmpData<T>(ref T selfData, T netData, DataSignalType signalType)
    {
        if (Assign(ref selfData, netData) && signalType != DataSignalType.None)
            Notify(signalType);
    }

    protected void CmpData<T>(ref T selfData, T netData, T notifyData1, DataSignalType signalType)
    {
        if (Assign(ref selfData, netData) && signalType != DataSignalType.None)
            Notify(signalType, notifyData1);
    }

    protected void CmpEnumData<T>(ref T selfData, T netData, DataSignalType signalType) where T : struct, Enum =>
        CmpData(ref selfData, netData, signalType);

    protected void CmpEnumData<T>(ref T selfData, T netData, T notifyData1, DataSignalType signalType) where T : struct, Enum =>
        CmpData(ref selfData, netData, notifyData1, signalType);

    /// Another object is a new value, however alike it is.
    protected void CmpClassData<T>(ref T selfData, T netData, DataSignalType signalType) where T : class?
    {
        if (ReferenceEquals(selfData, netData))
            return;
        selfData = netData;
        Notify(signalType);
    }

    static bool Assign<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return false;
        field = value;
        return true;
    }
}
