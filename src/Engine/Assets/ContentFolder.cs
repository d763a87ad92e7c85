namespace Engine.Assets;

/// <summary>Reads assets from the folder that the content builder writes, which holds a catalogue and the files.</summary>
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
            Log.Error($"{folder} has no content, so everything will be missing. Run ./play, which builds it.");
    }

    /// <summary>The folder beside the program's own build output, for a game that runs from its sources.</summary>
    public static string Built => Path.GetFullPath(Path.Combine(AppContext.BaseDirectory, "../../../content"));

    /// <summary>True if <see cref="Built"/> contains content.</summary>
    public static bool Exists => File.Exists(Path.Combine(Built, Catalogue.FileName));

    /// <summary>Reads the catalogue again after the builder has changed it.</summary>
    public void Refresh() => assets = Catalogue.Read(Path.Combine(folder, Catalogue.FileName));

    public AssetInfo? Find(string address) => assets.GetValueOrDefault(address);

    public Stream Open(string address) =>
        Find(address) is { } asset
            ? File.OpenRead(Path.Combine(folder, asset.Hash))
            : throw new FileNotFoundException($"{folder} has no asset '{address}'.", address);

    public IEnumerable<string> List(string prefix) => assets.Keys.Where(address => address.StartsWith(prefix, StringComparison.Ordinal));
}
