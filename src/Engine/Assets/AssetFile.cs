namespace Engine.Assets;

/// A file on its way to become an asset.
public sealed class AssetFile : IDataContext
{
    readonly AssetEntry entry;

    internal AssetFile(AssetEntry entry) => this.entry = entry;

    public string Address => entry.Address;

    public AssetInfo Info => entry.Info!;

    public Stream Open() => entry.Store.Source.Open(Address);

    public byte[] ReadAll() => entry.Store.Read(Address);

    public Func<object?> Need(string address, Type type, int line = 0)
    {
        var other = entry.Need(address);
        return () => other.GetAsset(type);
    }

    /// Called when all that this asset needs is there, before anybody gets it. Say first what it needs.
    public void WhenComplete(Action action) => entry.WhenComplete(action);

    public void Report(int line, string fault) => Log.Error($"{Address}({line}): {fault}");
}
