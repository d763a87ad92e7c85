namespace Engine.Assets;

/// <summary>A file that a loader turns into an asset.</summary>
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

    /// <summary>
    /// Registers an action that runs when all dependencies are loaded and before anybody gets the asset. Call <see cref="Need"/> for the
    /// dependencies first.
    /// </summary>
    public void WhenComplete(Action action) => entry.WhenComplete(action);

    public void Report(int line, string fault) => Log.Error($"{Address}({line}): {fault}");
}
