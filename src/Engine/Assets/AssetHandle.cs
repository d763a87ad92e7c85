namespace Engine.Assets;

/// Keeps an asset loaded until it is released. Main thread only.
public sealed class AssetHandle
{
    readonly AssetEntry entry;
    Action<AssetHandle>? completed;
    TaskCompletionSource<AssetHandle>? awaited;
    bool isReleased;

    internal AssetHandle(AssetEntry entry)
    {
        this.entry = entry;
        if (!entry.IsDone)
            entry.Waiting.Add(this);
    }

    public string Address => entry.Address;

    public AssetStatus Status =>
        isReleased ? AssetStatus.None
        : !entry.IsDone ? AssetStatus.Processing
        : entry.Error == null ? AssetStatus.Succeed
        : AssetStatus.Failed;

    public bool IsDone => entry.IsDone;

    /// Why it failed; otherwise null.
    public string? Error => entry.Error;

    /// Called once when the load ends, well or badly; at once when it has. Never after the release.
    public event Action<AssetHandle> Completed
    {
        add
        {
            if (isReleased)
                return;
            if (IsDone)
                value(this);
            else
                completed += value;
        }
        remove => completed -= value;
    }

    /// The asset, or null while it loads and when it is no T. A failed one gives the placeholder for T, where there is one.
    public T? Get<T>() where T : class => IsDone && !isReleased ? (T?)entry.GetAsset(typeof(T)) : null;

    /// Waits for the end of the load, whether it went well or not. A release in the meantime cancels whoever waits.
    public System.Runtime.CompilerServices.TaskAwaiter<AssetHandle> GetAwaiter()
    {
        awaited ??= new TaskCompletionSource<AssetHandle>();
        if (isReleased)
            awaited.TrySetCanceled();
        else if (IsDone)
            awaited.TrySetResult(this);
        return awaited.Task.GetAwaiter();
    }

    /// A load that nobody else waits for is given up. Released twice, it does nothing.
    public void Release()
    {
        if (isReleased)
            return;
        isReleased = true;
        entry.Waiting.Remove(this);
        LoadQueue.LetGo(entry);
        awaited?.TrySetCanceled();
    }

    internal void LoadNow()
    {
        if (!IsDone)
            LoadQueue.Finish(entry);
    }

    internal void Complete()
    {
        if (isReleased)
            return;
        try
        {
            completed?.Invoke(this);
        }
        catch (Exception exception)
        {
            Log.Exception(exception, $"After loading {Address}");
        }
        awaited?.TrySetResult(this);
    }
}
