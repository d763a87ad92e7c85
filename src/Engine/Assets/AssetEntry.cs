namespace Engine.Assets;

/// One asset of a store, shared by all handles to it.
sealed class AssetEntry(AssetStore store, string address)
{
    List<AssetEntry> needs = [];
    Action? complete;

    internal AssetStore Store { get; } = store;

    internal string Address { get; } = address;

    internal AssetInfo? Info { get; private set; } = store.Source.Find(address);

    internal object? Asset { get; private set; }

    internal string? Error { get; private set; }

    /// Handles and other assets that hold it. Guarded by LoadQueue.Door, as are the next two.
    internal int References;

    /// With which priority it waits in the queue; -1 when it doesn't.
    internal long QueuedPriority = -1;

    internal bool IsStarted;

    /// The file has been read, with or without success.
    internal volatile bool IsRead;

    /// All that it needs has been read too, and those who wait know. Main thread only.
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

    /// Looks through all that this asset needs, also in circles. Gives the first that has not been read, or null;
    /// then found holds all that were still waiting for each other.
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

    /// Goes on with what another entry read from a newer file; keeps the old asset when that failed.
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
