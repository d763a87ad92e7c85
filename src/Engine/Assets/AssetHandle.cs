namespace Engine.Assets;

/// <summary>Keeps an asset loaded until the handle is released. Main thread only.</summary>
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

    /// <summary>Reason why loading failed; otherwise null.</summary>
    public string? Error => entry.Error;

    /// <summary>
    /// Called once when loading ends, whether it succeeded or not. A handler that is added later is called immediately. Never called after
    /// the release.
    /// </summary>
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

    /// <summary>
    /// Returns the asset. Returns null while it is loading and if it has another type. For a failed asset it returns the placeholder of
    /// that type, if there is one.
    /// </summary>
    public T? Get<T>() where T : class => IsDone && !isReleased ? (T?)entry.GetAsset(typeof(T)) : null;

    /// <summary>Waits until loading has ended, whether it succeeded or not. Releasing the handle cancels the wait.</summary>
    public System.Runtime.CompilerServices.TaskAwaiter<AssetHandle> GetAwaiter()
    {
        awaited ??= new TaskCompletionSource<AssetHandle>();
        if (isReleased)
            awaited.TrySetCanceled();
        else if (IsDone)
            awaited.TrySetResult(this);
        return awaited.Task.GetAwaiter();
    }

    /// <summary>Releases the asset. If nobody else uses it, a load that hasn't started is cancelled. Further calls do nothing.</summary>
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
