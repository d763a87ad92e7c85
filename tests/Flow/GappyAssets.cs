using Engine.Assets;

namespace FlowTests;

/// <summary>The content without some of its assets, which a test can add one by one.</summary>
sealed class GappyAssets(IAssetSource content, params string[] gaps) : IAssetSource
{
    readonly HashSet<string> missing = [.. gaps.SelectMany(content.List)];

    public IReadOnlyCollection<string> Missing => missing;

    public void Bring(string address) => missing.Remove(address);

    public AssetInfo? Find(string address) => missing.Contains(address) ? null : content.Find(address);

    public Stream Open(string address) => missing.Contains(address) ? throw new FileNotFoundException($"There is no '{address}'.")
        : content.Open(address);

    public IEnumerable<string> List(string prefix) => content.List(prefix).Where(address => !missing.Contains(address));
}
