namespace Engine.Assets;

/// The cooked content as the builder leaves it: a catalogue, and files beside it.
public sealed class ContentFolder : IAssetSource
{
    readonly string folder;
    volatile Dictionary<string, AssetInfo> assets;

    public ContentFolder(string folder)
    {
        this.folder = folder;
        assets = [];
        if (File.Exists(Path.Combine(folder, Catalogue.FileName)))
            Refresh();
        else
            Log.Error($"{folder} has no cooked content, so everything will be missing: run ./play, which makes it.");
    }

    /// The content made last, for a game that runs from its sources: beside the program's own build.
    public static string Built => Path.GetFullPath(Path.Combine(AppContext.BaseDirectory, "../../../content"));

    /// Whether there is any.
    public static bool Exists => File.Exists(Path.Combine(Built, Catalogue.FileName));

    /// Takes notice of what the builder has made since.
    public void Refresh() => assets = Catalogue.Read(Path.Combine(folder, Catalogue.FileName));

    public AssetInfo? Find(string address) => assets.GetValueOrDefault(address);

    public Stream Open(string address) =>
        Find(address) is { } asset
            ? File.OpenRead(Path.Combine(folder, asset.Hash))
            : throw new FileNotFoundException($"{folder} has no asset '{address}'.", address);

    public IEnumerable<string> List(string prefix) => assets.Keys.Where(address => address.StartsWith(prefix, StringComparison.Ordinal));
}
