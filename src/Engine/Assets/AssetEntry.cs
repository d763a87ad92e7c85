namespace Engine.Assets;

/// <summary>One asset of a store, shared by all handles to it.</summary>
sealed class AssetEntry(AssetStore store, string address)
{
    List<AssetEntry> needs = [];
    Action? complete;

    internal AssetStore Store { get; } = store;

    internal string Address { get; } = address;

    internal AssetInfo? Info { get; private set; } = store.Source.Find(address);

    internal object? Asset { get; private set; }

    internal string? Error { get; private set; }

    /// <summary>
    /// Number of handles and other assets that use this one. This field and the next two are guarded by <see cref="LoadQueue.Door"/>.
    /// </summary>
    internal int References;

    /// <summary>Priority with which the asset waits in the queue; -1 if it isn't queued.</summary>
    internal long QueuedPriority = -1;

    internal bool IsStarted;

    /// <summary>True once the file has been read, whether that succeeded or not.</summary>
    internal volatile bool IsRead;

    /// <summary>True once all dependencies have been read too and the asset can be used. Main thread only.</summary>
    internal bool IsDone { get; private set; }

    internal List<AssetHandle> Waiting { get; } = [];

    internal void Read()
    {
        try
        {
            if (Info == null)
                throw new FileNotFoundException($"'{Store.Name}' has no such asset");
            Asset = AssetLoaders.Of(Info.Kind).Load(new AssetFile(this));
        }
        catch (Exception exception)
        {
            Fail(exception);
        }
        IsRead = true;
    }

    internal AssetEntry Need(string address)
    {
        var owner = Store.Has(address) ? Store : AssetStore.With(address);
        var entry = owner.Hold(address, priority: uint.MaxValue);
        needs.Add(entry);
        return entry;
    }

    internal void WhenComplete(Action action)
    {
        if (needs.Count == 0)
            action();
        else
            complete += action;
    }

    /// <summary>
    /// Searches this asset and all its dependencies, which may be circular. Returns the first that hasn't been read, or null. In that case
    /// <paramref name="found"/> holds all assets that can be finished together.
    /// </summary>
    internal AssetEntry? FindUnread(HashSet<AssetEntry> found)
    {
        if (IsDone || !found.Add(this))
            return null;
        if (!IsRead)
            return this;
        foreach (var need in needs)
            if (need.FindUnread(found) is { } unread)
                return unread;
        return null;
    }

    internal void Finish()
    {
        try
        {
            complete?.Invoke();
        }
        catch (Exception exception)
        {
            Fail(exception);
        }
        complete = null;
        IsDone = true;
    }

    internal void TellWaiting()
    {
        foreach (var handle in Waiting.ToArray())
            handle.Complete();
        Waiting.Clear();
    }

    internal object? GetAsset(Type type) =>
        type.IsInstanceOfType(Asset) ? Asset : Error != null ? AssetLoaders.PlaceholderFor(type) : null;

    /// <summary>Takes over the content that another entry has read from a newer file. If that failed, the old asset stays.</summary>
    internal void TakeOver(AssetEntry newer)
    {
        Info = newer.Info;
        if (newer.Error != null)
        {
            newer.ReleaseNeeds();
            return;
        }
        if (Asset == null || !AssetLoaders.Of(newer.Info!.Kind).TryRenew(Asset, newer.Asset!))
            Asset = newer.Asset;
        Error = null;
        ReleaseNeeds();
        needs = newer.needs;
    }

    internal void ReleaseNeeds()
    {
        foreach (var need in needs)
            LoadQueue.LetGo(need);
    }

    void Fail(Exception exception)
    {
        Asset = null;
        Error = exception.Message;
        Log.Error($"{Address} can't be loaded: {exception.Message}");
    }
}
