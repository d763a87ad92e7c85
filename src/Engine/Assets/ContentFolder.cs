namespace Engine.Assets;

/// The cooked content as the builder leaves it: a catalogue, and files beside it.
public sealed class ContentFolder : IAssetSource
{
    readonly string folder;
    volatile Dictionary<string, AssetInfo> assets;

    public ContentFolder(string folder)
    {
        this.folder = folder;
        assets = Catalogue.Read(Path.Combine(folder, Catalogue.FileName));
    }

    public AssetInfo? Find(string address) => assets.GetValueOrDefault(address);

    public Stream Open(string address) =>
        Find(address) is { } asset
            ? File.OpenRead(Path.Combine(folder, asset.Hash))
            : throw new FileNotFoundException($"{folder} has no asset '{address}'.", address);

    public IEnumerable<string> List(string prefix) => assets.Keys.Where(address => address.StartsWith(prefix, StringComparison.Ordinal));
}
