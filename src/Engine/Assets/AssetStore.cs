namespace Engine.Assets;

/// <summary>
/// Loads the assets of one package. Each asset is loaded once and shared. Main thread only; files are read on worker threads.
/// </summary>
public sealed class AssetStore
{
    static volatile AssetStore[] stores = [];

    readonly Dictionary<string, AssetEntry> entries = [];

    AssetStore(string name, IAssetSource source)
    {
        Name = name;
        Source = source;
    }

    /// <summary>
    /// The store that is searched first. Unless it is set explicitly, it is the first store that was opened. Empty before that.
    /// </summary>
    public static AssetStore Default { get; set; } = new("none", new NoAssets());

    public static IReadOnlyList<AssetStore> All => stores;

    /// <summary>Called after a refresh with the address of each asset that was reloaded.</summary>
    public static event Action<string>? Changed;

    public string Name { get; }

    public IAssetSource Source { get; }

    /// <summary>Opens a store. It replaces an existing store with the same name, whose assets stay usable.</summary>
    public static AssetStore Open(string name, IAssetSource source)
    {
        var store = new AssetStore(name, source);
        var old = Find(name);
        if (stores.Length == 0 || Default == old)
            Default = store;
        stores = [.. stores.Where(other => other != old), store];
        return store;
    }

    public static AssetStore? Find(string name) => Array.Find(stores, store => store.Name == name);

    /// <summary>
    /// Returns the store that contains the asset, with preference for the default one. If none does, returns the default store.
    /// </summary>
    public static AssetStore With(string address) =>
        Default.Has(address) ? Default : Array.Find(stores, store => store.Has(address)) ?? Default;

    /// <summary>Addresses of all assets that couldn't be loaded.</summary>
    public IEnumerable<string> Failed => entries.Values.Where(static entry => entry.Error != null).Select(static entry => entry.Address);

    public bool Has(string address) => Source.Find(address) != null;

    /// <summary>Starts loading an asset. Higher priorities are loaded first.</summary>
    public AssetHandle Load(string address, uint priority = 0) => new(Hold(address, priority));

    /// <summary>
    /// Loads an asset and returns when it is ready. This blocks the frame, so use it only at start-up and for small files.
    /// </summary>
    public AssetHandle LoadNow(string address)
    {
        var handle = Load(address, uint.MaxValue);
        handle.LoadNow();
        return handle;
    }

    /// <summary>Loads a template and creates an instance of it. For a missing template the instance is a pink box.</summary>
    public async Task<SceneObject?> InstantiateAsync(string address, Transform? parent = null)
    {
        var handle = Load(address);
        try
        {
            await handle;
            var template = handle.Get<Template>() ?? throw new InvalidDataException($"{address} isn't a template.");
            return await template.InstantiateAsync(parent);
        }
        finally
        {
            handle.Release();
        }
    }

    /// <summary>Returns the content of an asset's file. May be called from any thread.</summary>
    public byte[] Read(string address)
    {
        using var stream = Source.Open(address);
        var bytes = new byte[stream.Length];
        stream.ReadExactly(bytes);
        return bytes;
    }

    /// <summary>
    /// Removes all assets that no handle and no other asset uses. Objects of scenes that still refer to them keep them in memory.
    /// </summary>
    public void UnloadUnused()
    {
        lock (LoadQueue.Door)
        {
            while (entries.Values.Where(entry => entry.References == 0 && (entry.IsDone || !entry.IsStarted))
                .ToArray() is { Length: > 0 } unused)
                foreach (var entry in unused)
                {
                    entries.Remove(entry.Address);
                    entry.ReleaseNeeds();
                }
        }
    }

    /// <summary>Reloads all assets whose files have changed. Assets in use are updated in place where their loader supports it.</summary>
    public void Refresh()
    {
        foreach (var entry in entries.Values.Where(entry => entry.IsDone && Source.Find(entry.Address) is { } now
            && now.Hash != entry.Info?.Hash).ToArray())
        {
            var newer = new AssetEntry(this, entry.Address);
            LoadQueue.Hold(newer, 0);
            new AssetHandle(newer).Completed += _ =>
            {
                entry.TakeOver(newer);
                Changed?.Invoke(entry.Address);
            };
        }
    }

    internal AssetEntry Hold(string address, uint priority)
    {
        lock (LoadQueue.Door)
        {
            if (!entries.TryGetValue(address, out var entry))
                entries[address] = entry = new AssetEntry(this, address);
            LoadQueue.Hold(entry, priority);
            return entry;
        }
    }
}
