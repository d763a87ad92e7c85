namespace Engine.Assets;

/// Loads what one package holds, each asset once, however many want it. Main thread only; the work is done on others.
public sealed class AssetStore
{
    static volatile AssetStore[] stores = [];

    readonly Dictionary<string, AssetEntry> entries = [];

    AssetStore(string name, IAssetSource source)
    {
        Name = name;
        Source = source;
    }

    /// The first one that was opened, until told otherwise. Empty before that.
    public static AssetStore Default { get; set; } = new("none", new NoAssets());

    public static IReadOnlyList<AssetStore> All => stores;

    /// Called after a refresh with the address of each asset that came anew.
    public static event Action<string>? Changed;

    public string Name { get; }

    public IAssetSource Source { get; }

    /// Opened again under the same name, a store is replaced. What came from the old one stays usable.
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

    /// The store that has it: the default one before the others. Without any, the default one.
    public static AssetStore With(string address) =>
        Default.Has(address) ? Default : Array.Find(stores, store => store.Has(address)) ?? Default;

    /// What was wanted and couldn't be loaded.
    public IEnumerable<string> Failed => entries.Values.Where(static entry => entry.Error != null).Select(static entry => entry.Address);

    public bool Has(string address) => Source.Find(address) != null;

    /// Higher priorities come first.
    public AssetHandle Load(string address, uint priority = 0) => new(Hold(address, priority));

    /// Returns when the asset is there. For a start and for small things: the frame waits.
    public AssetHandle LoadNow(string address)
    {
        var handle = Load(address, uint.MaxValue);
        handle.LoadNow();
        return handle;
    }

    /// Loads a template and copies it. The copy of a missing one is a pink box.
    public async Task<SceneObject?> InstantiateAsync(string address, Transform? parent = null)
    {
        var handle = Load(address);
        try
        {
            await handle;
            return await (handle.Get<Template>() ?? throw new InvalidDataException($"{address} is no template.")).InstantiateAsync(parent);
        }
        finally
        {
            handle.Release();
        }
    }

    /// The bytes of an asset as they lie in the source. From any thread.
    public byte[] Read(string address)
    {
        using var stream = Source.Open(address);
        var bytes = new byte[stream.Length];
        stream.ReadExactly(bytes);
        return bytes;
    }

    /// Forgets all that no handle and no other asset holds. What scenes still show stays in memory as long as they do.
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

    /// Reads again what has changed in the source since it was loaded. What is in use changes where it stands if it can.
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
