namespace Engine.Assets;

/// A file on its way to become an asset.
public sealed class AssetFile
{
    readonly AssetEntry entry;

    internal AssetFile(AssetEntry entry) => this.entry = entry;

    public string Address => entry.Address;

    public AssetInfo Info => entry.Info!;

    public Stream Open() => entry.Store.Source.Open(Address);

    public byte[] ReadAll() => entry.Store.Read(Address);

    /// Loads another asset along with this one and keeps it for as long. When both are there, and before anybody gets
    /// this one, the main thread calls use; with a placeholder when the other one failed.
    public void Need(string address, Type type, Action<object?> use) => entry.Need(address, type, use);

    /// For faults that leave the rest of the asset usable.
    public void Report(int line, string fault) => Log.Error($"{Address}({line}): {fault}");
}
